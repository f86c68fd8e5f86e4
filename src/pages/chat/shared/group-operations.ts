import { inject, Service } from '@angular/core';
import { ConversationList } from '@/providers/chat/conversation-list';
import { Global } from '@/providers/global';
import type { Mark } from '@/providers/forms/once';
import { Deletions } from '@/providers/forms/deletions';
import type { Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import type { Query } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import { adminOf, type ChatChannel, type GroupReference, groupReference } from '@/records/chat/chat';
import { record, text } from '@/records/reader';

type GroupReply = ReturnType<typeof serviceReply>;
/** Where a few operations say why they were refused. */
const coded = record({ msgCode: text });

/** What the operations need to know of a group. */
export type Group = Pick<ChatChannel, 'channelkey' | 'isGroup' | 't15'>;

/** Somebody who is put into a group, with their chat key, name, photo and first name. */
export interface Participant {
  syskey: number;
  t2: string;
  t18: string;
  select: true;
  name?: string;
}

/** A new group, or the new members of the one with the key `t17`. */
export interface GroupChat {
  chatData: Participant[];
  t17: number | '';
  /** The name, and the admin's chat key. */
  t2: string;
  t19: number | string;
  /** Whether it is a class, and an inactive one. */
  t13?: number;
  n4?: number;
}

/** Changes groups on the chat server. Each operation answers whether it is done; if not, the user has been told. */
@Service()
export class GroupOperations {
  private readonly appID = inject(Global).appID;
  private readonly chat = inject(ChatServer);
  private readonly conversations = inject(ConversationList);
  private readonly deletions = inject(Deletions);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The type and the place of a group, which the tenant server keeps. */
  reference({ channelkey }: Group, callSite?: number): Promise<GroupReference | undefined> {
    const asking = { reply: groupReference, callSite };
    return this.server.read('serviceAttendance/readGroupNRefByGroup', { n1: channelkey }, asking);
  }

  /** Makes a group only once, also when an answer is lost, or adds members to one. */
  async groupChat(group: GroupChat, saving: Saving): Promise<boolean> {
    const session = { t20: 1, t4: this.appID, t5: this.session.tenant().domain, syskey: this.me };
    const send = async (fields: GroupChat) => {
      const reply = await this.chat.change('serviceChat/groupChat', { ...fields, ...session }, { reply: serviceReply });
      return reply.state ? reply : { state: false, msgDesc: 'Fail to create group.' };
    };
    const look = (sent: GroupChat) => this.find(sent);
    // An older group may be equal to a new one; new members can only be there or not.
    const way = group.t17 ? { send, look } : { send, look, before: look };
    return !!(await saving.save(group, way, { callSite: 366, done: '' }));
  }

  /** The keys of the user's groups that are what was sent: of that name, admin and members, or with its new members. */
  private async find({ chatData, t2, t17, t19 }: GroupChat): Promise<Mark[]> {
    const isSame = (group: ChatChannel) => {
      const members = new Set(group.person?.map(({ syskey }) => syskey));
      if (!chatData.every(({ syskey }) => members.has(syskey))) return false;
      return t17
        ? group.channelkey === t17
        : group.t2.trim() === t2.trim() && adminOf(group) === String(t19) && members.size === chatData.length;
    };
    return (await this.readGroups()).filter(isSame).map(({ channelkey }) => channelkey);
  }

  private async readGroups(): Promise<ChatChannel[]> {
    const groups = await this.conversations.groups();
    if (!groups) throw new Error('The groups were not read');
    return groups;
  }

  async rename({ channelkey }: Group, groupName: string): Promise<boolean> {
    const reply = await this.post('changeChannelName', { channelKey: channelkey, groupName, syskey: this.me }, 43);
    return this.isDone(reply, 'Updated Failed! Please try again.');
  }

  async setClass({ channelkey }: Group, gtype: 0 | 1): Promise<boolean> {
    const fields = { chsk: channelkey, gtype, sessionID: this.sessionID, syskey: this.me };
    const reply = await this.get('updateClassOrOthers', fields);
    return this.isDone(reply ?? serviceReply({}), 'Failed! Please try again.');
  }

  /** Makes a class active (0) or inactive (1). */
  async setClassState({ channelkey }: Group, state: 0 | 1, callSite: number): Promise<boolean> {
    const reply = await this.get('updateClassGroupState', { chsk: channelkey, state, syskey: this.me }, callSite);
    return this.isDone(reply, 'Class Active/Inactive Fail');
  }

  leave(group: Group): Promise<boolean> {
    return this.removeMember({ ...group, t15: '' }, this.me, 349);
  }

  async removeMember({ channelkey, isGroup, t15 }: Group, registerKey: number, callSite: number): Promise<boolean> {
    const fields = { sysKey: channelkey, registerKey, isgroup: isGroup ?? 0, sessionID: this.sessionID, adminkey: t15 };
    const isMember = (group: ChatChannel) => group.person?.some(({ syskey }) => syskey === registerKey) ?? true;
    return this.isDone(await this.remove('deleteGroup', fields, { callSite, isThere: isMember }));
  }

  /** Gives a member the role of an instructor, or takes it from them. */
  async setInstructor({ channelkey }: Group, member: number, isInstructor: boolean): Promise<boolean> {
    const fields = { n1: channelkey, n2: member, n3: this.me };
    const reply = await (isInstructor
      ? this.post('insertInstructor', fields, 348)
      : this.post('deleteInstructor', fields, 347));
    return this.isDone(reply, coded(reply).msgCode);
  }

  async transferAdmin({ channelkey, t15 }: Group, member: number): Promise<boolean> {
    return this.isDone(await this.post('transferAdmin', { n1: t15, n2: member, n3: channelkey }, 343));
  }

  async delete({ channelkey }: Group): Promise<boolean> {
    const fields = { sysKey: channelkey, empSK: this.me };
    const reply = await this.remove('deleteGroupForAdmin', fields, { callSite: 177, isThere: () => true });
    if (reply?.state && reply.msgDesc) void this.overlays.toast(reply.msgDesc, 5000);
    return this.isDone(reply);
  }

  /** Deletes a group or a part of it, which the user's list tells whether it `isThere`. */
  private remove(
    operation: string,
    fields: Query & { sysKey: number },
    { callSite, isThere }: { callSite: number; isThere: (group: ChatChannel) => boolean },
  ): Promise<GroupReply | undefined> {
    return this.deletions.delete(operation, fields, {
      send: () => this.chat.fetch(`serviceChat/${operation}`, fields, { reply: serviceReply, changes: true }),
      isGone: async () => {
        const group = (await this.readGroups()).find(({ channelkey }) => channelkey === fields.sysKey);
        return !group || !isThere(group);
      },
      callSite,
    });
  }

  private get me(): number {
    return this.session.user()?.n7 ?? 0;
  }

  private get sessionID(): string {
    return this.session.user()?.sessionID ?? '';
  }

  private post(operation: string, fields: object, callSite: number): Promise<GroupReply | undefined> {
    return this.chat.read(`serviceChat/${operation}`, fields, { reply: serviceReply, changes: true, callSite });
  }

  private get(operation: string, fields: Query, callSite?: number): Promise<GroupReply | undefined> {
    return this.chat.get(`serviceChat/${operation}`, fields, { reply: serviceReply, changes: true, callSite });
  }

  private isDone(reply: GroupReply | undefined, refusal?: string): boolean {
    if (reply && !reply.state) void this.overlays.refusal(refusal ?? reply.msgDesc, 5000);
    return !!reply?.state;
  }
}
