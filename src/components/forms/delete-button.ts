import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { trashOutline } from 'ionicons/icons';

/** The trash can in the title bar of a record that may be deleted. */
@Component({
  selector: 'app-delete-button',
  imports: [IonButton, IonIcon],
  template: `
    <ion-button aria-label="Delete"><ion-icon slot="icon-only" [icon]="icon" aria-hidden="true" /></ion-button>
  `,
})
export class DeleteButton {
  protected readonly icon = trashOutline;
}
