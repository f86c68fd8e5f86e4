import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { DateField } from '@/components/forms/date-field';
import { TextBox } from '@/components/forms/text-box';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { trainingKind } from '@/pages/requests/training-kind';
import { Proposal } from '@/providers/forms/proposal';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { appliedDay } from '@/providers/requests/request-kind';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { formDay } from '@/providers/texts/time-texts';
import { statusCode } from '@/records/requests/request';
import type { TrainingRequest } from '@/records/requests/training';

/** One request to attend a course. */
@Component({
  selector: 'page-request-training-new',
  providers: [Proposal],
  imports: [DateField, FormField, RequestForm, TextBox],
  template: `
    <app-request-form [screen]="this">
      <app-text-box label="Course" [rows]="1" [formField]="fields.course" />
      <app-date-field label="Request Date" [disabled]="true" [value]="requestDate()" />
    </app-request-form>
  `,
})
export class RequestTrainingNewPage implements RequestScreen<TrainingRequest> {
  private readonly overlays = inject(Overlays);
  private readonly now = inject(Proposal).now;
  private readonly user = inject(Session).user()!;

  /** The request; none for a new one. */
  readonly data = input<TrainingRequest>();

  readonly kind = trainingKind;
  readonly mode = computed(() => formMode(trainingKind, this.data(), this.user, false));
  protected readonly requestDate = computed(() => formDay(appliedDay(this.data()?.t1, this.now())));

  private readonly values = linkedSignal(() => ({ course: this.data()?.t4 ?? '' }));
  readonly fields = form(this.values, (training) => disabled(training, () => isLocked(this.mode())));

  async filledIn(): Promise<object | undefined> {
    const { course } = this.values();
    if (!course.trim()) return void (await this.overlays.toast('Please fill course field!'));
    const { empSK, userName } = this.user;
    return {
      syskey: this.data()?.syskey ?? 0,
      parentid: empSK,
      t3: userName,
      t4: course,
      n2: 0,
      n3: statusCode('submitted'),
    };
  }
}
