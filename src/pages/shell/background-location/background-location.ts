import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { PlaceLink } from '@/components/places/place-link';
import { TitleBar } from '@/components/frame/title-bar';
import { BackgroundPosition } from '@/platform/position/background-position';

/** Follows the phone and shows where it was last. No screen opens it at present. */
@Component({
  selector: 'page-background-location',
  imports: [BusySpinner, IonContent, PlaceLink, TitleBar],
  template: `
    <app-title-bar text="Current Location" />
    <ion-content>
      <app-busy-spinner [busy]="!showplace()" />
      <div class="card">
        <h2>Your Current Location</h2>
        @if (showplace(); as place) {
          <app-place-link [position]="place" />
        }
      </div>
    </ion-content>
  `,
  styles: `
    div {
      text-align: center;
    }
  `,
})
export class BackgroundLocationPage {
  protected readonly showplace = signal('');

  constructor() {
    const position = inject(BackgroundPosition);
    position.start(({ latitude, longitude }) => this.showplace.set(`${latitude},${longitude}`));
    inject(DestroyRef).onDestroy(() => position.stop());
  }
}
