import { Component, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronUp } from 'ionicons/icons';
import { Spoken } from '@/providers/texts/spoken';

/** The arrow at the end of a list's title bar that opens and closes the list's filters, a block of class "filters". */
@Component({
  selector: 'app-filter-toggle',
  imports: [IonButton, IonIcon, Spoken],
  template: `
    <ion-button [attr.aria-label]="'Filters' | spoken" [attr.aria-expanded]="open()" (click)="open.set(!open())">
      <ion-icon slot="icon-only" [icon]="open() ? up : down" aria-hidden="true" />
    </ion-button>
  `,
})
export class FilterToggle {
  readonly open = model.required<boolean>();
  protected readonly down = chevronDown;
  protected readonly up = chevronUp;
}
