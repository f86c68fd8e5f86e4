import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** The spinner over the top of a screen's content while the screen is busy. It stands directly in the content. */
@Component({
  selector: 'app-busy-spinner',
  imports: [IonSpinner],
  template: `
    @if (busy()) {
      <ion-spinner name="circles" aria-label="Loading" />
    }
  `,
  styles: `
    :host {
      top: var(--app-space-l);
      left: 50%;
      margin-left: -22px;
      z-index: 5;
      pointer-events: none;
    }

    ion-spinner {
      display: block;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: #ffffff;
      box-shadow: 0 1px 6px rgb(0 0 0 / 25%);
      color: var(--ion-color-primary);
    }
  `,
  host: { slot: 'fixed' },
})
export class BusySpinner {
  readonly busy = input.required<boolean>();
}
