import { Component, computed, inject, input, signal } from '@angular/core';
import { disabled, form, FormField, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { helpCircleOutline } from 'ionicons/icons';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { TextBox } from '@/components/forms/text-box';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { RequestDays } from '@/components/requests/request-days';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { claimKind } from '@/pages/claims-overtime/claim-kind';
import { limit } from '@/providers/forms/limit';
import { needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { attachmentName, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { overtimeApplication, spanFields, spanOf } from '@/providers/requests/overtime-kind';
import { decimalHours, hoursText, spanFault, spanMinutes, spanOfNow } from '@/providers/requests/span';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { typedNumber } from '@/providers/texts/number-texts';
import { Spoken } from '@/providers/texts/spoken';
import type { Moment } from '@/providers/texts/time-texts';
import { holidayEntry } from '@/records/administration/holiday';
import { list, record } from '@/records/reader';
import { claimClasses, type OvertimeRow } from '@/records/requests/overtime';
import { claimTypes, currencies } from './claim-choices';
import {
  claimLayout,
  dependsOnHolidays,
  isMeal,
  isTaxi,
  needsReceipt,
  type SpanRefusal,
  spanRefusal,
} from './claim-rules';

const holidaysReply = record({ dataList: list(holidayEntry) });

const refused = (message: string) => ({ kind: 'claim', message });

/** One claim: a new one, an own one to change, one to decide again, or one to look at. */
@Component({
  selector: 'page-requestclaimnew',
  providers: [Proposal],
  templateUrl: './requestclaimnew.html',
  imports: [
    AttachmentStrip,
    ChoiceList,
    DateField,
    ErrorLine,
    FormField,
    IonButton,
    IonIcon,
    IonInput,
    RequestDays,
    RequestForm,
    Spoken,
    TextBox,
  ],
})
export class RequestclaimnewPage implements RequestScreen<OvertimeRow> {
  private readonly attachments = inject(Attachments);
  private readonly navigation = inject(Navigation);
  private readonly proposal = inject(Proposal);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** The request; none for a new one. */
  readonly data = input<OvertimeRow>();
  /** True when the server lets the user decide about the requests of others. */
  readonly mayDecide = input(false);

  readonly kind = claimKind;
  readonly mode = computed(() => formMode(claimKind, this.data(), this.user, this.mayDecide()));
  protected readonly policyIcon = helpCircleOutline;
  protected readonly classes = numbered(claimClasses);

  private readonly values = this.proposal.values(this.data, valuesOf);
  protected readonly types = claimTypes(this.data, () => this.values().claimType);
  protected readonly currencies = currencies(this.data, () => this.values().currency);
  private readonly type = this.types.current;

  readonly fields = form(this.values, (claim) => {
    disabled(claim, () => isLocked(this.mode()));
    validate(claim.claimType, () => (this.type().t2 ? undefined : refused('Choose Claim Type')));
    validate(claim.span, () => this.spanRefusal() && { kind: 'span' });
    for (const place of [claim.places.from, claim.places.to]) {
      validate(place, ({ value }) => (isTaxi(this.type()) && !value().trim() ? refused('Enter place') : undefined));
      limit(place, 250);
    }
    validate(claim.claimClass, ({ value }) => (value() < 0 ? refused('Choose  Type') : undefined));
    validate(claim.amount, ({ value }) => (typedNumber(value()) > 0 ? undefined : refused('Enter Amount')));
    validate(claim.description, ({ value }) => (value().trim() ? undefined : refused('Enter  Description')));
    limit(claim.description, 500);
    validate(claim.receipt, ({ value, valueOf }) =>
      value().length === 0 && needsReceipt(this.type(), typedNumber(valueOf(claim.amount)))
        ? refused('Choose upload files!')
        : undefined,
    );
  });

  private readonly holidays = needed({
    params: () => !isLocked(this.mode()) || undefined,
    read: (_, again) =>
      this.server.readOrTell('serviceHoliday/getHolidayList', {}, { reply: holidaysReply, callSite: 286, ...again }),
  });
  readonly needs = () => [
    this.types.source,
    ...(dependsOnHolidays(this.type()) ? [this.holidays] : []),
    // An amount says little without its currency.
    ...(isLocked(this.mode()) || this.values().currency ? [] : [this.currencies.source]),
  ];

  protected readonly typeChoices = computed(() => {
    const types = isLocked(this.mode()) ? [] : this.types.all();
    const stored = this.data() ? [this.type()] : [];
    return (types.length > 0 ? types : stored).map(({ t2, syskey }) => ({ name: t2, data: syskey }));
  });

  private readonly isTypePicked = signal(false);
  /** The type that a new claim merely starts with hides no field. */
  private readonly ruling = computed(() =>
    this.data() || this.isTypePicked() ? this.type() : { ...this.type(), n3: 0 },
  );
  protected readonly layout = computed(() => claimLayout(this.ruling()));
  private readonly spanRefusal = computed((): SpanRefusal | undefined =>
    spanRefusal(
      this.ruling(),
      this.values().span,
      this.holidays.value()?.dataList.map(({ t1 }) => t1),
    ),
  );

  /** Hours that the user has set show without a leading zero. */
  protected readonly totalHour = computed(() => {
    const { span } = this.values();
    return this.fields.span().dirty() && spanMinutes(span) > 0 ? hoursText(span).replace(/^0/, '') : hoursText(span);
  });

  /** What is wrong with the days or the times, once the user has had a hand in them. */
  protected refusalAt(place: SpanRefusal['at']): string | undefined {
    const isTold = this.isTypePicked() || this.fields.span().dirty() || this.fields.span().touched();
    const refusal = this.spanRefusal();
    return isTold && refusal?.at === place ? refusal.message : undefined;
  }

  protected claimTypeChange(chosen: number) {
    const type = this.types.all().find(({ syskey }) => syskey === chosen);
    this.isTypePicked.set(true);
    this.fields.amount().value.set(type && isMeal(type) && !this.data() ? String(type.n5) : '');
  }

  /** To pick the type that a new claim starts with changes no value, but is a pick all the same. */
  protected keepFirstType() {
    if (this.data() || this.isTypePicked()) return;
    this.isTypePicked.set(true);
    if (isMeal(this.type())) this.fields.amount().value.update((typed) => typed || String(this.type().n5));
  }

  protected goClaimPolicy() {
    return this.navigation.push('ClaimPolicyPage');
  }

  /** The claim as it is sent; nothing without the key of its type or while its receipt has not arrived. */
  async filledIn(left: AbortSignal): Promise<object | undefined> {
    const type = await this.types.known();
    if (!type) return undefined;
    const { span, places, claimClass, amount, currency, description, receipt } = this.values();
    if (!(await this.attachments.upload('claim', receipt, { left }))) return undefined;
    // An end that is not shown may lie before the start, but older versions decide on no claim without hours.
    const hours = spanFault(span) ? this.data()?.t7 || '0.00' : decimalHours(span);
    return {
      ...overtimeApplication(this.data(), this.user, this.proposal.now()),
      ...spanFields(span),
      ...(isTaxi(type) && { t9: span.startTime }),
      t5: description,
      t7: this.fields.span().dirty() ? hours : this.data()?.t7,
      t10: attachmentName(receipt[0]),
      // What was typed for a taxi does not go along with a meal, whose form hides it.
      t13: this.layout().places ? places.from : '',
      t14: this.layout().places ? places.to : '',
      n1: type.syskey,
      n2: typedNumber(amount),
      n3: type.n3,
      n4: currency || this.currencies.preset() || undefined,
      n16: claimClass,
    };
  }

  async addedToDecision(): Promise<object | undefined> {
    const type = await this.types.known();
    return type && { n1: type.syskey, n3: type.n3 };
  }
}

/** What the form starts with: the opened claim, or one for this minute. A key of 0 is no choice. */
function valuesOf(claim: OvertimeRow | undefined, moment: Moment) {
  return {
    claimType: 0,
    span: claim ? spanOf(claim) : spanOfNow(moment),
    places: { from: claim?.t13 ?? '', to: claim?.t14 ?? '' },
    claimClass: claim ? claimClasses.indexOf(claim.combotype) : 0,
    amount: String(claim?.n2 ?? ''),
    currency: claim?.n4 ?? 0,
    description: claim?.t5 ?? '',
    receipt: attachmentsOf(claim?.t10 ?? '').slice(0, 1),
  };
}
