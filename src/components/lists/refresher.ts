import { Component, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

/** Loads a screen again when its content is pulled down. It stands directly in the content. */
@Component({
  selector: 'app-refresher',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="refresh($event.target)">
      <ion-refresher-content refreshingSpinner="circles" />
    </ion-refresher>
  `,
  styles: ':host { display: contents }',
  host: { slot: 'fixed' },
})
export class Refresher {
  readonly doRefresh = input.required<() => unknown>();

  protected async refresh(row: HTMLIonRefresherElement) {
    try {
      await this.doRefresh()();
    } finally {
      await row.complete();
    }
  }
}
