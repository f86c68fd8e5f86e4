import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { bookingsOf, carsOf } from '@/pages/workplace/reservations/day';
import { type BookingRow, reservationTitle } from '@/pages/workplace/reservations/reservation';
import { Events } from '@/providers/events';
import { serverList } from '@/providers/lists/server-list';
import { personText } from '@/providers/requests/request-kind';
import { resource } from '@/providers/resource';
import { Navigation, type ScreenParams } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { formToday, recordDay, timeFormat } from '@/providers/texts/time-texts';
import { list } from '@/records/reader';
import { type SetupEntry, setupEntry } from '@/records/requests/request';
import { type CarRequest, reservationTypes } from '@/records/workplace/reservation';

/** The room bookings or the transport requests of one day. */
@Component({
  selector: 'page-reservation-list',
  imports: [AddButton, ChoiceList, DateField, IonContent, IonItem, IonLabel, IonList, ListStatus, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <div class="filters">
      <div class="halves">
        <app-date-field label="Date" [(value)]="searchDate" (valueChange)="clear()" />
        <app-choice-list label="Reservation Type" [entries]="kinds" [(value)]="kind" (valueChange)="clear()" />
      </div>
    </div>
    <ion-content>
      <app-list-status [list]="kind() === 0 ? bookings : cars" [none]="textData().none" />
      @if (rows().length > 0) {
        <ion-list>
          @for (row of rows(); track row.data.syskey) {
            <ion-item button detail="false" (click)="goReservationDetail(row.data)">
              <ion-label class="uni">
                <h2>{{ row.owner }}</h2>
                <p>{{ row.times }}</p>
                <p>{{ row.place }}</p>
              </ion-label>
            </ion-item>
          }
        </ion-list>
      }
      <app-add-button label="New reservation" (click)="gotoReservationNew()" />
    </ion-content>
  `,
})
export class ReservationListPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;

  protected readonly textData = texts({ title: reservationTitle, none: noResultFound });
  protected readonly kinds = [
    { name: 'Room', data: 0 },
    { name: 'Transportation', data: 1 },
  ] as const;
  protected readonly kind = signal<0 | 1>(0);
  protected readonly searchDate = signal(formToday());
  /** The day that the list begins with. */
  private suggestedDay = this.searchDate();

  protected readonly bookings = serverList(() =>
    this.kind() === 0 ? { ...bookingsOf(recordDay(this.searchDate())), callSite: 317 } : undefined,
  );
  protected readonly cars = serverList(() =>
    this.kind() === 1 ? { ...carsOf(recordDay(this.searchDate())), callSite: 318 } : undefined,
  );

  /** The rooms of the types that the bookings have. The bookings don't wait for them. */
  private readonly rooms = resource({
    params: () => new Set(this.bookings.rows().map(({ type }) => type)),
    loader: async ({ params: types }) => {
      const asking = { reply: list(setupEntry), callSite: 316 };
      const replies = await Promise.all(
        [...types].map((t1) => this.server.read('serviceReservation/getRooms', { t1 }, asking)),
      );
      return replies.flatMap((rooms) => rooms ?? []);
    },
  });
  /** By the rooms' keys. Those that are known stay while the rooms are read again, which may fail. */
  private readonly roomNames = linkedSignal<SetupEntry[] | undefined, ReadonlyMap<number, string>>({
    source: this.rooms.value,
    computation: (rooms = [], before) =>
      new Map([...(before?.value ?? []), ...rooms.map(({ syskey, t2 }) => [syskey, t2] as const)]),
  });

  protected readonly rows = computed(() => [
    ...this.bookings.rows().map((booking) => {
      const data = { ...booking, room: this.roomNames().get(booking.n2) };
      return {
        data,
        owner: personText(data.userid, data.username),
        times: timesText(data.t1, data.t2),
        place: this.roomText(data),
      };
    }),
    ...this.cars.rows().map((data) => ({
      data,
      owner: personText(data.empid, data.empName),
      times: timesText(data.t8, data.t9),
      place: `${data.t13} ~ ${data.t14}`,
    })),
  ]);

  constructor() {
    onReopening(() => {
      this.followDay();
      this.bookings.catchUp();
      this.cars.catchUp();
    });
    inject(Events).on('reservation', (changed) => {
      const isRoom = changed === 'reservationRoom';
      (isRoom ? this.bookings : this.cars).reload();
      // What was just reserved is to be seen.
      if (this.kind() !== (isRoom ? 0 : 1)) this.clear();
      this.kind.set(isRoom ? 0 : 1);
    });
  }

  /** The list is today's until its user has chosen another day. */
  private followDay() {
    if (this.searchDate() !== this.suggestedDay || this.suggestedDay === formToday()) return;
    this.suggestedDay = formToday();
    this.clear();
    this.searchDate.set(this.suggestedDay);
  }

  /** The rows of another day or kind would mislead while the new ones are on their way. */
  protected clear() {
    this.bookings.clear();
    this.cars.clear();
  }

  protected goReservationDetail(data: BookingRow | CarRequest) {
    return this.open({ passData: { data }, type: this.kind() });
  }

  protected gotoReservationNew() {
    return this.open({ type: 0 });
  }

  /** Opens a form, and turns to the day of what was saved there. */
  private async open(form: ScreenParams<'ReservationNewPage'>) {
    const day = await this.navigation.ask('ReservationNewPage', form);
    if (!day || day === this.searchDate()) return;
    this.clear();
    this.searchDate.set(day);
  }

  private roomText({ type, room = '', seatdatalist }: BookingRow): string {
    // Meant: the other themes show the room's name alone.
    if (this.theme() !== 'default-theme') return room;
    if (type === reservationTypes.seat) return `Room - ${room}, Seat - ${seatdatalist.at(0)?.t1 ?? ''}`;
    return type === reservationTypes.room ? `Room - ${room}` : '';
  }
}

/** Here an hour of the morning keeps its leading zero. A missing time stays empty. */
function timesText(...times: string[]): string {
  return times
    .map((time) => time && (/^0[1-9]:/.test(time) ? '0' : '') + timeFormat(time.padStart(5, '0')))
    .join(' ~ ');
}
