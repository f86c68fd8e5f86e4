import { Component, computed, DestroyRef, inject, input, type OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { calendarOutline, checkmarkCircle, locationOutline } from 'ionicons/icons';
import { FormFooter } from '@/components/forms/form-footer';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { TitleBar } from '@/components/frame/title-bar';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckInRecords } from '@/providers/attendance/check-in-records';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { OfficeQrEvents, patience } from '@/providers/qr/office-qr-events';
import { Session } from '@/providers/session/session';
import { shownDay } from '@/providers/texts/time-texts';
import {
  type OfficeQrRecord,
  type QrAttendance,
  type QrPayload,
  type QrPerson,
  type QrResponse,
} from '@/records/attendance/qr';
import { EmployeeTime } from './employee-time';

/**
 * One attendance by QR code. An administrator records the one of an employee whose code was scanned; an employee who
 * has scanned an office's code confirms their own, or sees it done; and the phone that shows the code sees each.
 */
@Component({
  selector: 'page-qr-detail',
  templateUrl: './qr-detail.html',
  styleUrl: './qr-detail.css',
  imports: [FormFooter, IonButton, IonContent, IonFooter, IonIcon, IonToolbar, StoredPhoto, TitleBar],
})
export class QrDetailPage implements OnInit {
  private readonly attendance = inject(Attendance);
  private readonly checkIns = inject(CheckInRecords);
  private readonly close = closer();
  private readonly employeeTime = inject(EmployeeTime);
  private readonly events = inject(Events);
  private readonly officeQr = inject(OfficeQrEvents);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly session = inject(Session);

  readonly otherData = input.required<QrAttendance>();
  readonly userData = input.required<QrPerson>();
  /** The scanned code. */
  readonly qrData = input<QrPayload>();
  /** Set on the phone that shows the office's code. */
  readonly page = input<'admin'>();
  /** 1 for a check-in, where the attendance does not say it. */
  readonly status = input<number>();
  /** Whether the employee is asked to confirm. */
  readonly confirmFlag = input(false);

  protected readonly textData = texts({
    title: ['Time & Attendance', 'အလုပ်တက်ရောက်မှု'],
    checkIn: ['Check in', 'ရောက်ရှိ'],
    IN: ['IN', 'ဝင်'],
    OUT: ['OUT', 'ထွက်'],
    TRACKING: ['TRACKING', 'ရောက်ရှိ'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
    ok: ['OK', 'အိုကေ'],
    next: ['Next', 'ရှေ့သို့'],
    recorded: ['recorded', 'မှတ်တမ်းတင်ပြီးပါပြီ'],
    refused: ["Can't read data from server!", 'ဆာဗာမှ အချက်အလက်များ ဖတ်၍ မရပါ။'],
    noAnswer: [
      'No answer yet. Please look at your last record before you scan again.',
      'အဖြေ မရသေးပါ။ ထပ်မံ စကင်မဖတ်မီ နောက်ဆုံးမှတ်တမ်းကို ကြည့်ပါ။',
    ],
  });
  protected readonly icons = { day: calendarOutline, place: locationOutline, recorded: checkmarkCircle };

  protected readonly day = computed(() => shownDay(this.otherData().t4));
  protected readonly isCheckIn = computed(() => (this.status() ?? this.otherData().n7) === 1);
  protected readonly action = computed(() => {
    const text: Partial<Record<string, string>> = this.textData();
    const { flag } = this.otherData();
    return this.isCheckIn() ? text['checkIn'] : (text[flag.toUpperCase()] ?? flag);
  });
  protected readonly isEmployeeCode = computed(() => this.qrData()?.type === 2);
  protected readonly recorded = signal(false);
  /** Set with the first press of OK: nothing is recorded twice. */
  protected readonly sending = signal(false);
  private readonly asked = this.attendance.ask();

  ngOnInit() {
    const { flag, n10 = 1 } = this.otherData();
    if (this.confirmFlag()) {
      this.officeQr.connect();
    }
    if (this.page() === 'admin') {
      this.recorded.set(true);
      const timer = setTimeout(() => this.cancel(), n10 * 2000);
      this.owner.onDestroy(() => clearTimeout(timer));
    } else if (!this.isEmployeeCode() && !this.confirmFlag()) {
      this.recorded.set(!this.isCheckIn());
      if (this.isCheckIn()) void this.saveDatafromhome();
      else this.events.publish('inoutflag', flag);
    }
  }

  protected cancel() {
    return this.close();
  }

  protected async saveScannedQRData() {
    if (this.sending()) return;
    this.sending.set(true);
    if (this.isEmployeeCode()) {
      await this.overlays.during(this.getCheckInOut());
    } else if (this.isCheckIn()) {
      await this.cancel();
      await this.saveDatafromhome();
    } else {
      await this.overlays.during(this.confirmInOut());
    }
    this.sending.set(false);
  }

  private async getCheckInOut(): Promise<void> {
    try {
      if (await this.employeeTime.save(this.otherData(), this.userData())) await this.done();
      else await this.overlays.refusal(this.textData().refused);
    } catch (failure) {
      await this.overlays.networkFailure(failure, 240);
    }
  }

  /** Has the user's own time in or out recorded. They need not wait for a late answer, but they are told of it too. */
  private async confirmInOut(): Promise<void> {
    if (!(await this.attendance.isOpen(this.asked))) return void this.cancel();
    let isLate = false;
    const told = this.officeQr
      .checkIn(this.otherData() as OfficeQrRecord)
      .then((answer) => answer && this.tell(answer, isLate));
    const end = new Promise<true>((after) => setTimeout(after, patience, true));
    if (!(await this.session.stay(Promise.race([told, end])))) return;
    isLate = true;
    await this.cancel();
    await this.overlays.toast(this.textData().noAnswer, 5000);
  }

  private async tell({ flag, t1 }: QrResponse, isLate: boolean): Promise<void> {
    if (flag) {
      // After a late answer the day may have gone on.
      if (isLate) await this.attendance.read();
      else this.events.publish('inoutflag', this.otherData().flag);
      await this.done();
    } else {
      await this.cancel();
      await this.overlays.refusal(t1);
    }
  }

  private async done(): Promise<void> {
    await this.cancel();
    await this.overlays.toast(`${this.userData().userName}: ${this.action()} ${this.textData().recorded}`);
  }

  /** Checks the user in at the office. What was not recorded does not stay on the screen. */
  private async saveDatafromhome(): Promise<void> {
    const record = this.otherData() as OfficeQrRecord;
    const place = { name: record.t6, latitude: record.n4, longitude: record.n5 };
    const saved = await this.overlays.during(this.checkIns.save(place, 239, { n2: 0, t15: '' }));
    if (!saved) return void this.cancel();
    this.recorded.set(true);
    this.officeQr.success(record, 'Tracking');
  }
}
