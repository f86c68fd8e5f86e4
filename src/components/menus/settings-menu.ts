import { Component, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { Global } from '@/providers/global';
import { StorePage } from '@/providers/store-page';

/** A menu of settings: the entries that it holds, then the app's version, which leads to its page in the store. */
@Component({
  selector: 'app-settings-menu',
  imports: [IonItem, IonLabel, IonList, IonListHeader],
  template: `
    <ion-list lines="none">
      <ion-list-header>Settings</ion-list-header>
      <ng-content />
      <ion-item button [detail]="false" (click)="storePage.open()">
        <ion-label class="muted">{{ version }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class SettingsMenu {
  protected readonly storePage = inject(StorePage);
  protected readonly version = inject(Global).version;
}
