import { inject, Service } from '@angular/core';
import { type CheckInPlace, CheckInRecords, sentMessages } from '@/providers/attendance/check-in-records';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { serviceReply } from '@/records/account/session';
import { type ChatChannel, type ChatMember, groupReference } from '@/records/chat/chat';

/** Records that another member of a group is here, and tells the group in that member's name. */
@Service()
export class OthersCheckIn {
  private readonly chat = inject(ChatServer);
  private readonly database = inject(LocalDatabase);
  private readonly overlays = inject(Overlays);
  private readonly records = inject(CheckInRecords);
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
    return Number(rows.at(0)?.syskey ?? 0);
  }

  /** True once the check-in is saved. Its message is on its way then, and says by itself how it has fared. */
  async save(group: ChatChannel, member: ChatMember, place: CheckInPlace, reference: number): Promise<boolean> {
    const entry = {
      ...this.records.entry(place),
      t6: place.name,
      n1: member.syskey,
      n13: reference,
      n16: group.channelkey,
      n17: 1,
    };
    const saved = await this.server.ask('serviceChat/saveOtherCheckin', entry, {
      reply: serviceReply,
      callSite: 119,
      tellsSaved: true,
    });
    if (saved) void this.sendmessage(group, member, place);
    return !!saved;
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
    if (!reply) return;
    await this.overlays.toast(reply.data.length > 0 ? `Tracked ${name}` : 'Send Failed! Please try again.', 5000);
  }
}
