import { Component, computed, inject } from '@angular/core';
import { RestChoice } from '@/components/outbox/rest-choice';
import { StandingText } from '@/components/outbox/standing-text';
import { Attendance } from '@/providers/attendance/attendance';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { shownDay, timeFormat } from '@/providers/texts/time-texts';

/** The times that the server does not take, has another one beside, or gives no clear answer to: the user decides. */
@Component({
  selector: 'app-refused-times',
  imports: [RestChoice, StandingText],
  template: `
    @for (time of times(); track time.id) {
      <section class="card uni">
        <strong>{{ time.title }}</strong>
        <p><app-standing-text [standing]="time.standing" [refusal]="time.refusal" /></p>
        <app-rest-choice
          [standing]="time.standing"
          [question]="textData().ask"
          (removed)="remove(time.id)"
          (insisted)="record(time.id)"
        />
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
    ask: ['Remove this time?', 'ဤအချိန်ကို ဖယ်ရှားမည်လား။'],
  });
  protected readonly times = computed(() =>
    this.attendance.refused().map((item) => {
      const { id, refusal, body } = item;
      const title = `${this.textData()[body.t5]} ${shownDay(body.t3)} ${timeFormat(body.t4)}`;
      return { id, refusal, standing: this.attendance.times.standingOf(item), title };
    }),
  );

  protected remove(id: number) {
    return this.attendance.times.remove(id);
  }

  protected async record(id: number) {
    try {
      const answer = await this.attendance.times.insist(id);
      if (answer.refusal !== undefined) await this.overlays.refusal(answer.refusal);
      else if (answer.said !== undefined) await this.overlays.saved(answer.said);
    } catch (failure) {
      await this.overlays.networkFailure(failure, 342);
    }
  }
}
