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
import { SessionEnded } from '@/providers/session/session';

/** Writes down what goes wrong. Who has left has broken off what they had begun: that is no fault. */
class Faults extends ErrorHandler {
  override handleError(failure: unknown): void {
    if (!(failure instanceof SessionEnded)) super.handleError(failure);
  }
}

const ionic = { mode: 'md', animated: false, useSetInputAPI: true, hardwareBackButton: true } as const;

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    // A phone's log can be read by others: a release writes no errors there, which may name addresses and sessions.
    SANDBOX
      ? { provide: ErrorHandler, useClass: Faults }
      : { provide: ErrorHandler, useValue: { handleError: () => undefined } },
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
