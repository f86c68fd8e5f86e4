import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from '@/app/app.config';
import { MyApp } from '@/app/my-app';
import { StartUp } from '@/app/start-up';

bootstrapApplication(MyApp, appConfig)
  .then(async ({ injector }) => {
    // A release holds nothing of the tour: its bundler drops what stands under this condition.
    if (SANDBOX) {
      addEventListener('hashchange', () => location.reload());
      if (/^#\/[A-Z]/.test(location.hash)) return (await import('@/tour/address')).startAtAddress(injector);
    }
    return injector.get(StartUp).run();
  })
  .catch((error: unknown) => console.error(error));
