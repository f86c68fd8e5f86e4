import { provideHttpClient } from '@angular/common/http';
import { type ApplicationConfig, ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular/provide';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    // A phone's log can be read by others: a release writes no errors there, which may name addresses and sessions.
    SANDBOX ? [] : { provide: ErrorHandler, useValue: { handleError: () => undefined } },
    provideHttpClient(),
    // A screen that is opened again finds its styles read already.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideIonicAngular({ mode: 'md', animated: false, useSetInputAPI: true, hardwareBackButton: true }),
  ],
};
