import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { trashOutline } from 'ionicons/icons';
import { Spoken } from '@/providers/texts/spoken';

/** The trash can in the title bar of a record that may be deleted. It rests while something is under way. */
@Component({
  selector: 'app-delete-button',
  imports: [IonButton, IonIcon, Spoken],
  template: `
    <ion-button [attr.aria-label]="'Delete' | spoken" [disabled]="disabled()"
      ><ion-icon slot="icon-only" [icon]="icon" aria-hidden="true"
    /></ion-button>
  `,
  host: { '[style.pointer-events]': 'disabled() ? "none" : null' },
})
export class DeleteButton {
  readonly disabled = input(false);

  protected readonly icon = trashOutline;
}
