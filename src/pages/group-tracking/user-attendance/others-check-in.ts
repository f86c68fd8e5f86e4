import { inject, Service } from '@angular/core';
import { DayRecords, verdicts } from '@/pages/group-tracking/reports/day-records';
import { type CheckInPlace, CheckInRecords } from '@/providers/attendance/check-in-records';
import type { Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { clearReply } from '@/records/account/session';
import { type ChatChannel, type ChatMember, groupReference } from '@/records/chat/chat';
import type { GroupCheckIn } from '@/records/chat/group-tracking';
import { anything, list, number, record } from '@/records/reader';

/** A message comes back when it is stored. */
const sentMessages = record({ data: list(anything) });

/** Records that another member of a group is here, and tells the group in that member's name. */
@Service()
export class OthersCheckIn {
  private readonly chat = inject(ChatServer);
  private readonly database = inject(LocalDatabase);
  private readonly overlays = inject(Overlays);
  private readonly records = inject(CheckInRecords);
  private readonly reports = inject(DayRecords);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The key of the group's reference, which may be 0. Nothing when nobody can be recorded: the user was told why. */
  async checkGroupType({ channelkey: n1 }: ChatChannel): Promise<number | undefined> {
    const group = await this.server.read(
      'serviceAttendance/readGroupNRefByGroup',
      { n1 },
      { reply: groupReference, callSite: 119 },
    );
    if (!group || group.n3 || group.n4) return group?.n3;
    await this.overlays.toast("Can't track!", 5000);
    return undefined;
  }

  /** The key of the reference that the phone has stored for the group; 0 when it has none. */
  async storedReference({ channelkey: n1 }: ChatChannel): Promise<number> {
    const rows = await this.database.rows('jobreftb', { n1 }).catch(() => []);
    return number(rows.at(0)?.syskey);
  }

  /** True once the check-in is saved. Its message is on its way then, and says by itself how it has fared. */
  async save(
    group: ChatChannel,
    member: ChatMember,
    place: CheckInPlace,
    reference: number,
    saving: Saving,
  ): Promise<boolean> {
    const entry = {
      ...this.records.entry(place),
      t6: place.name,
      n1: member.syskey,
      n13: reference,
      n16: group.channelkey,
      n17: 1,
    };
    const send = (body: object) => this.server.post('serviceChat/saveOtherCheckin', body, { reply: clearReply });
    const look = (sent: object) => this.isThere(group, member, sent);
    if (!(await saving.save(entry, { send, look }, { callSite: 119 }))) return false;
    void this.sendmessage(group, member, place);
    return true;
  }

  /** Whether the report of the day has a check-in that was sent. It names its member, and has no key of theirs. */
  private async isThere(group: ChatChannel, member: ChatMember, sent: object): Promise<boolean> {
    const { t1: dateorg = '', t13, n9, n10 } = sent as ReturnType<CheckInRecords['entry']>;
    const day = await this.reports.read(group, { dateorg, t1: '', n1: 0 }, { n9: verdicts.all, start: 1, size: 1000 });
    if (!day) throw new Error('Nobody knows whether the check-in is there');
    const isSame = (row: GroupCheckIn) =>
      row.empName === member.t2 && row.t13 === t13 && row.n9 === Number(n9) && row.n10 === Number(n10);
    return day.datalist.some(isSame);
  }

  private async sendmessage({ channelkey, t2: name }: ChatChannel, member: ChatMember, place: CheckInPlace) {
    const message = {
      ...this.records.message(channelkey, place),
      t2: name,
      t4: member.t1,
      t5: member.syskey,
      t9: member.syskey,
      t10: member.t2,
      t16: place.name,
      userSyskey: member.syskey,
      groupName: name,
      syskey: this.session.user()?.n7,
    };
    const reply = await this.chat.read('serviceChat/sendMessageforother', message, {
      reply: sentMessages,
      callSite: 120,
    });
    await this.overlays.toast(reply?.data.length ? `Tracked ${name}` : this.records.unheard(), 5000);
  }
}
