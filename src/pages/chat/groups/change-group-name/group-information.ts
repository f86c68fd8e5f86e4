import { inject, Service, signal } from '@angular/core';
import { Events } from '@/providers/events';
import { Saving } from '@/providers/forms/saving';
import { NewPlaces } from '@/providers/places/new-places';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { checkinLocation } from '@/records/attendance/locations';
import type { ChatChannel } from '@/records/chat/chat';
import { anything, list, number, record } from '@/records/reader';
import { GroupOperations } from '@/pages/chat/shared/group-operations';
import { type GroupPlace, nowhere, placeOf, registeredPlace } from './group-place';

const placesReply = record({ dataList: list(checkinLocation) });

/** What a group is to be. The last two make a class inactive and active again. */
export const groupTypes = { plain: 0, class: 1, inactive: 2, active: 3 };

/** The type that a conversation's entry tells. */
export function groupTypeOf({ isClassGroup }: Pick<ChatChannel, 'isClassGroup'>): number {
  return isClassGroup === 1 ? groupTypes.class : groupTypes.plain;
}

/** What the user has changed of a group; the rest stays as it is there. */
export interface Information {
  name?: string;
  type?: number;
  /** Gives its place, unless that is the one that it had; nothing when a new one could not be registered. */
  place: () => Promise<GroupPlace | 'kept' | undefined>;
}

/** Saves a group's name and type on the chat server, and its place on the tenant server. */
@Service({ autoProvided: false })
export class GroupInformation {
  private readonly events = inject(Events);
  private readonly groups = inject(GroupOperations);
  private readonly newPlaces = inject(NewPlaces);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** Asks for all registered places. */
  private readonly all = { type: '1', t1: this.user.empSK };
  private readonly registered = signal<GroupPlace[]>([]);
  /** The place that was registered last. */
  private newPlace?: GroupPlace;

  /** The tenant's registered places. */
  readonly places = this.registered.asReadonly();

  async getLocationList(): Promise<void> {
    const asking = { reply: placesReply, callSite: 41 };
    const reply = await this.server.read('serviceAttendance/getLocation', this.all, asking);
    if (reply?.dataList.length) this.registered.set(reply.dataList.map(registeredPlace));
  }

  /** Registers a place for groups, once, and answers it with its key. */
  async register({ name: t1, position, allowance: n4 }: Omit<GroupPlace, 'key'>): Promise<GroupPlace | undefined> {
    const { userId: userid, userName: username } = this.user;
    const [n2, n3] = position.split(',');
    const fields = { syskey: 0, t1, n1: '', n2, n3, n4, t6: '', userid, username, t2: '1' } as const;
    const rows = async () =>
      (await this.server.post('serviceAttendance/getLocation', this.all, { reply: placesReply })).dataList;
    const telling = { callSite: 40, done: '', rows, tell: () => void this.getLocationList() };
    const saved = await this.newPlaces.save('serviceAttendance/saveLocation', () => fields, this.saving, telling);
    if (!saved?.made) return undefined;
    // An earlier press may have arrived, with what was typed then.
    const { sent, key } = saved.made;
    this.newPlace = { key: number(key), name: sent.t1, position: `${sent.n2},${sent.n3}`, allowance: number(sent.n4) };
    return this.newPlace;
  }

  /** True when every step is done. Otherwise the user has been told, and the steps before stay done. */
  async save(group: ChatChannel, information: Information): Promise<boolean> {
    const steps = await Promise.all([this.switchClass(group, information), this.describe(group, information)]);
    this.events.publish('change-message');
    return steps.every(Boolean);
  }

  private async switchClass(group: ChatChannel, { type }: Information): Promise<boolean> {
    if (type !== groupTypes.inactive && type !== groupTypes.active) return true;
    const state = type === groupTypes.inactive ? 1 : 0;
    const isDone = await this.groups.setClassState(group, state, 39);
    if (isDone) this.events.publish('classStatusChange', state, group.channelkey);
    return isDone;
  }

  private async describe(group: ChatChannel, { name, type, place }: Information): Promise<boolean> {
    const chosen = await place();
    if (!chosen) return false;
    if (name !== undefined) {
      if (!(await this.groups.rename(group, name))) return false;
      this.events.publish('getchanggroupname', name, group.channelkey);
    }
    if (!(await this.saveRef(group, type, chosen))) return false;
    if (type === undefined) return true;
    const gtype = type === groupTypes.plain ? 0 : 1;
    if (!(await this.groups.setClass(group, gtype))) return false;
    this.events.publish('updateClass', gtype, group.channelkey);
    return true;
  }

  /** Changes the group's record as it is now; one that nobody has made yet is added. */
  private async saveRef(group: ChatChannel, chosenType: number | undefined, chosen: GroupPlace | 'kept') {
    const now = await this.groups.reference(group, 42);
    if (!now) return false;
    const place = chosen === 'kept' ? (placeOf(now) ?? nowhere) : chosen;
    const type = chosenType ?? (now.syskey ? now.n4 : groupTypeOf(group));
    // A plain group needs no record.
    if (place === nowhere && type === groupTypes.plain && !now.syskey) return true;
    const { userId, userName, empSK } = this.user;
    const [n6, n7] = place.position.split(',');
    const fields = {
      syskey: now.syskey,
      userId,
      userName,
      t1: place.key === this.newPlace?.key ? place.name : '',
      t2: 0,
      t3: place.name,
      n1: group.channelkey,
      n2: empSK,
      n3: 0,
      n4: type,
      n6,
      n7,
      n9: place.key,
    };
    return !!(await this.server.perform('serviceAttendance/saveGroupNRef', fields, { reply: anything, callSite: 42 }));
  }
}
