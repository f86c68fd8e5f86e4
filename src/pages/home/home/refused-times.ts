import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { StandingText } from '@/components/outbox/standing-text';
import { Attendance } from '@/providers/attendance/attendance';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { shownDay, timeFormat } from '@/providers/texts/time-texts';

/** The times that the server does not take, or beside which it has another one: the user decides on each. */
@Component({
  selector: 'app-refused-times',
  imports: [IonButton, StandingText],
  template: `
    @for (time of times(); track time.id) {
      <section class="card uni">
        <strong>{{ time.title }}</strong>
        <p><app-standing-text standing="refused" [refusal]="time.refusal" /></p>
        <div class="halves">
          <ion-button fill="outline" (click)="remove(time.id)">{{ textData().remove }}</ion-button>
          <ion-button (click)="record(time.id)">{{ textData().record }}</ion-button>
        </div>
      </section>
    }
  `,
})
export class RefusedTimes {
  private readonly attendance = inject(Attendance);
  private readonly overlays = inject(Overlays);

  protected readonly textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    remove: ['Remove', 'ဖယ်ရှားမည်'],
    ask: ['Remove this time?', 'ဤအချိန်ကို ဖယ်ရှားမည်လား။'],
    no: ['No', 'မဖယ်ရှားပါ'],
    yes: ['Yes', 'ဖယ်ရှားမည်'],
    record: ['Record it', 'မှတ်တမ်းတင်မည်'],
  });
  protected readonly times = computed(() =>
    this.attendance.refused().map(({ id, refusal, body: { t3, t4, t5 } }) => {
      return { id, refusal, title: `${this.textData()[t5]} ${shownDay(t3)} ${timeFormat(t4)}` };
    }),
  );

  protected async remove(id: number) {
    const { ask: title, no, yes } = this.textData();
    if ((await this.overlays.alert({ title }, [no, yes])) === yes) await this.attendance.times.remove(id);
  }

  protected async record(id: number) {
    try {
      const { refusal } = await this.attendance.times.insist(id);
      await (refusal === undefined ? this.overlays.saved(this.attendance.said) : this.overlays.refusal(refusal));
    } catch (failure) {
      await this.overlays.networkFailure(failure, 342);
    }
  }
}
