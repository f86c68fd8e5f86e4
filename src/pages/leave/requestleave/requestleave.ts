import { Component, inject } from '@angular/core';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFabList } from '@ionic/angular/ion-fab-list';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, arrowUp, calendarOutline } from 'ionicons/icons';
import { type Opened, RequestList } from '@/components/requests/request-list';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { leaveKind } from '@/pages/leave/leave-kind';
import { Spoken } from '@/providers/texts/spoken';
import type { LeaveRow } from '@/records/requests/leave';

/** The leave requests of the user and of the team, and the ways to a new one and to the summary. */
@Component({
  selector: 'page-requestleave',
  imports: [IonFab, IonFabButton, IonFabList, IonIcon, RequestList, Spoken],
  template: `
    <app-request-list [kind]="kind" (gotoDetail)="gotoDetail($event)">
      <ion-fab slot="fixed" vertical="bottom" horizontal="end">
        <ion-fab-button [attr.aria-label]="'More' | spoken"
          ><ion-icon [icon]="icons.arrowUp" aria-hidden="true"
        /></ion-fab-button>
        <ion-fab-list side="top">
          <ion-fab-button class="uni" (click)="gotoDetail({ mayDecide: false })">
            <ion-icon [icon]="icons.add" aria-hidden="true" />{{ textData().request }}
          </ion-fab-button>
          <ion-fab-button class="uni" (click)="getLeaveSummary()">
            <ion-icon [icon]="icons.calendarOutline" aria-hidden="true" />{{ textData().summary }}
          </ion-fab-button>
        </ion-fab-list>
      </ion-fab>
    </app-request-list>
  `,
})
export class RequestleavePage {
  private readonly navigation = inject(Navigation);

  protected readonly kind = leaveKind;
  protected readonly icons = { add, arrowUp, calendarOutline };
  protected readonly textData = texts({
    request: ['New request', 'တောင်းဆိုမှုအသစ်'],
    summary: ['Leave Summary', 'ခွင့်စာရင်း'],
  });

  protected gotoDetail(opened: Opened<LeaveRow>) {
    return this.navigation.push('RequestleavenewPage', opened);
  }

  protected getLeaveSummary() {
    return this.navigation.push('LeavesummaryPage');
  }
}
