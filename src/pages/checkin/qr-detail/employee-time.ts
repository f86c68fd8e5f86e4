import { inject, Service } from '@angular/core';
import { Global } from '@/providers/global';
import { Once } from '@/providers/forms/once';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import { dayStatus } from '@/records/attendance/attendance';
import { type QrAttendance, type QrPerson } from '@/records/attendance/qr';
import { number } from '@/records/reader';

/** The times in and out of employees whose codes an administrator scans. The administrator's own day stays as it is. */
@Service()
export class EmployeeTime {
  private readonly global = inject(Global);
  private readonly server = inject(TenantServer);

  /** Records one, and answers whether it is there. Fails when that is not known. */
  async save({ t4, t6, flag, n4, n5, n6, scanderSys }: QrAttendance, employee: QrPerson): Promise<boolean> {
    const { empSK, attID, userId, userName } = employee;
    const record = {
      t1: empSK,
      t2: attID,
      t3: t4,
      t4: '',
      t5: flag,
      t6: '',
      t8: t6,
      t9: '',
      t10: '',
      t11: 0,
      t12: userId,
      t13: userName,
      t14: '',
      t15: scanderSys,
      n1: 0,
      n3: number(this.global.scannedAttendanceKey),
      n7: n4,
      n8: n5,
      locationSK: n6,
    };
    const look = async () => {
      const last = await this.server.post('serviceAttendance/readLasttRecord', { empSK }, { reply: dayStatus });
      // An earlier day may have ended without a time out, and there may be no record yet.
      return last.kind === flag && last.day >= t4;
    };
    const send = () => this.server.change('serviceLogin/saveScannedQRData1', record, { reply: serviceReply });
    // An earlier press may have recorded it, and so may the employee.
    if (await look()) return true;
    const answer = await new Once().deliver(record, { look, send });
    return 'found' in answer || answer.state;
  }
}
