import { inject, Service } from '@angular/core';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckIn } from '@/providers/attendance/check-in';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { shiftEnd } from '@/records/attendance/attendance';
import { flag, record } from '@/records/reader';

const shift = record({ shifttimeoutflag: flag, end: shiftEnd });

/** Times in and out and check-ins as My Day begins them: it asks for itself how the day stands. */
@Service()
export class MyDayAttendance {
  private readonly attendance = inject(Attendance);
  private readonly checkIn = inject(CheckIn);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly signOut = inject(SignOut);
  private readonly timeInOut = inject(TimeInOut);

  readonly next = this.attendance.next.asReadonly();
  readonly busy = this.attendance.busy.asReadonly();

  async load(): Promise<void> {
    if (!this.next()) await this.attendance.restore();
    await Promise.all([this.attendance.read(), this.getEndOfDayFlag()]);
  }

  /** Asks quietly how the day stands by now: times are recorded with other phones, too. */
  catchUp(): Promise<boolean> {
    return this.attendance.read();
  }

  /** True when a time was recorded. */
  goTimeInOut(notMadeUp: () => unknown): Promise<boolean> {
    const mayBegin = async () => (await this.attendance.read(414)) && this.signOut.checktologout();
    return this.timeInOut.gocheckinout({
      pressed: true,
      officeHoursAt: 'serviceLogin',
      mayBegin,
      notMadeUp,
      callSite: 414,
    });
  }

  startdaily(): Promise<void> {
    return this.checkIn.startdaily({ saveSite: 411, messageSite: 412 });
  }

  private async getEndOfDayFlag(): Promise<void> {
    const fields = { n1: this.session.user()?.empSK };
    const asking = { reply: shift, callSite: 1000, quietOffline: true };
    const reply = await this.server.read('serviceAttendance/gettimeout', fields, asking);
    if (reply) this.attendance.shiftEnd.set(reply.shifttimeoutflag ? reply.end : undefined);
  }
}
