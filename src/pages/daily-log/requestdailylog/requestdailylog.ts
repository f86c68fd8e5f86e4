import { Component, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { OlderWeek } from '@/components/daily-log/older-week';
import { WeekDays } from '@/components/daily-log/week-days';
import { isFramed } from '@/components/frame/screen-frame';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { ActionFooter, type FooterAction } from '@/components/menus/action-footer';
import { CalendarImport } from '@/pages/daily-log/calendar-import';
import { MyDayFooter } from '@/pages/daily-log/my-day-footer';
import { ownWeek } from '@/pages/daily-log/own-week';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { type InView, weekOf } from '@/providers/daily-log/week';
import { onReopening } from '@/providers/screens/reopening';
import { Language, texts } from '@/providers/texts/language';
import { onNewDay, Today } from '@/providers/today';
import { MyDayAttendance } from './my-day-attendance';

/** My Day: the user's times, daily log and calendar, a week at a time. */
@Component({
  selector: 'page-requestdailylog',
  imports: [ActionFooter, IonContent, ListStatus, OlderWeek, Refresher, TitleBar, WeekDays],
  template: `
    @if (!isTab) {
      <app-title-bar [text]="textData().title" />
    }
    <ion-content>
      <app-refresher [doRefresh]="doRefresh" />
      <app-older-week (click)="week.older()" />
      <app-list-status [list]="week" [shown]="days()" [none]="textData().none" />
      <app-week-days [days]="days()" [(inView)]="inView" (openEntry)="week.gotodailyreport($event)" />
    </ion-content>
    <app-action-footer [rows]="actions()" />
  `,
})
export class RequestdailylogPage {
  private readonly attendance = inject(MyDayAttendance);
  private readonly footer = inject(MyDayFooter);
  private readonly language = inject(Language);
  private readonly logs = inject(DailyLogs);
  private readonly today = inject(Today).day;

  protected readonly isTab = isFramed();
  protected readonly textData = texts({
    title: ['My Day', 'နေ့စဉ်မှတ်တမ်း'],
    in: ['Time In', 'ဝင်'],
    out: ['Time Out', 'ထွက်'],
    checkIn: ['Check In', 'ဝင်မည်'],
    event: ['Event', 'မှတ်တမ်း'],
    none: ['No result found for this week!', 'တစ်ပတ်စာ အချက်အလက် မရှိပါ။'],
  });

  protected readonly week = ownWeek(new CalendarImport());
  protected readonly days = computed(() => {
    const asOf = this.week.asOf();
    const rows = this.week.rows().filter((row) => !this.logs.isDeletedSince(row, asOf));
    return weekOf(rows, [...this.logs.unsent(), ...this.logs.savedSince(asOf)]);
  });

  /** The list stays at today, and then at what was saved, until the user moves it. */
  protected readonly inView = linkedSignal<InView | undefined>(() => this.logs.latest() ?? { t1: this.today() });

  protected readonly actions = computed(() => {
    const [text, next, disabled] = [this.textData(), this.attendance.next(), this.attendance.busy()];
    return this.footer
      .items()
      .filter(({ t3 }) => t3 === 'ios-pin')
      .map((item): FooterAction[] => [
        {
          label: next ? text[next] : this.language.label(item),
          icon: item.t3,
          next,
          disabled,
          run: () => this.goTimeInOut(),
        },
        { label: text.checkIn, icon: 'ios-locate-outline', disabled, run: () => this.attendance.startdaily() },
        { label: text.event, icon: 'add', run: () => this.week.gotodailyreport('') },
      ]);
  });

  constructor() {
    this.logs.latest.set(undefined);
    onNewDay(() => this.logs.latest.set(undefined));
    effect(() => {
      const saved = this.logs.latest();
      // What waits on this phone shows in every week.
      const waits = () => this.logs.unsent().some(({ t1, t3 }) => t1 === saved?.t1 && t3 === saved.t3);
      if (saved) untracked(() => waits() || this.week.showDay(saved.t1));
    });
    // What was out of reach with the week comes with it.
    let isMissing = true;
    effect(() => {
      // No week is asked for once the user has gone.
      if (this.week.status() === 'idle') return;
      const hasFailed = this.week.failed();
      if (isMissing && !hasFailed) untracked(() => void Promise.all([this.attendance.load(), this.footer.funcmenu()]));
      isMissing = hasFailed;
    });
    onReopening(() => this.attendance.catchUp());
  }

  /** What was saved in a form has come into the list while that was hidden. */
  ionViewDidEnter() {
    this.inView.update((wanted) => wanted && { ...wanted });
  }

  protected readonly doRefresh = () => {
    this.week.reload();
    void this.week.importMonth();
  };

  private async goTimeInOut(): Promise<void> {
    if (await this.attendance.goTimeInOut(this.week.importMonth)) this.week.reload();
  }
}
