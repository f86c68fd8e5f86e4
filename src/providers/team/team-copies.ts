import { inject, Service } from '@angular/core';
import type { Copy } from '@/platform/storage/key-value-store';
import { log, logFailures } from '@/providers/log';
import { TenantServer } from '@/providers/servers/tenant-server';
import { LocalDatabase } from '@/providers/storage/local-database';
import { type TeamReply, teamReply } from '@/records/attendance/team';
import { record, text } from '@/records/reader';

/** The user's own team, and all employees as an administrator sees them. */
export type TeamCopy = 'myteam_home' | 'myteam_admin';

/** What a copy holds beside the reply: when that came. One that an older version has left tells no time. */
const stamp = record({ asOf: text });

/** The team lists that show without a network: each is one reply of the server. */
@Service()
export class TeamCopies {
  private readonly database = inject(LocalDatabase);
  private readonly server = inject(TenantServer);

  /** A copy that cannot be read is missing. */
  async read(copy: TeamCopy): Promise<Copy<TeamReply> | undefined> {
    try {
      const [row] = await this.database.rows(copy);
      if (!row?.data) return undefined;
      const stored: unknown = JSON.parse(row.data);
      const { asOf } = stamp(stored);
      return { value: teamReply(stored), asOf: asOf ? new Date(asOf) : undefined };
    } catch (failure) {
      log.info(`${copy} is not read`, failure);
      return undefined;
    }
  }

  /** A copy that cannot be written stays as it was. */
  replace(copy: TeamCopy, reply: TeamReply): Promise<void> {
    const data = JSON.stringify({ ...reply, asOf: new Date().toISOString() });
    return logFailures(`${copy} is not stored`, this.database.replaceAll(copy, [{ data }]));
  }

  /** Renews the administrator's copy with the first page of all employees. A reply without members leaves it. */
  async getALLEmpDetailList(): Promise<void> {
    const reply = await this.server.read(
      'serviceAttendance/getALLEmpDetailList1',
      { start: 0, size: 20, sortingSK: 1 },
      { reply: teamReply, callSite: 15, quietOffline: true },
    );
    if (reply?.relationdataset.data.length) await this.replace('myteam_admin', reply);
  }
}
