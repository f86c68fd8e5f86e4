import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { OlderWeek } from '@/components/daily-log/older-week';
import { WeekDays } from '@/components/daily-log/week-days';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { CalendarImport } from '@/pages/daily-log/calendar-import';
import { MyDayFooter } from '@/pages/daily-log/my-day-footer';
import { ownWeek } from '@/pages/daily-log/own-week';
import { groupByDay, kindOfRow } from '@/providers/daily-log/week';
import type { MyDayRow } from '@/records/attendance/daily-log';
import { OlderAttendance } from './older-attendance';

/**
 * An older form of My Day: of a week it shows the calendar's events and the times in that have a photo.
 * No screen opens it at present.
 */
@Component({
  selector: 'page-calendar-event',
  imports: [IonContent, ListStatus, OlderWeek, Refresher, WeekDays],
  template: `
    <ion-content>
      <app-refresher [doRefresh]="doRefresh" />
      <app-older-week (click)="week.older()" />
      <app-list-status [list]="week" none="No result found for this week!" />
      <app-week-days [days]="days()" (openEntry)="week.gotodailyreport($event)" />
    </ion-content>
  `,
})
export class CalendarEventPage {
  /** No control of this screen begins a time in or out, or a check-in. */
  readonly attendance = inject(OlderAttendance);

  protected readonly week = ownWeek(new CalendarImport((title) => title));
  protected readonly days = computed(() =>
    groupByDay(this.week.rows()).map((day) => ({ ...day, data: day.data.filter(isShown) })),
  );

  constructor() {
    // My Day shows what is stored here.
    void Promise.all([this.attendance.readLasttRecordFlag(), inject(MyDayFooter).funcmenuOfLogin()]);
  }

  protected readonly doRefresh = () => {
    this.week.reload();
    void this.week.importOlder();
  };
}

function isShown(row: MyDayRow): boolean {
  return kindOfRow(row) === 'calendar' || (kindOfRow(row) === 'In' && !!row.t7);
}
