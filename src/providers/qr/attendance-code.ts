import { inject, Service } from '@angular/core';
import { type Asked, Attendance, kindOf } from '@/providers/attendance/attendance';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { OfficeQrEvents } from '@/providers/qr/office-qr-events';
import { Session, throwIfEnded } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { shownDay } from '@/providers/texts/time-texts';
import { dayStatus, type InOut, type LastRecord, serverTimeReply } from '@/records/attendance/attendance';
import { foundEmployee, type OfficeQrRecord, officeQrRecord, type QrPayload } from '@/records/attendance/qr';

/** What the codes of employees and of offices lead to: one attendance, to be confirmed or done. */
@Service()
export class AttendanceCode {
  private readonly attendance = inject(Attendance);
  private readonly events = inject(Events);
  private readonly home = inject(HomeData);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly officeQr = inject(OfficeQrEvents);
  private readonly overlays = inject(Overlays);
  private readonly position = inject(CurrentPosition);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly timeInOut = inject(TimeInOut);

  private readonly textData = texts({
    unknownPlace: ['Unknown Location', 'မှတ်ပုံမတင်ထားသော နေရာ ဖြစ်သည်။'],
    noServerTime: ["Can't read server time!", 'ဆာဗာအချိန် ဖတ်၍ မရပါ။'],
    notHere: ["Can't time in/out with this location!", 'ဤနေရာဖြင့် အလုပ်ဝင်/ဆင်းချိန် မှတ်၍ မရပါ။'],
    noEmployee: ['User does not find!', 'အသုံးပြုသူကို ရှာမတွေ့ပါ။'],
    noRecord: ["Can't read data from server!", 'ဆာဗာမှ အချက်အလက်များ ဖတ်၍ မရပါ။'],
    failed: ['Time In/Out failed!', 'အလုပ်ဝင်/ဆင်းချိန် မှတ်၍ မရပါ။'],
    unknownMode: ['Unknown confirmation flag!', 'အတည်ပြုမှု အမျိုးအစား မသိရှိပါ။'],
    missed: ['There is no time out after the time in of', 'ထွက်ချိန် မမှတ်ရသေးသော ဝင်ချိန်'],
    In: ['Time In', 'ဝင်'],
    Out: ['Time Out', 'ထွက်'],
  });

  /** An administrator takes the time in or out of the employee whose code was scanned, at the place where both are. */
  async getEmpIdCheckIn(code: QrPayload): Promise<void> {
    const isHere = this.navigation.asker();
    const found = await this.overlays.during(this.findEmployee(code));
    if (!found || !isHere()) return;
    const { employee, fix, place, last } = found;
    const flag = last ? await this.afterTimeIn(employee.t2, last) : 'In';
    if (!flag) return this.attendance.tellNotRecorded('Out');
    if (!isHere()) return;
    await this.navigation.push('QrDetailPage', {
      otherData: {
        t4: employee.t5,
        t5: employee.t6,
        flag,
        t6: place.t1,
        n4: fix.latitude,
        n5: fix.longitude,
        n6: place.syskey,
        scanderSys: this.session.user()?.empSK,
      },
      userData: {
        userId: employee.empID,
        userName: employee.t2,
        attID: employee.t3,
        empSK: employee.empsyskey,
        t2: employee.t19,
        position: employee.position,
      },
      qrData: code,
    });
  }

  /** The employee of a code, where they are, and their time in if that came last. Nothing when the user was told why not. */
  private async findEmployee(code: QrPayload) {
    const fix = await this.position.require();
    if (!fix) return undefined;
    const [place] = await this.locations.at(fix, { n5: 0, strict: true });
    if (!place) return void this.overlays.toast(this.textData().unknownPlace);
    if (!(await this.mayTimeInOut(place.n1))) return undefined;
    const asked = { t1: code.syskey };
    const employee = await this.server.read('serviceAttendance/getEmpDataByEmpSK', asked, {
      reply: foundEmployee,
      callSite: 409,
    });
    if (!employee) return undefined;
    if (!employee.flag) return void this.overlays.toast(this.textData().noEmployee);
    if (employee.t4 !== 'In') return { employee, fix, place, last: undefined };
    const whose = { empSK: employee.empsyskey };
    const asking = { reply: dayStatus, callSite: 409 };
    const last = await this.server.read('serviceAttendance/readLasttRecord', whose, asking);
    return last && { employee, fix, place, last };
  }

