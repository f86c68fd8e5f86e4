import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus } from '@/components/lists/list-status';
import { Events } from '@/providers/events';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { clockTime } from '@/providers/texts/time-texts';
import { type ShiftDefinition, shiftDefinition } from '@/records/administration/administration';

/** The tenant's shifts. No screen opens it at present. */
@Component({
  selector: 'page-global-policy',
  templateUrl: './global-policy.html',
  imports: [AddButton, IonContent, IonItem, IonLabel, IonList, ListStatus, TitleBar],
})
export class GlobalPolicyPage {
  private readonly navigation = inject(Navigation);

  protected readonly clockTime = clockTime;
  protected readonly list = serverList(() => ({
    operation: 'serviceShift/getShiftList',
    reply: rowsIn('dataList', shiftDefinition),
    callSite: 121,
  }));

  constructor() {
    onReopening(this.list.catchUp);
    inject(Events).on('globalpolicylist', this.list.reload);
  }

  protected open(data: ShiftDefinition | '') {
    return this.navigation.push('GlobalPolicyNewPage', { data });
  }
}
