import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { DeleteButton } from '@/components/forms/delete-button';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { comingWeek, ReservationDays } from '@/pages/workplace/reservations/day';
import {
  type BookingRow,
  isTransport,
  newReservation,
  ofBooking,
  ofCarRequest,
  type Reservation,
  reservationTitle,
} from '@/pages/workplace/reservations/reservation';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import { limit } from '@/providers/forms/limit';
import { Proposal } from '@/providers/forms/proposal';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { recordDay, shownDay } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import { type CarRequest, reservationTypes } from '@/records/workplace/reservation';
import { placeChoices } from './place-choices';
import {
  asDraft,
  type Check,
  checks,
  deleteRequest,
  endsBeforeStart,
  isAutomatic,
  isSame,
  madeTo,
  type ReservationDraft,
  rights,
  saveRequest,
  statusAfter,
} from './rules';

/** Books a room or requests transport; shows, changes or deletes such a reservation. */
@Component({
  selector: 'page-reservation-new',
  imports: [
    BusySpinner,
    ChoiceList,
    DateField,
    DeleteButton,
    ErrorLine,
    FormField,
    FormFooter,
    IonCheckbox,
    IonContent,
    IonInput,
    TextBox,
    TitleBar,
  ],
  providers: [Proposal, Saving],
  templateUrl: './reservation-new.html',
  styles: 'ion-checkbox { justify-self: start; }',
})
export class ReservationNewPage {
  /** Hands back the day of what was saved. */
  readonly close = closer<string>();
  private readonly days = inject(ReservationDays);
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly proposal = inject(Proposal);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;
  private readonly touched = touchedFields();
  private readonly user = inject(Session).user()!;

  /** The row of the list; none for a new reservation. */
  readonly passData = input<{ data: BookingRow | CarRequest }>();
  /** What that row is: 0 a room booking, 1 a transport request. */
  readonly type = input<0 | 1>(0);

  protected readonly textData = texts({
    full: ['All seats are taken at that time!', 'ထိုအချိန်တွင် ထိုင်ခုံအားလုံး ပြည့်နေပါသည်။'],
    noSeats: ['The seats are not loaded yet. Please try again.', 'ထိုင်ခုံစာရင်း မရရှိသေးပါ။ ထပ်မံကြိုးစားပါ။'],
    title: reservationTitle,
    remove: ['Delete request?', 'ဖျက်ရန် သေချာပါသလား?'],
    saved: ['Saved.', 'သိမ်းပြီးပါပြီ။'],
  });

  protected readonly stored = computed(() => {
    const row = this.passData()?.data;
    if (!row) return newReservation(this.user, this.proposal.moment());
    return this.type() === 1 ? ofCarRequest(row as CarRequest) : ofBooking(row as BookingRow);
  });
  protected readonly rights = computed(() => rights(this.stored(), this.user, this.theme()));

  private readonly entered = this.proposal.values(this.passData, () => {
    const { syskey, entered } = this.stored();
    const types = this.places.types();
    // Meeting rooms and cars may be all that there is to book.
    const isOffered = syskey || types.length === 0 || types.some(({ data }) => data === entered.type);
    return isOffered ? entered : { ...entered, type: types[0].data };
  });
  protected readonly fields = form(this.entered, ({ startTime, endTime, from, to, description }) => {
    for (const field of [startTime, endTime, from, to, description]) disabled(field, () => this.rights().isLocked);
    limit(description, 500);
  });
  protected readonly places = placeChoices(this.stored, this.entered);

  protected readonly isTransport = computed(() => isTransport(this.entered()));
  protected readonly isTimeInvalid = computed(() => endsBeforeStart(this.entered()));
  protected readonly choosesDay = computed(() => this.isTransport() || this.entered().isAdvanced);
  /** A day that was chosen counts no more once the server chooses the place. */
  protected readonly day = computed(() => (this.choosesDay() ? this.entered().day : this.stored().entered.day));
  protected readonly showsRoom = computed(() => !this.isTransport() && !isAutomatic(this.draft()));
  protected readonly showsSeat = computed(() => this.showsRoom() && this.entered().type !== reservationTypes.room);

  private readonly refused = signal<Check | undefined>(undefined);
  private readonly draft = computed((): ReservationDraft => ({
    ...this.entered(),
    saver: this.rights().saver ?? 'owner',
    room: this.places.room(),
    seat: this.places.seat(),
  }));

