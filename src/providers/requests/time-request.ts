import { computed, inject, type Signal } from '@angular/core';
import { disabled, form, validate } from '@angular/forms/signals';
import { limit } from '@/providers/forms/limit';
import type { Needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { overtimeApplication, spanFields, spanOf, type TimeKind } from '@/providers/requests/overtime-kind';
import {
  daysBetween,
  daysOutOfOrder,
  decimalHours,
  hoursText,
  type Span,
  spanFault,
  spanOfNow,
} from '@/providers/requests/span';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { OvertimeRow } from '@/records/requests/overtime';

/** The inputs of the screen that shows the request. */
interface Opening {
  data: Signal<OvertimeRow | undefined>;
  mayDecide: Signal<boolean>;
}

/** What a kind, or the tenant, asks of a span beyond the usual. */
export interface TimeRules {
  /** What tells them. */
  needs?: readonly Needed[];
  /** True while the server has not yet told the hours. */
  isLoading?: boolean;
  /** True when the days cannot be changed. */
  keepsDays?: boolean;
  /** A time before it can't be chosen, as "HH:mm". */
  earliestTime?: string;
  /** True when the two times must differ, whatever their days. */
  refusesEqualTimes?: boolean;
  /** The stored hours, where nobody knows who has counted them. */
  keptHours?: string;
  /** Where the server counts the hours: what shows meanwhile, and the hours to save, or nothing when the user was told. */
  serverHours?: { shown: string | undefined; toSave(): Promise<string | undefined> };
}

const mostHours = 48;

/** A request for a span of time, with its reason, while it is filled in. `TimeForm` draws it. */
export class TimeRequest {
  private readonly overlays = inject(Overlays);
  private readonly proposal = inject(Proposal);
  private readonly user = inject(Session).user()!;

  private readonly textData = texts({
    tooEarly: ['No time before the current one can be chosen.', 'ယခုအချိန်ထက် စောသောအချိန်ကို ရွေး၍ မရပါ။'],
    overnight: [
      'Please check AM and PM. If it ends at midnight or later, End Date is the day after Start Date.',
      'AM နှင့် PM ကို စစ်ဆေးပါ။ ညသန်းခေါင် သို့မဟုတ် ထို့နောက်မှ ပြီးပါက End Date သည် Start Date ၏ နောက်တစ်နေ့ ဖြစ်ပါသည်။',
    ],
  });

  readonly data = computed(() => this.opening.data());
  readonly mode = computed(() => formMode(this.kind, this.data(), this.user, this.opening.mayDecide()));
  readonly isLoading = computed(() => !!this.rules().isLoading);
  /** A second decision keeps the span as it is. */
  readonly needs = computed(() => (isLocked(this.mode()) ? [] : (this.rules().needs ?? [])));

  private readonly values = this.proposal.values(
    () => this.data(),
    (data, moment) => ({ span: data ? spanOf(data) : spanOfNow(moment), reason: data?.t5 ?? '' }),
  );
  readonly fields = form(this.values, ({ span, reason }) => {
    for (const day of [span.startDate, span.endDate]) disabled(day, () => !!this.rules().keepsDays);
    disabled(span, () => isLocked(this.mode()));
    disabled(reason, () => isLocked(this.mode()));
    validate(span, ({ value }) => {
      const { startDate, endDate, startTime, endTime } = value();
      if (!startDate) return { kind: 'missing', message: 'Please choose start date' };
      if (!endDate) return { kind: 'missing', message: 'Please choose end  date' };
      if (daysBetween(value()) < 0) return { kind: 'order', message: daysOutOfOrder };
      if (!startTime || !endTime) return { kind: 'missing', message: 'Please choose  time!' };
      if (this.isTooEarly(value())) return { kind: 'early', message: this.textData().tooEarly };
      // The hours say what is wrong.
      return !this.rules().serverHours && spanFault(value()) ? { kind: 'order' } : undefined;
    });
    validate(reason, ({ value }) => (value().trim() ? undefined : { kind: 'blank', message: 'Please enter reason' }));
    limit(reason, 500);
  });

  readonly totalHour = computed(() => this.rules().serverHours?.shown ?? hoursText(this.values().span));

  /** True when the times are why the request can't be saved. */
  readonly hasNoHours = computed(() =>
    this.fields
      .span()
      .errors()
      .some(({ message }) => !message),
  );

  /** What to look at where the end that was chosen lies before the start. */
  readonly hint = computed(() => {
    const isFree = !this.rules().keepsDays && this.fields.span.endTime().dirty();
    return this.hasNoHours() && isFree ? this.textData().overnight : undefined;
  });

  constructor(
    readonly kind: TimeKind,
    private readonly opening: Opening,
    private readonly rules: () => TimeRules,
  ) {}

  /** The request as it is sent; nothing when its hours are refused. */
  async filledIn(): Promise<object | undefined> {
    const { span, reason } = this.values();
    const { keptHours, serverHours } = this.rules();
    const t7 = serverHours ? await serverHours.toSave() : keptHours || decimalHours(span);
    if (t7 === undefined) return undefined;
    const refusal = this.refusalOf(t7);
    if (refusal) {
      this.proposal.isTaken.set(false);
      return void (await this.overlays.toast(refusal));
    }
    const { n8, n9, ...daysAndTimes } = spanFields(span);
    return {
      ...overtimeApplication(this.data(), this.user, this.proposal.now()),
      ...this.kind.marks,
      ...daysAndTimes,
      ...(!serverHours && { n8, n9 }),
      t5: reason,
      t7,
      t10: '',
      skey: null,
      ekey: this.user.empSK,
    };
  }

  /** The clocks offer no such time, but the rule may have come after the choice. What is stored may have passed. */
  private isTooEarly(span: Span): boolean {
    const { earliestTime = '' } = this.rules();
    const stored = this.data() && spanOf(this.data()!);
    return (['startTime', 'endTime'] as const).some(
      (time) => span[time] < earliestTime && span[time] !== stored?.[time],
    );
  }

  private refusalOf(hours: string): string | undefined {
    const { startTime, endTime } = this.values().span;
    if (!hours) return 'Invalid Time';
    if (Number(hours) > mostHours) return 'Total hour should not be greater than 48 hours';
    if (this.rules().refusesEqualTimes && startTime === endTime) return 'Start time and end time could not be same!';
    return undefined;
  }
}
