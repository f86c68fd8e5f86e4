import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { DateField } from '@/components/forms/date-field';
import { PlaceChoice } from '@/components/places/place-choice';
import { keepWritten } from '@/providers/forms/saving';
import { texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { formDay, formNow, formToday, recordDay } from '@/providers/texts/time-texts';
import type { MatchedPlace } from '@/records/attendance/locations';

/** A time out that is made up for. */
export interface MissedTimeOut {
  locname: string;
  locsyskey: string;
  /** The day, "yyyyMMdd", and the time of day, "HH:mm:ss". */
  date: string;
  time: string;
  /** 2 when the user changed what was proposed. */
  status: 0 | 2;
}

/** Asks for the day and the time of a time out that was not made. */
@Component({
  selector: 'page-popover-timeinout2',
  templateUrl: './popover-timeinout2.html',
  imports: [DateField, IonButton, PlaceChoice],
})
export class PopoverTimeinout2Page {
  readonly close = closer<MissedTimeOut | 'cancel'>();
  private readonly overlays = inject(Overlays);

  /** The day of the open time in, "yyyyMMdd", and the end of its shift, "HH:mm": both are proposed. */
  readonly previousdate = input.required<string>();
  readonly serverTime = input.required<string>();
  /** The registered places where the user is. */
  readonly mylocdata = input.required<readonly MatchedPlace[]>();

  private readonly choice = viewChild.required(PlaceChoice);
  protected readonly firstDay = computed(() => formDay(this.previousdate()));
  protected readonly firstTime = computed(() => this.serverTime().slice(0, 5));
  protected readonly date = linkedSignal(this.firstDay);
  protected readonly time = linkedSignal(this.firstTime);
  protected readonly today = formToday();
  private status: MissedTimeOut['status'] = 0;

  protected readonly textData = texts({
    title: ['Select Time Out date and time', 'အလုပ်ဆင်းသည့် ရက်နှင့် အချိန်ကို ရွေးပါ'],
    time: ['Time', 'အချိန်'],
    date: ['Date', 'ရက်စွဲ'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
    ok: ['OK', 'အိုကေ'],
    invalid: ['Invalid date or time. Please try again. ', 'ရက်စွဲ သို့မဟုတ် အချိန် မှားနေသည်။ ထပ်မံကြိုးစားပါ။'],
    invalidTime: ['Invalid time. Please try again. ', 'အချိန် မှားနေသည်။ ထပ်မံကြိုးစားပါ။'],
  });

  constructor() {
    keepWritten(() => this.status !== 0);
  }

  protected cancel() {
    return this.close('cancel');
  }

  protected pickDate(date: string) {
    this.date.set(date);
    this.status = 2;
  }

  protected pickTime(time: string) {
    this.time.set(time);
    this.status = 2;
  }

  /** A time out lies neither before the proposed moment nor in the future. */
  protected async save() {
    const date = this.date();
    const time = this.time();
    const chosen = `${date} ${time}`;
    if (chosen < `${this.firstDay()} ${this.firstTime()}` || chosen > formNow().join(' ')) {
      const { invalid, invalidTime } = this.textData();
      await this.overlays.toast(date === this.today ? invalid : invalidTime);
      return;
    }
    await this.close({
      ...this.choice().chosen(),
      date: recordDay(date),
      time: `${time}:00`,
      status: this.status,
    } satisfies MissedTimeOut);
  }
}
