import { Component, computed, inject, input } from '@angular/core';
import { disabled, form, FormField, required, validate } from '@angular/forms/signals';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { chevronForward } from 'ionicons/icons';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { TextBox } from '@/components/forms/text-box';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { casualTypeOf, leaveKind, sender } from '@/pages/leave/leave-kind';
import { limit } from '@/providers/forms/limit';
import { needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { Navigation } from '@/providers/screens/navigation';
import { attachmentField, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { formDay, type Moment, recordDay } from '@/providers/texts/time-texts';
import { answeredFlag, number } from '@/records/reader';
import type { LeaveRow } from '@/records/requests/leave';
import { statusCode } from '@/records/requests/request';
import { leaveTypes } from './leave-types';

interface Span {
  leaveType: number | null;
  startDate: string;
  endDate: string;
  /** The halves of the day that the leave begins and ends with: 1 morning, 2 afternoon. */
  startHalf: number;
  endHalf: number;
}

/** One leave request: a new one, an own one to change, one to decide again, or one to look at. */
@Component({
  selector: 'page-requestleavenew',
  providers: [Proposal],
  templateUrl: './requestleavenew.html',
  imports: [
    AttachmentStrip,
    ChoiceList,
    DateField,
    ErrorLine,
    FormField,
    IonIcon,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonTextarea,
    RequestForm,
    Spoken,
    TextBox,
  ],
})
export class RequestleavenewPage implements RequestScreen<LeaveRow> {
  private readonly attachments = inject(Attachments);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  protected readonly opens = chevronForward;

  /** The request; none for a new one. */
  readonly data = input<LeaveRow>();
  /** True when the server lets the user decide about the requests of others. */
  readonly mayDecide = input(false);

  readonly kind = leaveKind;
  readonly mode = computed(() => formMode(leaveKind, this.data(), this.user, this.mayDecide()));
  protected readonly halves: Choice<number>[] = [
    { name: 'AM', data: 1 },
    { name: 'PM', data: 2 },
  ];

  private readonly values = inject(Proposal).values(this.data, valuesOf);
  readonly fields = form(this.values, (leave) => {
    disabled(leave, () => isLocked(this.mode()));
    // A stored one may have lost its key, which is then 0.
    validate(leave.span.leaveType, ({ value }) =>
      value() ? undefined : { kind: 'missing', message: 'Please choose leave type' },
    );
    required(leave.span.startDate, { message: 'Please choose start date' });
    required(leave.span.endDate, { message: 'Please choose end  date' });
    validate(leave.span.endDate, ({ value, valueOf }) =>
      value() && valueOf(leave.span.startDate) > value() ? { kind: 'order', message: 'Invalid Date' } : undefined,
    );
    validate(leave.reason, ({ value }) =>
      value().trim() ? undefined : { kind: 'blank', message: 'Please enter reason.' },
    );
    limit(leave.reason, 500);
    validate(leave.attachments, ({ value }) =>
      this.leaveType()?.n31 === 1 && value().length === 0
        ? { kind: 'missing', message: 'Please upload files!' }
        : undefined,
    );
  });

  protected readonly types = leaveTypes(this.data, () => !this.fields().disabled());
  private readonly leaveType = computed(() =>
    this.types.all().find(({ syskey }) => syskey === this.fields.span.leaveType().value()),
  );

  protected readonly photoLimit = computed(() => (this.leaveType()?.caption.includes('Medical') ? Infinity : 1));

  /** The server's days of leave, once the user has changed what they depend on. */
  private readonly duration = needed({
    params: () => (this.fields.span().dirty() && this.fields.span().valid() ? this.fields.span().value() : undefined),
    read: (span) => this.getDuration(span),
  });
  protected readonly days = computed(() =>
    this.fields.span().dirty() ? this.duration.value() : (this.data()?.n2 ?? 1),
  );

  protected readonly hasNoDays = computed(() => !this.fields().disabled() && (this.days() ?? 1) <= 0);

  protected readonly dayRefusal = computed(() => {
    const { startDate, endDate } = this.fields.span;
    return [...startDate().errors(), ...endDate().errors()].at(0)?.message;
  });

  /** Says why changed days get no duration. */
  protected readonly missingType = computed(() =>
    this.fields.span().dirty() ? this.fields.span.leaveType().errors()[0]?.message : undefined,
  );

  /** Whether the tenant tells a casual leave that is asked for in advance from one by phone, once such a leave is chosen. */
  private readonly casualFlag = needed({
    params: () => (this.fields.span.leaveType().dirty() && this.leaveType()?.caption.includes('Casual')) || undefined,
    read: (_, again) =>
      this.server.readOrTell('serviceLeave/getcasualFlag', {}, { reply: answeredFlag, callSite: 306, ...again }),
    isNews: (hasKinds) => hasKinds && !this.values().casualType,
  });
  protected readonly casualType = computed(() => this.values().casualType || (this.casualFlag.value() ? 2 : 0));

  // What a leave must hold, only the list of types tells.
  readonly needs = () => [this.types.source, this.duration, this.casualFlag];

  protected async selected() {
    if (this.fields().disabled()) return;
    const person = await this.navigation.ask('HandoverPersonListPage', {
      data: this.fields.handoverPerson().value(),
      otherSyskey: this.data()?.empSK ?? this.user.empSK,
    });
    if (person) this.fields.handoverPerson().controlValue.set(`${person.empID}-${person.fullname}`);
  }

  /** The request as it is sent; nothing without days or while an attachment has not arrived. */
  async filledIn(left: AbortSignal): Promise<object | undefined> {
    const { span, appliedDate, appliedTime, attachments, handoverPerson, remark, reason } = this.values();
    if (this.hasNoDays()) return undefined;
    if (!(await this.attachments.upload('leave', attachments, { success: 'Upload photo successfully', left })))
      return undefined;
    const data = this.data();
    return {
      ...sender(this.user),
      syskey: data?.syskey ?? 0,
      parentid: this.user.empSK,
      t1: recordDay(span.startDate),
      t2: recordDay(span.endDate),
      t3: recordDay(appliedDate),
      t5: reason,
      t6: remark,
      t7: attachmentField(attachments),
      t8: data?.t8 ?? 'TBA',
      t10: appliedTime,
      t12: handoverPerson,
      n1: span.leaveType,
      n2: this.days(),
      n4: span.endHalf,
      n5: statusCode('submitted'),
      n8: span.startHalf,
      n17: this.casualType(),
    };
  }

  /** Nothing when the server cannot say: the user has been told. */
  private getDuration({ leaveType, startDate, endDate, startHalf, endHalf }: Span): Promise<number | undefined> {
    return this.server.readOrTell(
      'serviceLeave/getDuration',
      { t1: recordDay(startDate), t2: recordDay(endDate), n1: leaveType, n4: endHalf, n8: startHalf },
      { reply: number, callSite: 304 },
    );
  }
}

/** What the form starts with: the opened request, or one for the whole of today. */
function valuesOf(leave: LeaveRow | undefined, [day]: Moment, [today, time]: Moment) {
  const span: Span = {
    leaveType: leave?.typeSK ?? null,
    startDate: leave ? formDay(leave.t1) : day,
    endDate: leave ? formDay(leave.t2) : day,
    startHalf: leave?.n8 ?? 1,
    endHalf: leave?.n4 ?? 2,
  };
  return {
    span,
    appliedDate: leave ? formDay(leave.t3) : today,
    appliedTime: leave?.t10 ?? time,
    casualType: leave ? casualTypeOf(leave) : 0,
    handoverPerson: leave?.t12.trim() || '-',
    attachments: attachmentsOf(leave?.t7 ?? ''),
    remark: leave?.t6 ?? '',
    reason: leave?.t5 ?? '',
  };
}
