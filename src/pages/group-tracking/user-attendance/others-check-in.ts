import { inject, Service } from '@angular/core';
import { DayRecords, verdicts } from '@/pages/group-tracking/reports/day-records';
import { type CheckInPlace, CheckInRecords } from '@/providers/attendance/check-in-records';
import type { Kept, Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { recordToday } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import { type ChatChannel, type ChatMember, groupReference } from '@/records/chat/chat';
import type { GroupCheckIn } from '@/records/chat/group-tracking';
import { anything, list, number, record } from '@/records/reader';

/** A message comes back when it is stored. */
const sentMessages = record({ data: list(anything) });

/** A check-in as the user has asked for it. */
interface Asked {
  member: ChatMember;
  place: CheckInPlace;
  reference: number;
  /** Its day, as "yyyyMMdd". */
  day: string;
}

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

  /**
   * True once the check-in is saved. Its message is on its way then, and says by itself how it has fared. Where an earlier
   * one turns out to be saved, of another member, this one has not left.
   */
  async save(
    group: ChatChannel,
    member: ChatMember,
    place: CheckInPlace,
    reference: number,
    saving: Saving,
  ): Promise<boolean> {
    const asked: Asked = { member, place, reference, day: recordToday() };
    let recorded = asked;
    const kept: Kept<GroupCheckIn, Asked> = {
      rows: (sent = asked) => this.rowsOf(group, sent.day),
      isSame,
      send: (body) =>
        this.server.post('serviceChat/saveOtherCheckin', this.entryOf(group, body), { reply: clearReply }),
    };
    const tell = (_: boolean, made = { sent: asked }) => (recorded = made.sent);
    if (!(await saving.saveRow(kept, () => asked, { callSite: 119, tell }))) return false;
    void this.sendmessage(group, recorded.member, recorded.place);
    return recorded.member.syskey === member.syskey;
  }

  private entryOf({ channelkey }: ChatChannel, { member, place, reference }: Asked) {
    const group = { n13: reference, n16: channelkey, n17: 1 };
    return { ...this.records.entry(place), t6: place.name, n1: member.syskey, ...group };
  }

  private async rowsOf(group: ChatChannel, dateorg: string): Promise<GroupCheckIn[]> {
    const day = await this.reports.read(group, { dateorg, t1: '', n1: 0 }, { n9: verdicts.all, start: 1, size: 1000 });
    if (!day) throw new Error('Nobody knows which check-ins are there');
    return day.datalist;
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

/** The report of a day names the members, and has no key of theirs. */
function isSame({ empName, n9, n10 }: GroupCheckIn, { member, place }: Asked): boolean {
  return empName.trim() === member.t2.trim() && n9 === (place.latitude ?? 0) && n10 === (place.longitude ?? 0);
}
