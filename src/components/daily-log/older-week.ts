import { Component } from '@angular/core';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { caretUp } from 'ionicons/icons';
import { texts } from '@/providers/texts/language';

/** The button over the top of a week that leads to the week before. It stands directly in the content. */
@Component({
  selector: 'app-older-week',
  imports: [IonFabButton, IonIcon],
  template: `
    <ion-fab-button [attr.aria-label]="textData().older"><ion-icon [icon]="icon" aria-hidden="true" /></ion-fab-button>
  `,
  styles: `
    :host {
      top: var(--app-space-s);
      right: var(--app-space-m);
    }

    ion-fab-button {
      width: var(--app-touch);
      height: var(--app-touch);
    }
  `,
  host: { slot: 'fixed' },
})
export class OlderWeek {
  protected readonly icon = caretUp;
  protected readonly textData = texts({ older: ['The week before', 'ယခင်အပတ်'] });
}
