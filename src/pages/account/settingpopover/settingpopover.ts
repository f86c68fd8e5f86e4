import { Component, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { Global } from '@/providers/global';
import { closer } from '@/providers/screens/navigation';
import { StorePage } from '@/providers/store-page';

/** The small menu of the sign-in screen. */
@Component({
  selector: 'page-settingpopover',
  imports: [IonItem, IonLabel, IonList, IonListHeader],
  template: `
    <ion-list lines="none">
      <ion-list-header>Settings</ion-list-header>
      <ion-item button detail (click)="openCloud()"><ion-label>Cloud</ion-label></ion-item>
      <ion-item button [detail]="false" (click)="store.open()">
        <ion-label>{{ version }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class SettingpopoverPage {
  readonly close = closer<'cloud'>();
  protected readonly store = inject(StorePage);
  protected readonly version = inject(Global).version;

  protected openCloud() {
    return this.close('cloud');
  }
}
