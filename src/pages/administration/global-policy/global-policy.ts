import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { add } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { convertTime } from '@/pages/administration/shift-times';
import { Events } from '@/providers/events';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { type ShiftDefinition, shiftDefinition } from '@/records/administration';

/** The tenant's shifts. */
@Component({
  selector: 'page-global-policy',
  templateUrl: './global-policy.html',
  styles: 'h2 { font-weight: 600 }',
  imports: [IonContent, IonFab, IonFabButton, IonIcon, IonItem, IonLabel, IonList, ListStatus, TitleBar],
})
export class GlobalPolicyPage {
  private readonly navigation = inject(Navigation);

  protected readonly add = add;
  protected readonly convertTime = convertTime;
  protected readonly list = serverList(() => ({
    operation: 'serviceShift/getShiftList',
    reply: rowsIn('dataList', shiftDefinition),
    callSite: 121,
  }));

  constructor() {
    inject(Events).on('globalpolicylist', this.list.reload);
  }

  protected open(data: ShiftDefinition | '') {
    return this.navigation.push('GlobalPolicyNewPage', { data });
  }
}
