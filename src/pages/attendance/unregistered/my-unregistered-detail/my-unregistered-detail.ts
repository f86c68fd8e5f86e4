import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { InOutCard } from '@/pages/attendance/in-out-card';
import { registeredPlaces } from '@/pages/attendance/registered-places';
import { unregisteredOf } from '@/pages/attendance/unregistered/unregistered-times';
import { Events } from '@/providers/events';
import { keepWritten, type Kept, Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { dayAs } from '@/providers/texts/day-as';
import { texts } from '@/providers/texts/language';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { clockTime, timeFormat } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import type { UnregisteredCheckin } from '@/records/attendance/attendance';
import type { CheckinLocation } from '@/records/attendance/locations';
import { joinPlace, type PlaceText, splitPlace } from '@/records/attendance/place-text';
import { asItCame } from '@/records/reader';

/** More unregistered times than anybody has. */
const many = 1000;

/** One unregistered time in or out. An administrator or a reporting officer gives it a place, and mends its time. */
@Component({
  selector: 'page-my-unregistered-detail',
  imports: [BusySpinner, ChoiceList, DateField, FormFooter, InOutCard, IonContent, TitleBar],
  providers: [Saving],
  templateUrl: './my-unregistered-detail.html',
  styles: `
    p {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class MyUnregisteredDetailPage {
  protected readonly close = closer();
  private readonly encodings = inject(ChangefontProvider);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  readonly data = input.required<UnregisteredCheckin>();
  /** The mode of the team screen that led here: "admin" for the administrator's. */
  readonly team = input<string>();

  protected readonly textData = texts({ title: ['Check In/Out', 'ဝင်/ထွက်'], ok: ['OK', 'လုပ်မည်'] });

  protected readonly canChangeStatus = computed(() => {
    const { ro, disapprove, empSK } = this.user;
    return this.team() === 'admin' || (ro && (!disapprove || this.data().n5 !== empSK));
  });
  protected readonly side = computed(() => (this.data().n3 === 1 ? 'In' : 'Out'));
  protected readonly day = computed(() => dayAs(this.data().t1, 'dd MMMM yyyy'));
  protected readonly recorded = computed(() => placeOf(this.data()));
  protected readonly description = computed(() => this.encodings.readable(this.recorded().remark));

  protected readonly places = registeredPlaces(() => this.user.empSK, 179);
  protected readonly place = signal<number | null>(null);
  protected readonly time = linkedSignal(() => timeOf(this.data()));

  protected readonly isLoading = computed(() => this.places.isLoading() || this.saving.isBusy());

  constructor() {
    keepWritten(() => this.place() !== null);
  }

  protected async save() {
    if (this.isLoading()) return;
    const place = this.places.rows().find(({ syskey }) => syskey === this.place());
    if (!place?.t1) return this.overlays.toast('Please Choose Location.');
    const telling = { callSite: 180, stored: this.data(), tell: this.tellLists } as const;
    await this.saving.run(async () => {
      if (await this.saving.saveRow(this.kept, (now) => this.assigned(place, now), telling)) await this.close();
    });
  }

  private readonly tellLists = () => {
    this.events.publish('getunreglist');
    this.events.publish('getdailyloglist');
  };

  private readonly kept: Kept<UnregisteredCheckin, object> = {
    rows: async () => {
      const { operation, fields, reply } = unregisteredOf(this.data().n5, 1, many);
      const asking = { reply: refusable(reply) };
      return (await this.server.post(operation, fields, asking)).dataList;
    },
    // Whatever has been given a place is no longer unregistered.
    leaves: true,
    isSame: () => false,
    send: (time) => this.server.change('serviceAttendance/updateInOutRecordByAdmin', time, { reply: clearReply }),
  };

  /** The time at its new place, as it is sent. It keeps the remark that it has now, and its hour unless that was mended. */
  private assigned(place: CheckinLocation, now = this.data()): object {
    const { syskey, t1, n1, n3, insyskey } = asItCame(now) as UnregisteredCheckin;
    const time = this.time() === timeOf(this.data()) ? timeOf(now) : this.time();
    const text = joinPlace({ ...placeOf(now), name: place.t1 });
    const placeTexts: Partial<Record<number, object>> = {
      1: { locationin: text, locationout: '' },
      2: { locationin: '', locationout: text },
    };
    return {
      syskey,
      t1,
      n1,
      n3,
      insyskey,
      userid: this.user.userId,
      username: this.user.userName,
      n5: this.user.empSK,
      ...placeTexts[now.n3],
      t2: clockTime(time) ? timeFormat(time) : time,
      n2: place.syskey,
    };
  }
}

function placeOf({ n3, locationin, locationout }: UnregisteredCheckin): PlaceText {
  return splitPlace(n3 === 1 ? locationin : locationout);
}

function timeOf({ t2 }: UnregisteredCheckin): string {
  return clockTime(t2) || t2;
}
