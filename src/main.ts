import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from '@/app/app.config';
import { fetchEverydayScreens } from '@/app/everyday-screens';
import { MyApp } from '@/app/my-app';
import { StartUp } from '@/app/start-up';
import { AppLife } from '@/platform/app-life';
import { mendReplies } from '@/platform/network/replies';

mendReplies();
// A start that fails is told by the app's error handler, as all that nobody catches.
void bootstrapApplication(MyApp, appConfig).then(async ({ injector }) => {
  // A release holds nothing of the tour: its bundler drops what stands under this condition.
  if (SANDBOX) {
    addEventListener('hashchange', () => location.reload());
    if (/^#\/[A-Z]/.test(location.hash)) return (await import('@/tour/address')).startAtAddress(injector);
  }
  await injector.get(StartUp).run();
  return fetchEverydayScreens(injector.get(AppLife));
});
