import { inject, Service } from '@angular/core';
import { LocalDatabase, type Row } from '@/providers/storage/local-database';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/session';

/** The columns of an unsent daily log that the tenant server takes. */
const sent = [
  ...['recordStatus', 't1', 't2', 't3', 't4', 't6', 't7', 't8', 't13', 't14', 't15', 't16', 't17', 't18'],
  ...['n1', 'n2', 'n3', 'n5', 'n8', 'n9', 'n10', 'n11', 'n12', 'n13', 'n15', 'n16', 'syskey', 'domain'],
] as (keyof Row<'dailyLog'>)[];

/** Sends the daily logs that the signed-in user saved on this phone while the server was out of reach. */
@Service()
export class DailyLogUpload {
  private readonly database = inject(LocalDatabase);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  async run(): Promise<void> {
    const user = this.session.user();
    if (!user) return;
    try {
      const unsent = await this.database.rows('dailyLog', { state: 0, userSyskey: user.usersyskey });
      const rows = unsent.filter(({ domain }) => this.session.isAt(domain));
      if (rows.length === 0) return;
      const datalist = rows.map((row) => Object.fromEntries(sent.map((column) => [column, row[column]])));
      const batch = { n1: user.empSK, datalist };
      const { state } = await this.server.post('serviceAttendance/saveDailyLogwithBatch', batch, {
        reply: serviceReply,
      });
      if (state) await Promise.all(rows.map(({ id }) => this.database.remove('dailyLog', { id })));
    } catch (failure) {
      log.info('The unsent daily logs stay for the next start', failure);
    }
  }
}
