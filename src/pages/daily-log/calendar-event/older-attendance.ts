import { inject, Service } from '@angular/core';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckIn } from '@/providers/attendance/check-in';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { TenantServer } from '@/providers/servers/tenant-server';
import { SignOut } from '@/providers/session/sign-out';
import { ofLastRecord } from '@/records/attendance/attendance';
import { record, text } from '@/records/reader';

/** Only the record's kind is sure to be in this reply. */
const lastKind = ofLastRecord(record({ t5: text }), ({ t5 }) => !!t5);

/** Times in and out and check-ins as the older form of My Day begins them: with no missed time out and one place. */
@Service()
export class OlderAttendance {
  private readonly attendance = inject(Attendance);
  private readonly checkIn = inject(CheckIn);
  private readonly server = inject(TenantServer);
  private readonly signOut = inject(SignOut);
  private readonly timeInOut = inject(TimeInOut);

  async readLasttRecordFlag(): Promise<void> {
    const reply = await this.server.read('serviceAttendance/readLasttRecordFlag', {}, { reply: lastKind });
    if (reply) this.attendance.expect(reply.t5 === 'In' ? 'out' : 'in');
  }

  /** True when a time was recorded. */
  getCheckInOut(): Promise<boolean> {
    const mayBegin = () => this.signOut.checktologout();
    return this.timeInOut.gocheckinout({ mayBegin, onlyToday: true, callSite: 414 });
  }

  startdaily(): Promise<void> {
    return this.checkIn.startdaily({ saveSite: 411, messageSite: 412, onePlace: true });
  }
}
