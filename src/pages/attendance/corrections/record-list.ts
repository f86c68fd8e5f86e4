import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { ListHead } from '@/components/lists/list-head';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { mainOf, recordLines, sessionOnly } from '@/pages/attendance/corrections/correction-kind';
import { chosenDays } from '@/providers/lists/chosen-days';
import { growingList } from '@/providers/lists/growing-list';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { onReopening } from '@/providers/screens/reopening';
import { Session } from '@/providers/session/session';
import { namesakesAmong } from '@/providers/texts/namesakes';
import { type CorrectableRecord, correctableRecord, correctionTypes } from '@/records/requests/correction';

/** The screen that lists the records which a correction can be asked for. What is put inside joins its filters. */
@Component({
  selector: 'app-record-list',
  imports: [DateRangeBar, IonContent, IonItem, IonLabel, IonList, ListHead, ListStatus, LoadMore],
  templateUrl: './record-list.html',
  styles: ':host { display: contents }',
})
export class RecordList {
  private readonly user = inject(Session).user()!;

  readonly heading = input.required<string>();
  /** The type of correction whose records are listed. */
  readonly type = input.required<number>();
  /** True when a list that has no record of the user counts as empty. */
  readonly needsOwn = input(false);
  readonly tapped = output<CorrectableRecord>();

  protected readonly isFiltering = signal(false);
  protected readonly days = chosenDays();
  protected readonly list = serverList(() => {
    const { from = '', to = '' } = this.days.range() ?? {};
    return {
      operation: 'serviceAttApproval/getAttApprovalList',
      fields: { ...sessionOnly, type: this.type(), empSyskey: this.user.empSK, fromdate: from, todate: to },
      reply: rowsIn('dataList', correctableRecord),
      callSite: 284,
      quietOffline: true,
    };
  });
  protected readonly records = growingList(
    computed(() => {
      const records = this.list.rows();
      return this.needsOwn() && !records.some(({ empID }) => empID === this.user.userId) ? [] : records;
    }),
  );
  protected readonly mainOf = mainOf;
  protected readonly recordLines = recordLines;
  /** The time of day of unregistered times that would read the same without it, such as two times in of one day. */
  protected readonly times = computed(() => {
    const records = this.type() === correctionTypes.unregistered ? this.list.rows() : [];
    const rows = records.map((record) => ({
      record,
      id: record.inoutType === 'In' ? record.timeIn : record.timeOut,
      name: recordLines(record, this.type()).join(),
    }));
    return new Map(namesakesAmong(rows).map(({ record, id }) => [record, id]));
  });

  constructor() {
    onReopening(() => {
      this.list.catchUp();
      void this.days.catchUp();
    });
    void this.days.suggest('today');
  }

  /** Another type is listed for the days of the bar, and the rows of the former one go at once. */
  typeChange() {
    this.list.clear();
    return this.days.dateChange();
  }

  /** Lists the records of all days again, as at first. */
  beginAgain() {
    void this.days.suggest('today');
    this.list.reload();
  }
}
