import { Component } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { SettingsMenu } from '@/components/menus/settings-menu';
import { closer } from '@/providers/screens/navigation';

/** The small menu of the sign-in screen. */
@Component({
  selector: 'page-settingpopover',
  imports: [IonItem, IonLabel, SettingsMenu],
  template: `
    <app-settings-menu>
      <ion-item button detail (click)="openCloud()"><ion-label>Cloud</ion-label></ion-item>
    </app-settings-menu>
  `,
})
export class SettingpopoverPage {
  readonly close = closer<'cloud'>();

  protected openCloud() {
    return this.close('cloud');
  }
}