  /** What follows an employee's time in. After one of an earlier day the administrator says it, or turns back. */
  private async afterTimeIn(title: string, { today, day }: LastRecord): Promise<InOut | undefined> {
    if (!day || day >= today) return 'Out';
    const { missed, ...text } = this.textData();
    const message = `${missed} ${shownDay(day)}`;
    const answer = await this.overlays.alert({ title, message }, [text.Out, text.In]);
    if (!answer) await this.attendance.tellNotRecorded('Out');
    return (['Out', 'In'] as const).find((kind) => text[kind] === answer);
  }

  /**
   * An employee takes their own time in, time out or check-in at the office whose code they have scanned. The server may
   * record it with the scan: so whatever is on its way has its answer first.
   */
  async getOtherDataFromQr(code: QrPayload, asked: Asked): Promise<void> {
    const isHere = this.navigation.asker();
    const record = await this.overlays.during(this.attendance.inTurn(() => this.readOffice(code, asked)));
    if (!record) return;
    await this.attendance.inTurn(async () => {
      const isDone = record.n7 === 0 && record.n9 === 1;
      if (!isHere()) return isDone ? this.tellDone(record) : undefined;
      const isAsked = record.n7 === 0 && !isDone;
      const kind = isAsked ? await this.timeInOut.dueAt(record) : this.attendance.ask().kind;
      if (!kind) return;
      // Only what a server has recorded goes by its own word.
      const otherData = { ...record, flag: (isDone && record.flag) || kind.toUpperCase() };
      if (isDone) this.officeQr.success(record, otherData.flag);
      await this.navigation.push('QrDetailPage', {
        otherData,
        userData: this.session.user()!,
        qrData: code,
        confirmFlag: record.n9 === 0,
      });
    });
  }

  /** The server has recorded a time with the scan, though the user has turned away from the wait for it. */
  private async tellDone(record: OfficeQrRecord): Promise<void> {
    const { kind } = this.attendance.ask();
    const flag = record.flag || kind.toUpperCase();
    this.officeQr.success(record, flag);
    this.events.publish('inoutflag', flag);
    await this.attendance.tellRecorded(kindOf(flag));
  }

  /** What stands behind an office's code, unless nothing is to be recorded by it: the user has been told why. */
  private async readOffice(code: QrPayload, asked: Asked): Promise<OfficeQrRecord | undefined> {
    await this.attendance.sendWaiting();
    if (!(await this.attendance.isOpen(asked))) return undefined;
    if (!(await this.mayTimeInOut(await this.locations.typeOf(code.locname ?? '')))) return undefined;
    const { attID, empSK } = this.session.user()!;
    const record = await this.server.read(
      'serviceLogin/readGeneratedQR1',
      { syskey: code.syskey, t1: attID, n3: empSK, n8: 3 },
      { reply: officeQrRecord, changes: true, callSite: 407 },
    );
    const problem = record && this.problemOf(record);
    if (record && !problem) return record;
    // The time may be recorded all the same, by a scan whose answer was lost: the home screen is to know.
    void this.home.getAllHomeData();
    if (problem) await this.overlays.toast(this.textData()[problem]);
    return undefined;
  }

  private problemOf({ syskey, n2, n7, n9 }: OfficeQrRecord): 'failed' | 'noRecord' | 'unknownMode' | undefined {
    if (syskey <= 0) return 'noRecord';
    if (n7 === 'unknown' || n9 === 'unknown') return 'unknownMode';
    return n7 === 0 && n9 === 1 && n2 !== 1 ? 'failed' : undefined;
  }

  /** Whether times may be taken now at a place of this type; the user is told when not. */
  private async mayTimeInOut(n1: number): Promise<boolean> {
    try {
      const { state } = await this.server.post(
        'serviceAttendance/getServerTimeIn',
        { n1 },
        { reply: serverTimeReply, mayResend: true },
      );
      if (!state) await this.overlays.toast(this.textData().notHere);
      return state;
    } catch (failure) {
      throwIfEnded(failure);
      await this.overlays.toast(this.textData().noServerTime);
      return false;
    }
  }
}
