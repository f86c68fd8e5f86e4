import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { OlderWeek } from '@/components/daily-log/older-week';
import { WeekDays } from '@/components/daily-log/week-days';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { CalendarImport } from '@/pages/daily-log/calendar-import';
import { MyDayFooter } from '@/pages/daily-log/my-day-footer';
import { ownWeek } from '@/pages/daily-log/own-week';
import { Attendance } from '@/providers/attendance/attendance';
import { groupByDay, kindOfRow } from '@/providers/daily-log/week';
import { TenantServer } from '@/providers/servers/tenant-server';
import { lastRecord } from '@/records/attendance';
import type { MyDayRow } from '@/records/daily-log';

/** An older form of My Day: of a week it shows the calendar's events and the times in that have a photo. */
@Component({
  selector: 'page-calendar-event',
  imports: [IonContent, ListStatus, OlderWeek, Refresher, WeekDays],
  template: `
    <ion-content>
      <app-refresher [doRefresh]="doRefresh" />
      <app-older-week (click)="week.older()" />
      <app-list-status [list]="week" none="No result found for this week!" />
      <app-week-days [days]="days()" />
    </ion-content>
  `,
})
export class CalendarEventPage {
  private readonly attendance = inject(Attendance);
  private readonly server = inject(TenantServer);

  protected readonly week = ownWeek(new CalendarImport((title) => title));
  protected readonly days = computed(() =>
    groupByDay(this.week.rows()).map((day) => ({ ...day, data: day.data.filter(isShown) })),
  );

  constructor() {
    // My Day shows what is stored here.
    void Promise.all([this.readLasttRecordFlag(), inject(MyDayFooter).funcmenuOfLogin()]);
  }

  protected readonly doRefresh = () => void this.week.importOlder();

  private async readLasttRecordFlag(): Promise<void> {
    const reply = await this.server.read('serviceAttendance/readLasttRecordFlag', {}, { reply: lastRecord });
    if (reply) this.attendance.expect(reply.t5 === 'In' ? 'out' : 'in');
  }
}

function isShown(row: MyDayRow): boolean {
  return kindOfRow(row) === 'calendar' || (kindOfRow(row) === 'In' && !!row.t7);
}
