import { Component, input } from '@angular/core';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add } from 'ionicons/icons';
import { Spoken, type SpokenName } from '@/providers/texts/spoken';

/** The round button that floats over a list and adds to it. It stands directly in the content. */
@Component({
  selector: 'app-add-button',
  imports: [IonFab, IonFabButton, IonIcon, Spoken],
  template: `
    <ion-fab vertical="bottom" horizontal="end">
      <ion-fab-button [attr.aria-label]="label() | spoken"
        ><ion-icon [icon]="icon()" aria-hidden="true"
      /></ion-fab-button>
    </ion-fab>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  host: { slot: 'fixed' },
})
export class AddButton {
  /** What a screen reader says. */
  readonly label = input.required<SpokenName>();
  readonly icon = input(add);
}
