import { provideHttpClient } from '@angular/common/http';
import {
  type ApplicationConfig,
  ErrorHandler,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
// eslint-disable-next-line no-restricted-syntax -- These two have no entry point of their own.
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { initialize } from '@ionic/core/components';
import { Faults } from '@/app/faults';

const ionic = { mode: 'md', animated: false, useSetInputAPI: true, hardwareBackButton: true } as const;

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: Faults },
    provideHttpClient(),
    // A screen that is opened again finds its styles read already.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    // As Ionic's `provideIonicAngular`, without Angular's router and the code of windows: the app starts without them.
    { provide: ConfigToken, useValue: ionic },
    AngularDelegate,
    provideAppInitializer(() => {
      document.documentElement.classList.add('ion-ce');
      initialize(ionic);
    }),
  ],
};