  /** The reservations of each day on which an automatic one may come to stand, as they were while the form was filled in. */
  private earlier: ReadonlyMap<string, Promise<Reservation[] | undefined>> = new Map();
  private hasLeft = false;

  constructor() {
    keepWritten(() => this.fields().dirty());
    effect(() => {
      if (!isAutomatic(this.draft()) || this.earlier.size > 0) return;
      this.earlier = new Map(comingWeek().map((day) => [day, this.days.bookings(day).catch(() => undefined)]));
    });
  }

  /** The message under a field, until its cause is mended. */
  protected refusal(field: Check['under']): string | undefined {
    const check = this.refused();
    return check && check.under === field && check.fails(this.draft(), this.stored()) ? check.message : undefined;
  }

  protected async submit() {
    const draft = this.draft();
    const failed = checks.find((check) => check.fails(draft, this.stored()));
    this.refused.set(failed);
    if (failed?.under) return this.saving.showRefusal();
    if (failed) return this.overlays.toast(failed.message);
    if (this.showsRoom() && this.places.lacksSeats()) {
      this.places.sources.seats.reload();
      return this.overlays.toast(this.textData().noSeats);
    }
    if (this.showsSeat() && this.places.isFull()) return this.overlays.toast(this.textData().full);
    if (await this.saving.run(() => this.save(draft))) await this.close(this.day());
  }

  protected async confirmDelete() {
    if (!(await this.overlays.confirm(this.textData().remove))) return;
    const stored = this.stored();
    const { operation, fields, callSite } = deleteRequest(stored);
    const isGone = async () =>
      !(await this.read(asDraft(stored, 'owner'))).some(({ syskey }) => syskey === stored.syskey);
    const deletion = { isGone, callSite };
    const reply = await this.saving.run(() =>
      this.deletions.delete(`serviceReservation/${operation}`, fields, deletion),
    );
    // It may be gone also without an answer.
    this.tellList();
    if (reply?.state) await this.close();
    else if (reply) await this.overlays.refusal(reply.msgDesc);
  }

  private tellList() {
    this.events.publish('reservation', this.isTransport() ? 'reservationCar' : 'reservationRoom');
  }

  private save(draft: ReservationDraft) {
    const stored = this.stored();
    const requestOf = (sent: ReservationDraft) => saveRequest(stored, sent, this.user.empSK);
    const kept: Kept<Reservation, ReservationDraft> = {
      rows: (sent = asDraft(stored, draft.saver)) => this.read(sent),
      isSame: (row, sent) => row.owner.userId === stored.owner.userId && isSame(row, sent),
      send: (sent) => {
        this.hasLeft = true;
        const { operation, fields } = requestOf(sent);
        return this.server.change(`serviceReservation/${operation}`, fields, { reply: clearReply });
      },
    };
    // The list may show another day, and the server may have chosen one.
    const day = this.choosesDay() ? ` (${shownDay(recordDay(draft.day))})` : '';
    return this.saving.saveRow(kept, (now) => madeTo(now, draft, stored, this.touched), {
      stored: stored.syskey ? stored : undefined,
      isDecided: ({ status }, earlier) => status !== (earlier ? statusAfter(stored, earlier) : stored.status),
      callSite: requestOf(draft).callSite,
      done: this.textData().saved + day,
      // What is refused may be gone, or taken by somebody else.
      tell: () => this.tellList(),
    });
  }

  /** The reservations among which one stands that was sent: its server may have chosen the day. */
  private async read(sent: ReservationDraft): Promise<Reservation[]> {
    if (isTransport(sent)) return this.days.cars(recordDay(sent.day));
    const days = isAutomatic(sent) ? comingWeek() : [recordDay(sent.day)];
    return (await Promise.all(days.map((day) => this.bookings(day, sent)))).flat();
  }

  /** Before anything has left, only a day with an equal reservation is read once more: a week takes long on a poor network. */
  private async bookings(day: string, sent: ReservationDraft): Promise<Reservation[]> {
    const earlier = this.hasLeft ? undefined : await this.earlier.get(day);
    const isTelling = earlier && !earlier.some((reservation) => isSame(reservation, sent));
    return isTelling ? earlier : this.days.bookings(day);
  }
}
