import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from '@/app/app.config';
import { MyApp } from '@/app/my-app';
import { StartUp } from '@/app/start-up';

bootstrapApplication(MyApp, appConfig)
  .then((app) => app.injector.get(StartUp).run())
  .catch((error: unknown) => console.error(error));
