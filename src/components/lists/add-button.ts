import { Component, input } from '@angular/core';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add } from 'ionicons/icons';

/** The round button that floats over a list and adds to it. It stands directly in the content. */
@Component({
  selector: 'app-add-button',
  imports: [IonFab, IonFabButton, IonIcon],
  template: `
    <ion-fab vertical="bottom" horizontal="end">
      <ion-fab-button [attr.aria-label]="label()"><ion-icon [icon]="icon()" aria-hidden="true" /></ion-fab-button>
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
  readonly label = input.required<string>();
  readonly icon = input(add);
}
