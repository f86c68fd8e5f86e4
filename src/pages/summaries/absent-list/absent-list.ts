import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { arrowForwardCircle } from 'ionicons/icons';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { ListHead } from '@/components/lists/list-head';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { lastMonth } from '@/providers/lists/date-range';
import { growingList } from '@/providers/lists/growing-list';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Overlays } from '@/providers/screens/overlays';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { absenceListRow } from '@/records/attendance/summaries';

/** The days on which an employee was absent, or came late or left early. */
@Component({
  selector: 'page-absent-list',
  imports: [
    DateRangeBar,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ListHead,
    ListStatus,
    LoadMore,
    Spoken,
  ],
  templateUrl: './absent-list.html',
  styles: `
    .actions {
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding-inline-start: var(--app-space-s);
    }

    b {
      color: var(--ion-color-danger);
    }
  `,
})
export class AbsentListPage {
  private readonly overlays = inject(Overlays);
  private readonly store = inject(KeyValueStore);

  /** "Late" for the late days; anything else for the absences. */
  readonly status = input('Absent');
  /** The employee's key. */
  readonly otherempsk = input.required<number>();

  protected readonly arrow = arrowForwardCircle;
  protected readonly textData = texts({
    absent: ['Absence', 'ပျက်ကွက်'],
    late: ['Late Absence/Early Out', 'နောက်ကျ/စောပြန်'],
  });

  protected readonly isLate = computed(() => this.status() === 'Late');
  private readonly absences = this.days('serviceAttendance/getAbsenceList', 'absentList', 1);
  private readonly lates = this.days('serviceAttendance/getAbsenceLateList', 'lateList', 2);
  protected readonly list = computed(() => (this.isLate() ? this.lates : this.absences));
  protected readonly drawn = growingList(computed(() => this.list().rows()));

  // The server takes no days for these lists, so the bar narrows nothing.
  protected readonly isBarOpen = signal(false);
  protected readonly isAll = linkedSignal(this.isBarOpen);
  protected readonly start = signal(lastMonth()[0]);
  protected readonly end = signal(lastMonth()[1]);

  constructor() {
    onReopening(() => this.list().catchUp());
  }

  protected search(): Promise<void> | undefined {
    if (this.end() && this.start() > this.end())
      return this.overlays.toast('Start Date must be earlier than End Date!');
    this.absences.reload();
    this.lates.reload();
    return undefined;
  }

  protected getalldata(isAll: boolean): void {
    const [start, end] = isAll ? lastMonth() : ['', ''];
    this.isAll.set(isAll);
    this.start.set(start);
    this.end.set(end);
    void this.search();
  }

  private days(operation: string, key: 'absentList' | 'lateList', callSite: number) {
    const reply = rowsIn('mNewAttendanceList', absenceListRow);
    const list = serverList(() => ({
      operation,
      fields: { n1: this.otherempsk() },
      reply,
      callSite,
      quietOffline: true,
    }));
    effect(() => {
      const answer = list.says();
      if (answer) void this.store.set(key, answer);
    });
    return list;
  }
}
