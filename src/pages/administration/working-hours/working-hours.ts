import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { onReopening } from '@/providers/screens/reopening';
import { dayAs } from '@/providers/texts/day-as';
import { texts } from '@/providers/texts/language';
import { Today } from '@/providers/today';
import { rosterDayEntry } from '@/records/administration/administration';

/** The days by their codes. Servers have two for Wednesday. */
const dayNames = new Map(
  Object.entries({
    Mon: 'Monday',
    Tue: 'Tuesday',
    Wed: 'Wednesday',
    Wes: 'Wednesday',
    Thu: 'Thursday',
    Fri: 'Friday',
    Sat: 'Saturday',
    Sun: 'Sunday',
  }),
);

/** The user's working hours on each day of the week. */
@Component({
  selector: 'page-working-hours',
  templateUrl: './working-hours.html',
  styleUrl: '../table.css',
  styles: 'td { white-space: nowrap }',
  imports: [IonContent, ListStatus, Refresher, TitleBar],
})
export class WorkingHoursPage {
  protected readonly textData = texts({ title: ['Working Hours', 'အလုပ်ချိန်'] });
  private readonly today = inject(Today).day;
  protected readonly checkDay = computed(() => dayAs(this.today(), 'EEEE'));
  protected readonly currentDate = computed(() => dayAs(this.today(), 'dd/MMM/yyyy'));

  protected readonly list = serverList(() => ({
    operation: 'serviceShift/getRosterList',
    reply: rowsIn('dataList', rosterDayEntry),
    callSite: 352,
    quietOffline: true,
    storeKey: 'workinghourdata',
  }));
  protected readonly days = computed(() =>
    this.list.rows().map(({ t3, t4 }) => ({
      dayName: dayNames.get(t4) ?? t4,
      startTime: t3 === '-' ? '' : t3.slice(0, 8),
      endTime: t3.slice(11, 19),
    })),
  );

  constructor() {
    onReopening(this.list.catchUp);
  }
}
