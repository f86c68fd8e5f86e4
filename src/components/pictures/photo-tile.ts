import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { closeOutline } from 'ionicons/icons';
import { Spoken } from '@/providers/texts/spoken';

/** The frame of a photo in a form: a tap opens it, and the cross in its corner takes it away. */
@Component({
  selector: 'app-photo-tile',
  imports: [IonButton, IonIcon, Spoken],
  template: `
    <button type="button" [attr.aria-label]="label()" (click)="opened.emit()"><ng-content /></button>
    @if (canRemove()) {
      <ion-button [attr.aria-label]="'Remove' | spoken" [color]="removeColour()" (click)="removed.emit()">
        <ion-icon slot="icon-only" [icon]="cross" aria-hidden="true" />
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }

    button {
      display: grid;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      align-items: stretch;
      width: 100%;
      aspect-ratio: 4 / 3;
      padding: 0;
      border: 1px solid var(--app-line);
      border-radius: var(--app-radius);
      overflow: hidden;
    }

    ion-button {
      --border-radius: 50%;
      --padding-start: 0;
      --padding-end: 0;
      position: absolute;
      top: 0;
      right: 0;
      width: var(--app-touch);
      min-width: 0;
      height: var(--app-touch);
    }
  `,
})
export class PhotoTile {
  /** What a screen reader calls it, unless the photo says that itself. */
  readonly label = input<string>();
  readonly canRemove = input.required<boolean>();
  readonly removeColour = input<'danger'>();

  readonly opened = output();
  readonly removed = output();

  protected readonly cross = closeOutline;
}
