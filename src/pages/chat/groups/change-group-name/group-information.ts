import { inject, Service, signal } from '@angular/core';
import { Events } from '@/providers/events';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { checkinLocation } from '@/records/attendance/locations';
import { list, number, record } from '@/records/reader';
import { type Group, GroupOperations } from '@/pages/chat/shared/group-operations';
import { type GroupPlace, nowhere, registeredPlace } from './group-place';

/** What a group is to be. The last two make a class inactive and active again. */
export const groupTypes = { plain: 0, class: 1, inactive: 2, active: 3 };

/** What is saved of a group. */
export interface Information {
  name: string;
  type: number;
  /** Gives its place; nothing when a new one could not be registered. */
  place: () => Promise<GroupPlace | undefined>;
  /** The key of its record on the tenant server; 0 when it has none. */
  recordKey: number;
}

/** Saves a group's name and type on the chat server, and its place on the tenant server. */
@Service({ autoProvided: false })
export class GroupInformation {
  private readonly events = inject(Events);
  private readonly groups = inject(GroupOperations);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  private readonly registered = signal<GroupPlace[]>([]);
  /** What an earlier try has left on the tenant server. */
  private newPlace?: GroupPlace;
  private recordKey?: number;

  /** The tenant's registered places. */
  readonly places = this.registered.asReadonly();

  async getLocationList(): Promise<void> {
    const asking = { reply: record({ dataList: list(checkinLocation) }), callSite: 41 };
    const reply = await this.server.read('serviceAttendance/getLocation', { type: '1', t1: this.user.empSK }, asking);
    if (reply?.dataList.length) this.registered.set(reply.dataList.map(registeredPlace));
  }

  /** Registers a place for groups, and answers it with its key. */
  async register(place: Omit<GroupPlace, 'key'>): Promise<GroupPlace | undefined> {
    const { userId: userid, userName: username } = this.user;
    const [n2, n3] = place.position.split(',');
    const fields = {
      syskey: 0,
      t1: place.name,
      n1: '',
      n2,
      n3,
      n4: place.allowance,
      t6: '',
      userid,
      username,
      t2: '1',
    };
    const asking = { reply: record({ msgCode: number }), callSite: 40 };
    const reply = await this.server.ask('serviceAttendance/saveLocation', fields, asking);
    if (!reply) return undefined;
    void this.getLocationList();
    return (this.newPlace = { ...place, key: reply.msgCode });
  }

  /** True when every step is done. Otherwise the user has been told, and the steps before stay done. */
  async save(group: Group, information: Information): Promise<boolean> {
    const steps = await Promise.all([this.switchClass(group, information), this.describe(group, information)]);
    this.events.publish('change-message');
    return steps.every(Boolean);
  }

  private async switchClass(group: Group, { type }: Information): Promise<boolean> {
    if (type !== groupTypes.inactive && type !== groupTypes.active) return true;
    const state = type === groupTypes.inactive ? 1 : 0;
    const isDone = await this.groups.setClassState(group, state, 39);
    if (isDone) this.events.publish('classStatusChange', state, group.channelkey);
    return isDone;
  }

  private async describe(group: Group, information: Information): Promise<boolean> {
    const place = await information.place();
    if (!place || !(await this.groups.rename(group, information.name))) return false;
    this.events.publish('getchanggroupname', information.name, group.channelkey);
    const gtype = information.type === groupTypes.plain ? 0 : 1;
    if (!(await this.saveRef(group, information, place)) || !(await this.groups.setClass(group, gtype))) return false;
    this.events.publish('updateClass', gtype, group.channelkey);
    return true;
  }

  private async saveRef({ channelkey }: Group, { type, recordKey }: Information, place: GroupPlace): Promise<boolean> {
    // A plain group needs no record.
    if (place === nowhere && type === groupTypes.plain && !recordKey) return true;
    const { userId, userName, empSK } = this.user;
    const [n6, n7] = place.position.split(',');
    const fields = {
      syskey: this.recordKey || recordKey,
      userId,
      userName,
      t1: place.key === this.newPlace?.key ? place.name : '',
      t2: 0,
      t3: place.name,
      n1: channelkey,
      n2: empSK,
      n3: 0,
      n4: type,
      n6,
      n7,
      n9: place.key,
    };
    const asking = { reply: record({ keyResult: number }), callSite: 42 };
    const reply = await this.server.ask('serviceAttendance/saveGroupNRef', fields, asking);
    if (reply) this.recordKey = reply.keyResult;
    return !!reply;
  }
}
