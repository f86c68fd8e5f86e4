import { inject, Service, signal } from '@angular/core';
import { Global } from '@/providers/global';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import type { MyDayRow } from '@/records/attendance/daily-log';
import type { TeamReply } from '@/records/attendance/team';
import { record } from '@/records/reader';

/** The member's record, with their employee key under both of its names. */
export type Member = TeamReply & { empSK: number };

/** Where a member's details lead. */
@Service({ autoProvided: false })
export class MemberLinks {
  private readonly appID = inject(Global).appID;
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** True while the points of a map are on their way. */
  readonly isAsking = signal(false);

  gomap(member: Member): Promise<void> {
    return this.openMap('ShowmapdetailPage', member, 'getLatestRecordList', {}, 185);
  }

  /** The route of a day, "yyyyMMdd". */
  gomapnew(member: Member, day: string): Promise<void> {
    return this.openMap('ShowmapRoutePage', member, 'getRouteTrackList', { t1: day }, 184);
  }

  /** Only its owner can change an entry. */
  gotodailyreport(data: MyDayRow): Promise<void> {
    const checkorg = data.userId === this.session.user()?.userId ? '' : 'org';
    return this.navigation.push('RequestdailylognewPage', { data, checkorg });
  }

  /** Only who is known to the chat server can be written to. */
  mayChat({ empSK, n2 }: Member): boolean {
    return !!n2 || this.isUser(empSK);
  }

  gotochat({ empSK, n2, t2, t5, t8 }: Member): Promise<void> {
    if (this.isUser(empSK)) return this.navigation.push('SupertabsPage');
    const contact = { syskey: n2, t1: t5, t2, t3: this.session.tenant().urlname, t9: this.appID, t18: t8, t20: 1 };
    return this.navigation.push('ChatPage', { data: contact });
  }

  private isUser(empSK: number): boolean {
    return empSK === this.session.user()?.empSK;
  }

  private async openMap(
    screen: 'ShowmapdetailPage' | 'ShowmapRoutePage',
    { syskey, empSK }: Member,
    operation: string,
    fields: object,
    callSite: number,
  ): Promise<void> {
    if (this.isAsking()) return;
    const data = await this.server.read(
      `serviceAttendance/${operation}`,
      { ...fields, n1: syskey, fcmtoken: undefined },
      { reply: record({}), callSite, busy: this.isAsking },
    );
    if (data && this.isInFront()) await this.navigation.push(screen, { data, empSyskey: empSK });
  }
}
