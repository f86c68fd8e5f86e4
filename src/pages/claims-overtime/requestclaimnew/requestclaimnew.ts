import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { disabled, form, FormField, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { helpCircleOutline } from 'ionicons/icons';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { ReasonBox } from '@/components/requests/reason-box';
import { RequestDays } from '@/components/requests/request-days';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { claimKind } from '@/pages/claims-overtime/claim-kind';
import { limit } from '@/providers/forms/limit';
import { attachmentName, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { overtimeApplication, spanFields, spanOf } from '@/providers/requests/overtime-kind';
import { decimalHours, hoursText, spanFault, spanMinutes, spanOfNow } from '@/providers/requests/span';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { Spoken } from '@/providers/texts/spoken';
import { holidayEntry } from '@/records/administration/holiday';
import { list, record } from '@/records/reader';
import {
  claimClasses,
  type ClaimTypeEntry,
  claimTypeEntry,
  currencyEntry,
  type OvertimeRow,
} from '@/records/requests/overtime';
import { claimLayout, isMeal, isTaxi, needsReceipt, type SpanRefusal, spanRefusal } from './claim-rules';

const typesReply = record({ data: list(claimTypeEntry) });
const currenciesReply = record({ datalist: list(currencyEntry) });
const holidaysReply = record({ dataList: list(holidayEntry) });

const refused = (message: string) => ({ kind: 'claim', message });

/** One claim: a new one, an own one to change, one to decide again, or one to look at. */
@Component({
  selector: 'page-requestclaimnew',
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
    ReasonBox,
    RequestDays,
    RequestForm,
    Spoken,
  ],
})
export class RequestclaimnewPage implements RequestScreen<OvertimeRow> {
  private readonly attachments = inject(Attachments);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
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

  private readonly values = linkedSignal(() => valuesOf(this.data()));
  readonly fields = form(this.values, (claim) => {
    disabled(claim, () => isLocked(this.mode()));
    validate(claim.claimType, () => (this.type().t2 ? undefined : refused('Choose Claim Type')));
    validate(claim.span, () => this.spanRefusal() && { kind: 'span' });
    for (const place of [claim.places.from, claim.places.to]) {
      validate(place, ({ value }) => (isTaxi(this.type()) && !value().trim() ? refused('Enter place') : undefined));
      limit(place, 250);
    }
    validate(claim.claimClass, ({ value }) => (value() < 0 ? refused('Choose  Type') : undefined));
    validate(claim.amount, ({ value }) => (Number(value()) > 0 ? undefined : refused('Enter Amount')));
    validate(claim.description, ({ value }) => (value().trim() ? undefined : refused('Enter  Description')));
    limit(claim.description, 500);
    validate(claim.receipt, ({ value, valueOf }) =>
      value().length === 0 && needsReceipt(this.type(), Number(valueOf(claim.amount)))
        ? refused('Choose upload files!')
        : undefined,
    );
  });

  protected readonly claimTypes = resource({ loader: () => this.getClaimType() });
  protected readonly currencies = resource({ loader: () => this.getCurrency() });
  private readonly holidays = resource({
    params: () => (isLocked(this.mode()) ? undefined : {}),
    loader: () => this.server.read('serviceHoliday/getHolidayList', {}, { reply: holidaysReply, callSite: 286 }),
  });
  readonly isLoading = computed(() =>
    [this.claimTypes, this.currencies, this.holidays].some((list) => list.isLoading()),
  );

  /** Until the user chooses a type, a stored claim has its own and a new one the first. */
  protected readonly presetType = computed(() => {
    const claim = this.data();
    return this.claimTypes.value()?.find(({ t2 }) => !claim || t2 === claim.type)?.syskey ?? 0;
  });
  /** The claim's type. Until the list has it, nothing is known of it but a stored claim's name for it. */
  private readonly type = computed((): ClaimTypeEntry => {
    const key = this.values().claimType || this.presetType();
    return this.claimTypes.value()?.find(({ syskey }) => syskey === key) ?? claimTypeEntry({ t2: this.data()?.type });
  });
  protected readonly typeChoices = computed(() => {
    const types = isLocked(this.mode()) ? [] : (this.claimTypes.value() ?? []);
    const stored = this.data() ? [this.type()] : [];
    return (types.length > 0 ? types : stored).map(({ t2, syskey }) => ({ name: t2, data: syskey }));
  });
  /** A new claim is in kyats until the user chooses another currency. */
  protected readonly presetCurrency = computed(() =>
    this.data() ? 0 : (this.currencies.value()?.find(({ t1 }) => t1 === 'MMK')?.syskey ?? 0),
  );
  /** The currencies to choose from; that of the claim is among them from the start. */
  protected readonly currencyChoices = computed(() => {
    const choices = (this.currencies.value() ?? []).map(({ t1, syskey }) => ({ name: t1, data: syskey }));
    const claim = this.data();
    const isMissing = claim?.n4 && !choices.some(({ data }) => data === claim.n4);
    return isMissing ? [{ name: claim.currency, data: claim.n4 }, ...choices] : choices;
  });

  private readonly isTypePicked = signal(false);
  /** The type that a new claim merely starts with hides no field. */
  private readonly ruling = computed(() =>
    this.data() || this.isTypePicked() ? this.type() : { ...this.type(), n3: 0 },
  );
  protected readonly layout = computed(() => claimLayout(this.ruling()));
  private readonly spanRefusal = computed((): SpanRefusal | undefined =>
    spanRefusal(this.ruling(), this.values().span, this.holidays.value()?.dataList.map(({ t1 }) => t1) ?? []),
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
    const type = this.claimTypes.value()?.find(({ syskey }) => syskey === chosen);
    this.isTypePicked.set(true);
    this.fields.amount().value.set(type && isMeal(type) && !this.data() ? type.n5 : null);
  }

  /** To pick the type that a new claim starts with changes no value, but is a pick all the same. */
  protected keepFirstType() {
    if (this.data() || this.isTypePicked()) return;
    this.isTypePicked.set(true);
    if (isMeal(this.type())) this.fields.amount().value.update((typed) => typed ?? this.type().n5);
  }

  protected goClaimPolicy() {
    return this.navigation.push('ClaimPolicyPage');
  }

  /** The claim as it is sent; nothing without the keys of type and currency or while its receipt has not arrived. */
  async filledIn(left: AbortSignal): Promise<object | undefined> {
    const { span, places, claimClass, amount, currency, description, receipt } = this.values();
    if (!(await this.findType()) || !(await this.findCurrency())) return undefined;
    if (!(await this.attachments.upload('claim', receipt, { left }))) return undefined;
    const type = this.type();
    return {
      ...overtimeApplication(this.data(), this.user),
      ...spanFields(span),
      ...(isTaxi(type) && { t9: span.startTime }),
      t5: description,
      t7: this.fields.span().dirty() && !spanFault(span) ? decimalHours(span) : this.data()?.t7,
      t10: attachmentName(receipt[0]),
      t13: places.from,
      t14: places.to,
      n1: type.syskey,
      n2: Number(amount),
      n3: type.n3,
      n4: currency || this.presetCurrency() || undefined,
      n16: claimClass,
    };
  }

  async addedToDecision(): Promise<object | undefined> {
    if (!(await this.findType())) return undefined;
    const { syskey, n3 } = this.type();
    return { n1: syskey, n3 };
  }

  /** A claim names its type by a key, which only the list of types tells. False when that can't be had. */
  private async findType(): Promise<boolean> {
    if (!this.type().syskey) this.claimTypes.set(await this.getClaimType());
    if (this.type().syskey) return true;
    await this.overlays.toast('Please choose claim type.');
    return false;
  }

  /**
   * An amount says little without its currency, whose key only the list of currencies tells. False when that can't be read:
   * the user has been told. A tenant may have none.
   */
  private async findCurrency(): Promise<boolean> {
    if (!this.values().currency && !this.currencies.value()) this.currencies.set(await this.getCurrency());
    return !!this.values().currency || !!this.currencies.value();
  }

  private async getClaimType(): Promise<ClaimTypeEntry[]> {
    const asking = { reply: typesReply, callSite: 287 };
    return (await this.server.read('serviceOvertime/getClaimTypelist', {}, asking))?.data ?? [];
  }

  private async getCurrency() {
    const asking = { reply: currenciesReply, callSite: 288 };
    return (await this.server.readOrTell('serviceOvertime/getcurrencylist', {}, asking))?.datalist;
  }
}

/** What the form starts with: the opened claim, or one for this minute. A key of 0 is no choice. */
function valuesOf(claim?: OvertimeRow) {
  return {
    claimType: 0,
    span: claim ? spanOf(claim) : spanOfNow(),
    places: { from: claim?.t13 ?? '', to: claim?.t14 ?? '' },
    claimClass: claim ? claimClasses.indexOf(claim.combotype) : 0,
    amount: claim?.n2 ?? null,
    currency: claim?.n4 ?? 0,
    description: claim?.t5 ?? '',
    receipt: attachmentsOf(claim?.t10 ?? '').slice(0, 1),
  };
}
