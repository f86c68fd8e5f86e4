import { provideHttpClient } from '@angular/common/http';
import { type ApplicationConfig, ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import { provideIonicAngular } from '@ionic/angular/provide';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    // A phone's log can be read by others: a release writes no errors there, which may name addresses and sessions.
    SANDBOX ? [] : { provide: ErrorHandler, useValue: { handleError: () => undefined } },
    provideHttpClient(),
    provideIonicAngular({ mode: 'md', animated: false, useSetInputAPI: true, hardwareBackButton: true }),
  ],
};
