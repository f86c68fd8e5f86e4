import { Component, effect, input, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';

/** How long somebody waits without a word, in milliseconds. */
const silence = 8000;

/** The spinner over the top of a screen's content while the screen is busy. It stands directly in the content. */
@Component({
  selector: 'app-busy-spinner',
  imports: [IonSpinner, Spoken],
  template: `
    @if (busy()) {
      <ion-spinner name="circles" [attr.aria-label]="'Loading' | spoken" />
      @if (isLong()) {
        <p class="uni" role="status">{{ textData().slow }}</p>
      }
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

    /* Centred under the spinner, whose place it does not change. */
    p {
      position: absolute;
      left: 50%;
      translate: -50%;
      width: max-content;
      max-width: 80vw;
      margin: var(--app-space-s) 0 0;
      padding: var(--app-space-s) var(--app-space-m);
      border-radius: var(--app-space-s);
      background: #333333;
      color: #ffffff;
      font-size: var(--app-text-s);
      text-align: center;
    }
  `,
  host: { slot: 'fixed' },
})
export class BusySpinner {
  readonly busy = input.required<boolean>();

  protected readonly isLong = signal(false);
  protected readonly textData = texts({
    slow: ['Still working. The network is slow.', 'လုပ်ဆောင်နေဆဲဖြစ်ပါသည်။ အင်တာနက် နှေးနေပါသည်။'],
  });

  constructor() {
    effect((onCleanup) => {
      if (!this.busy()) return;
      const timer = setTimeout(() => this.isLong.set(true), silence);
      onCleanup(() => {
        clearTimeout(timer);
        this.isLong.set(false);
      });
    });
  }
}
