import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { apply, form, FormField, readonly, schema } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { imageOutline, locationOutline } from 'ionicons/icons';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { ReasonBox } from '@/components/requests/reason-box';
import { InOutCard } from '@/pages/attendance/in-out-card';
import { noDay, type Side, sidesOf } from '@/pages/attendance/my-day/record-sides';
import { Events } from '@/providers/events';
import { limit } from '@/providers/forms/limit';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { StoredFiles } from '@/providers/storage/stored-files';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { serviceReply } from '@/records/account/session';
import type { AttendanceRecord, InOut } from '@/records/attendance/attendance';
import { incomplete, joinPlace, unregistered } from '@/records/attendance/place-text';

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
    ReasonBox,
    Spoken,
    TitleBar,
  ],
  providers: [Saving],
  templateUrl: './attendance-void-update.html',
  styleUrl: './attendance-void-update.css',
})
export class AttendanceVoidUpdatePage {
  protected readonly close = closer();
  private readonly events = inject(Events);
  private readonly files = inject(StoredFiles);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);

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
    keepWritten(() => this.fields().dirty() && !this.isLoading());
  }

  protected updateCheckInOut() {
    const { In, Out } = this.sides();
    const places = { locationin: joinPlace(In), ...(this.data() === 'Out' && { locationout: joinPlace(Out) }) };
    return this.send('serviceAttendance/updateInOut', places, { callSite: 28, refusal: 'Fail!' });
  }

  protected incompletefunc() {
    const t8 = joinPlace({ name: incomplete, remark: this.sides()[this.data()].remark });
    return this.send('serviceAttendance/incompleteInOut', { t8 }, { callSite: 27 });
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

  private async send(operation: string, fields: object, telling: { callSite: number; refusal?: string }) {
    if (this.isLoading()) return;
    const asking = { ...telling, reply: serviceReply, tellsSaved: true };
    const correction = { syskey: this.detailData().syskey, ...fields };
    if (!(await this.saving.run(() => this.server.ask(operation, correction, asking)))) return;
    this.events.publish('getchecklist');
    await this.close();
  }
}
