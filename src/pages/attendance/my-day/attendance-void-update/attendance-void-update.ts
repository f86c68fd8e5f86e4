import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { apply, form, FormField, readonly, schema } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { imageOutline, locationOutline } from 'ionicons/icons';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { InOutCard } from '@/pages/attendance/in-out-card';
import { recordsOf } from '@/pages/attendance/my-day/own-records';
import { noDay, type Side, sidesOf } from '@/pages/attendance/my-day/record-sides';
import { Attendance } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { limit } from '@/providers/forms/limit';
import { type Change, type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { findRow } from '@/providers/lists/find-row';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { StoredFiles } from '@/providers/storage/stored-files';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { clearReply } from '@/records/account/session';
import type { AttendanceRecord, InOut } from '@/records/attendance/attendance';
import { incomplete, joinPlace, type PlaceText, unregistered } from '@/records/attendance/place-text';

/** How many records are read at once to find the one that is corrected. */
const step = 30;

/** What is sent of a record: the texts of its places, or of its time out alone when it is voided. */
interface Correction {
  syskey: number;
  locationin?: string;
  locationout?: string;
  t8?: string;
}

const sideRules = schema<Side>((side) => {
  readonly(side.name, ({ valueOf }) => valueOf(side.type) !== unregistered);
  limit(side.remark, 300);
});

/** One record of the user's history: its unregistered places get names, its times remarks, or it is voided. */
@Component({
  selector: 'page-attendance-void-update',
  imports: [
    BusySpinner,
    FormField,
    FormFooter,
    InOutCard,
    IonButton,
    IonContent,
    IonIcon,
    IonTextarea,
    Spoken,
    TextBox,
    TitleBar,
  ],
  providers: [Saving],
  templateUrl: './attendance-void-update.html',
  styleUrl: './attendance-void-update.css',
})
export class AttendanceVoidUpdatePage {
  private readonly attendance = inject(Attendance);
  protected readonly close = closer();
  private readonly events = inject(Events);
  private readonly files = inject(StoredFiles);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly touched = { In: touchedFields(), Out: touchedFields() };
  private readonly user = inject(Session).user()!;

  /** The record's last side: "In" while it has no time out. */
  readonly data = input.required<InOut>();
  readonly detailData = input.required<AttendanceRecord>();

  protected readonly icons = { imageOutline, locationOutline };
  protected readonly textData = texts({
    timeIn: ['Time In', 'ဝင်'],
    timeOut: ['Time Out', 'ထွက်'],
    In: ['In', 'ဝင်'],
    Out: ['Out', 'ထွက်'],
    void: ['Void', 'ပယ်ဖျက်မည်'],
    remark: ['Remark', 'မှတ်ချက်'],
    hasOut: ['Not voided: it has a time out by now.', 'ပယ်ဖျက်၍ မရပါ။ ထွက်ချိန် မှတ်ပြီးဖြစ်ပါသည်။'],
    noPhoto: ['The photo was not found.', 'ဓာတ်ပုံ ရှာမတွေ့ပါ။'],
  });
  protected readonly photoLinks = { In: 'Vantor_TimeIn_Photo', Out: 'Vantor_TimeOut_Photo' };

  private readonly opensPhoto = signal(false);
  protected readonly isLoading = computed(() => this.saving.isBusy() || this.opensPhoto());
  protected readonly sides = linkedSignal(() => sidesOf(this.detailData()));
  protected readonly fields = form(this.sides, (record) => {
    apply(record.In, sideRules);
    apply(record.Out, sideRules);
  });
  protected readonly cards = computed(() =>
    (['In', 'Out'] as const).filter((side) => (side === 'In' ? this.sides().In.day !== noDay : this.data() === 'Out')),
  );

  constructor() {
    keepWritten(() => this.fields().dirty());
  }

  protected updateCheckInOut() {
    const fill = (now: AttendanceRecord) => {
      const { In, Out } = this.writtenOn(now);
      return { locationin: joinPlace(In), ...(now.outsyskey && { locationout: joinPlace(Out) }) };
    };
    return this.save('serviceAttendance/updateInOut', fill, { callSite: 28, refusal: 'Fail!' });
  }

  protected incompletefunc() {
    const fill = (now: AttendanceRecord) => ({
      t8: joinPlace({ name: incomplete, remark: this.writtenOn(now)[this.data()].remark }),
    });
    // A void would take away the hours that a time out has just brought.
    const isDecided = (now: AttendanceRecord, earlier?: object) =>
      !earlier && !this.detailData().outsyskey && !!now.outsyskey;
    return this.save('serviceAttendance/incompleteInOut', fill, {
      callSite: 27,
      isDecided,
      decided: this.textData().hasOut,
    });
  }

  protected showMap({ lat, lng }: Side) {
    return this.navigation.push('ShowmapPage', { data: { lat, lng } });
  }

  protected async showPhoto({ photo }: Side) {
    if (this.isLoading()) return;
    this.opensPhoto.set(true);
    const data = await this.files.address('timein', photo).finally(() => this.opensPhoto.set(false));
    if (!this.isInFront()) return;
    if (data) await this.navigation.push('ImageViewmorePage', { data });
    else await this.overlays.toast(this.textData().noPhoto);
  }

  /** What the user has written, on the record as it is now. A place that an officer has given meanwhile keeps its name. */
  private writtenOn(now: AttendanceRecord): Record<InOut, PlaceText> {
    const placeOf = (which: InOut) => {
      const valuesOf = (record: AttendanceRecord) => sidesOf(record)[which];
      const place = valuesOf(now);
      const { name, remark } = this.touched[which](this.sides()[which], valuesOf, { stored: this.detailData(), now });
      return { name: place.type === unregistered ? name : place.name, remark };
    };
    return { In: placeOf('In'), Out: placeOf('Out') };
  }

  private async save(
    operation: string,
    fill: (now: AttendanceRecord) => Omit<Correction, 'syskey'>,
    { refusal, ...telling }: Change<AttendanceRecord, Correction> & { refusal?: string },
  ) {
    if (this.isLoading()) return;
    const stored = this.detailData();
    const kept: Kept<AttendanceRecord, Correction> = {
      rows: async () => [await this.read(stored.syskey)].flatMap((record) => record ?? []),
      isSame,
      send: async (correction) => {
        const { state, msgDesc } = await this.server.change(operation, correction, { reply: clearReply });
        return { state, msgDesc: state || !refusal ? msgDesc : refusal };
      },
    };
    const correct = (now = stored) => ({ syskey: now.syskey, ...fill(now) });
    const tell = (isSaved: boolean) => {
      this.events.publish('getchecklist');
      // The week in the tab beside it names the places too.
      if (isSaved) this.events.publish('getdailyloglist');
      // Whoever voids their last time in has a time in before them again.
      if (isSaved) void this.attendance.read();
    };
    await this.saving.run(async () => {
      if (await this.saving.saveRow(kept, correct, { ...telling, stored, tell })) await this.close();
    });
  }

  private read(syskey: number): Promise<AttendanceRecord | undefined> {
    const read = async (page: number) => {
      const { operation, fields, reply } = recordsOf(this.user.empSK, page * step + 1, (page + 1) * step);
      const { dataList: rows } = await this.server.post(operation, fields, { reply: refusable(reply) });
      return { rows, more: rows.length > 0 };
    };
    return findRow(read, (record) => record.syskey === syskey);
  }
}

/** Whether a record has the places that were sent. A blank at an end is not kept everywhere. */
function isSame(record: AttendanceRecord, { locationin, locationout, t8 }: Correction): boolean {
  const { In, Out } = sidesOf(record);
  const isHeld = (place: PlaceText, sent = joinPlace(place)) => joinPlace(place).trim() === sent.trim();
  return isHeld(In, locationin) && isHeld(Out, locationout ?? t8);
}
