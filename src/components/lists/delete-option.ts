import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { trashOutline } from 'ionicons/icons';

/** The red button among the options that a swipe uncovers behind a row. */
@Component({
  selector: 'app-delete-option',
  imports: [IonIcon, IonItemOption],
  template: `
    <ion-item-option color="danger"><ion-icon slot="top" [icon]="icon" aria-hidden="true" />Delete</ion-item-option>
  `,
  styles: `
    :host {
      display: flex;
    }
  `,
})
export class DeleteOption {
  protected readonly icon = trashOutline;
}
