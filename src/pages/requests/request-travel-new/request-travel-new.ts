import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { IonInput } from '@ionic/angular/ion-input';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { TextBox } from '@/components/forms/text-box';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { firstRefusal } from '@/pages/requests/first-refusal';
import { travelKind } from '@/pages/requests/travel-kind';
import { limit } from '@/providers/forms/limit';
import { needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { attachmentField, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { appliedDay } from '@/providers/requests/request-kind';
import { daysBetween, formTime, spanOfNow } from '@/providers/requests/span';
import { travelBody } from '@/providers/requests/travel-body';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { formDay, minutesOf, type Moment, recordDay } from '@/providers/texts/time-texts';
import { setupList } from '@/records/requests/request';
import {
  destinationList,
  keyList,
  keysIn,
  travelKinds,
  travelModes,
  type TravelRow,
  vehicleUses,
} from '@/records/requests/travel';

/** One travel request: a new one, an own one to change, one to decide again, or one to look at. */
@Component({
  selector: 'page-request-travel-new',
  providers: [Proposal],
  templateUrl: './request-travel-new.html',
  imports: [AttachmentStrip, ChoiceList, DateField, ErrorLine, FormField, IonInput, RequestForm, TextBox],
})
export class RequestTravelNewPage implements RequestScreen<TravelRow> {
  private readonly attachments = inject(Attachments);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** The request; none for a new one. */
  readonly data = input<TravelRow>();

  readonly kind = travelKind;
  readonly mode = computed(() => formMode(travelKind, this.data(), this.user, false));
  protected readonly kinds = numbered(travelKinds, 1);
  protected readonly modes = numbered(travelModes, 1);
  protected readonly vehicles = numbered(vehicleUses, 1);

  private readonly values = inject(Proposal).values(this.data, valuesOf);
  readonly fields = form(this.values, (travel) => {
    disabled(travel, () => isLocked(this.mode()));
    limit(travel.purpose, 500);
  });

  protected readonly destinations = needed({
    read: async () => {
      const asking = { reply: setupList, callSite: this.data() ? 278 : 277 };
      return (await this.server.readOrTell('serviceTravel/getSetupList', { t1: destinationList }, asking))?.datalist;
    },
  });
  protected readonly destinationChoices = computed(
    () => this.destinations.value()?.map(({ t2, syskey }) => ({ name: t2, data: syskey })) ?? [],
  );
  readonly isLoading = this.destinations.isLoading;
  /** A stored request has its destination without the list. */
  readonly needs = () => (this.data() ? [] : [this.destinations]);
  /** True for an entry of the list; without the list, for the stored destination. */
  private readonly hasDestination = computed(() => {
    const { destination } = this.values();
    return this.destinations.value()?.length
      ? this.destinationChoices().some(({ data }) => data === destination)
      : destination === this.data()?.destination;
  });

  /** The stored number of days until the user changes a day; days out of order leave it as it was. */
  protected readonly duration = linkedSignal<number | undefined, number>({
    source: () => (this.fields.days().dirty() ? daysBetween(this.values().days) : undefined),
    computation: (nights, before) =>
      nights !== undefined && nights >= 0 ? nights + 1 : (before?.value ?? this.data()?.duration ?? 1),
  });

  protected readonly refusal = firstRefusal(() => {
    const { kind, days, startTime, endTime, purpose, modes, vehicles } = this.values();
    const isSameTime = minutesOf(startTime) === minutesOf(endTime);
    return {
      kind: !travelKinds[kind - 1] && 'Please choose INS,OUS,ITS.',
      destination: !this.hasDestination() && 'Please choose Destination.',
      startDate: !days.startDate && 'Please choose start date.',
      endDate: !days.endDate && 'Please choose end date.',
      order: daysBetween(days) < 0 && 'Invalid Date',
      startTime: !startTime && 'Please choose start time',
      endTime: !endTime && 'Please choose end time',
      purpose: !purpose.trim() && 'Please enter purpose.',
      modes: modes.length === 0 && 'Please choose travel mode.',
      vehicles: vehicles.length === 0 && 'Please choose vehicle.',
      sameMoment: isSameTime && days.startDate === days.endDate && 'Departure date and return date should not be same.',
      sameTime: isSameTime && 'Departure time and return time should not be same.',
    };
  });
  /** Days out of order are told as soon as they are chosen. */
  protected readonly departureRefusal = computed(() =>
    this.fields.days().dirty() && daysBetween(this.values().days) < 0
      ? 'Invalid Date'
      : this.refusal.of('startDate', 'order'),
  );

  /** The request as it is sent; nothing after a failed check or while a photo has not arrived. */
  async filledIn(left: AbortSignal): Promise<object | undefined> {
    const { appliedDate, kind, destination, days, startTime, endTime, purpose, modes, vehicles, photos } =
      this.values();
    if (!this.refusal.passes()) return undefined;
    if (!(await this.attachments.upload('travelRequest', photos, { callSite: 274, left }))) return undefined;
    const { userId, userName, empSK } = this.user;
    return travelBody(
      {
        syskey: this.data()?.syskey ?? 0,
        refno: this.data()?.refno ?? '',
        status: 'submitted',
        empId: userId,
        empName: userName,
        junemp: empSK,
        inouttype: kind,
        destination,
        transportion: keyList(modes, travelModes),
        vehicleuse: keyList(vehicles, vehicleUses),
        d1: recordDay(days.startDate),
        d2: recordDay(days.endDate),
        d3: recordDay(appliedDate),
        fromtime: startTime,
        totime: endTime,
        duration: this.duration(),
        description: purpose,
        t7: attachmentField(photos),
      },
      this.user,
    );
  }
}

/** What the form starts with: the opened request, or one for this minute. */
function valuesOf(travel: TravelRow | undefined, moment: Moment, now: Moment) {
  const { startDate, endDate, startTime, endTime } = spanOfNow(moment);
  return {
    appliedDate: formDay(appliedDay(travel?.d3, now)),
    kind: travel?.inouttype ?? 0,
    destination: travel?.destination ?? -1,
    days: {
      startDate: travel ? formDay(travel.d1) : startDate,
      endDate: travel ? formDay(travel.d2) : endDate,
    },
    startTime: travel ? formTime(travel.fromtime) : startTime,
    endTime: travel ? formTime(travel.totime) : endTime,
    purpose: travel?.description ?? '',
    modes: keysIn(travel?.transportion ?? '', travelModes),
    vehicles: keysIn(travel?.vehicleuse ?? '', vehicleUses),
    photos: attachmentsOf(travel?.t7 ?? ''),
  };
}
