import { inject, Service } from '@angular/core';
import { DayRecords, verdicts } from '@/pages/group-tracking/reports/day-records';
import { type CheckInPlace, CheckInRecords } from '@/providers/attendance/check-in-records';
import { type Kept, Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { texts } from '@/providers/texts/language';
import { recordToday } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import { type ChatChannel, type ChatMember, groupReference } from '@/records/chat/chat';
import type { GroupCheckIn } from '@/records/chat/group-tracking';
import { anything, list, number, record } from '@/records/reader';

/** The number of all that records a check-in, for support. */
const callSite = 119;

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
@Service({ autoProvided: false })
export class OthersCheckIn {
  private readonly chat = inject(ChatServer);
  private readonly database = inject(LocalDatabase);
  private readonly overlays = inject(Overlays);
  private readonly records = inject(CheckInRecords);
  private readonly reports = inject(DayRecords);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** What has left last. */
  private latest?: Asked;

  private readonly textData = texts({ notRecorded: ['not recorded', 'မှတ်တမ်း မတင်ရသေးပါ'] });

  /** The key of the group's reference, which may be 0. Nothing when nobody can be recorded: the user was told why. */
  async checkGroupType({ channelkey: n1 }: ChatChannel): Promise<number | undefined> {
    const group = await this.server.read(
      'serviceAttendance/readGroupNRefByGroup',
      { n1 },
      { reply: groupReference, callSite },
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
   * True once the check-in is saved. Its message is on its way then, and says by itself how it has fared. Where nobody knew
   * of an earlier one, of another member, and that turns out to be saved, this one has not left.
   */
  async save(group: ChatChannel, member: ChatMember, place: CheckInPlace, reference: number): Promise<boolean> {
    const { latest } = this;
    if (this.saving.isOpen && latest && latest.member.syskey !== member.syskey) {
      if ((await this.lookFor(group, latest)) || this.saving.isOpen) return false;
    }
    const asked: Asked = { member, place, reference, day: recordToday() };
    const saved = await this.saving.saveRow(this.keptBy(group), () => asked, { callSite });
    // An earlier press may have arrived, from another place.
    if (saved) void this.sendmessage(group, saved.made?.sent ?? asked);
    return !!saved;
  }

  /** Finds out whether a check-in is there that has left without an answer, and sends none. The user hears of whom. */
  private async lookFor(group: ChatChannel, asked: Asked): Promise<boolean> {
    const { t2: name } = asked.member;
    const isThere = await this.saving.lookFor(`${name}: ${this.textData().notRecorded}`, { callSite, done: '' });
    if (isThere) void this.sendmessage(group, asked, `${name}: `);
    return !!isThere;
  }

  private keptBy(group: ChatChannel): Kept<GroupCheckIn, Asked> {
    return {
      rows: (sent) => this.rowsOf(group, sent?.day ?? recordToday()),
      isSame,
      send: (body) => {
        this.latest = body;
        return this.server.change('serviceChat/saveOtherCheckin', this.entryOf(group, body), { reply: clearReply });
      },
    };
  }

  private entryOf({ channelkey }: ChatChannel, { member, place, reference }: Asked) {
    const group = { n13: reference, n16: channelkey, n17: 1 };
    return { ...this.records.entry(place), t6: place.name, n1: member.syskey, ...group };
  }

  private async rowsOf(group: ChatChannel, dateorg: string): Promise<GroupCheckIn[]> {
    const which = { n9: verdicts.all, start: 1, size: 1000 };
    const day = await this.reports.read(group, { dateorg, t1: '', n1: 0 }, which, { isLook: true });
    if (!day) throw new Error('Nobody knows which check-ins are there');
    return day.datalist;
  }

  /** `whose` stands before what is said of one that is not the latest. */
  private async sendmessage({ channelkey, t2: name }: ChatChannel, { member, place }: Asked, whose = '') {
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
      changes: true,
      callSite: 120,
    });
    const { words, unknown } = this.records.unheard();
    const isTold = reply && reply.data.length > 0;
    await this.overlays.toast(whose + (isTold ? `Tracked ${name}` : reply ? words : unknown), 5000);
  }
}

/** The report of a day names the members, and has no key of theirs. */
function isSame({ empName, n9, n10 }: GroupCheckIn, { member, place }: Asked): boolean {
  return empName.trim() === member.t2.trim() && n9 === (place.latitude ?? 0) && n10 === (place.longitude ?? 0);
}
