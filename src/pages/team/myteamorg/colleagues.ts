import { inject, Service, signal } from '@angular/core';
import { QrScanner } from '@/platform/media/scanner';
import { log } from '@/providers/log';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { serviceReply } from '@/records/account/session';
import { foundEmployee, readQr } from '@/records/attendance/qr';
import type { TeamMemberRecord } from '@/records/attendance/team';
import { flag, record } from '@/records/reader';

/** Adds colleagues to the user's own team by their QR codes, and removes them. */
@Service({ autoProvided: false })
export class Colleagues {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly scanner = inject(QrScanner);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly textData = texts({ remove: ['Delete member?', 'ဖျက်ရန် သေချာပါသလား?'] });

  /** Whether the user may add anybody; missing until the server has said so. */
  readonly showScan = resource({
    loader: async () => {
      const asking = { reply: record({ teamflag: flag }), callSite: 378 };
      return (await this.server.read('serviceAttendance/checktodayinoutflag', { fcmtoken: undefined }, asking))
        ?.teamflag;
    },
  });
  readonly isRemoving = signal(false);

  private adding?: Promise<void>;

  /** A second tap while the camera opens scans nothing more. */
  addEmployee(): Promise<void> {
    return (this.adding ??= this.scanned().finally(() => (this.adding = undefined)));
  }

  private async scanned(): Promise<void> {
    // A badge may have a barcode beside the code.
    const scanned = await this.scanner.scan('qr').catch((failure) => log.info('Nothing was scanned', failure));
    const code = scanned && readQr(scanned);
    if (!code) return;
    if (code.domain === undefined) return this.overlays.toast('Please check version!');
    if (!this.session.isAt(code.domain)) return this.overlays.toast('Please check domain..');

    const isHere = this.navigation.asker();
    const data = await this.overlays.during(
      this.server.read(
        'serviceAttendance/getEmpDataByEmpSK',
        { t1: code.syskey },
        { reply: foundEmployee, callSite: 361 },
      ),
    );
    if (!data || !isHere()) return;
    if (data.flag) await this.navigation.push('TeamEmployeePage', { data });
    else await this.overlays.toast("Can't find user!");
  }

  /**
   * True once the server was asked to remove a member: without an answer they may be gone all the same. Those who report to
   * the user stay.
   */
  async gotoDelete({ empSK, t4 }: TeamMemberRecord): Promise<boolean> {
    if (t4 !== 'Team') {
      await this.overlays.toast("Can't delete!");
      return false;
    }
    if (this.isRemoving() || !(await this.overlays.confirm(this.textData().remove))) return false;
    const asking = { reply: serviceReply, callSite: 362, busy: this.isRemoving };
    await this.server.perform('serviceAttendance/deleteEmpUnderRo', { n1: empSK }, asking);
    return true;
  }
}
