import { inject, Service } from '@angular/core';
import { format, parseISO } from 'date-fns';
import { Events } from '@/providers/events';
import type { Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { refused } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { recordDay } from '@/providers/texts/time-texts';
import { serviceReply } from '@/records/account/session';
import { groupReference } from '@/records/chat/chat';
import { classScheduleEntry, type ClassScheduleEntry } from '@/records/chat/group-tracking';
import { list, record, text } from '@/records/reader';
import type { Plan } from './plan';

const entriesReply = record({ dataList: list(classScheduleEntry), msgDesc: text });

/** What a change of a timetable does, as `n5`. */
const actions = { save: 1, delete: 2, deleteAll: 3 } as const;
const noEntry = { syskey: 0, userid: '', username: '', t1: '', t2: '', t3: '', t4: '', n3: 0 };

/** The timetables of classes, by the keys of their groups. Where there is no answer, the user has been told why. */
@Service()
export class Timetable {
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The key under which a group's timetable is kept. */
  async headerKey(n1: number): Promise<number | undefined> {
    return (
      await this.server.read('serviceAttendance/readGroupNRefByGroup', { n1 }, { reply: groupReference, callSite: 82 })
    )?.syskey;
  }

  /** The entries, if the group has a timetable at all. */
  async checkClassSchedule(n2: number): Promise<ClassScheduleEntry[] | 'none' | undefined> {
    const reply = await this.server.read(
      'serviceAttendance/readGroupSk',
      { n2 },
      { reply: serviceReply, callSite: 83 },
    );
    return reply && (reply.state ? this.readGroupClassSchedule(n2, 84).catch((failure) => this.told(failure)) : 'none');
  }

  private async told(failure: unknown): Promise<undefined> {
    await this.overlays.refusal(refused(failure).message);
  }

  async readGroupClassSchedule(n2: number, callSite: number): Promise<ClassScheduleEntry[] | undefined> {
    const reply = await this.server.readRows(
      'serviceAttendance/readGroupClassTime',
      { n2 },
      { reply: entriesReply, callSite },
    );
    if (reply?.msgDesc && reply.dataList.length === 0) await this.overlays.toast(reply.msgDesc);
    return reply?.dataList;
  }

  /** Answers the new entries. A header key that is not known yet is read first. */
  async create(
    group: number,
    headerSK: number | undefined,
    plan: Plan,
    saving: Saving,
    callSite: number,
  ): Promise<ClassScheduleEntry[] | undefined> {
    const n2 = headerSK || (await this.headerKey(group));
    if (n2 === 0) await this.overlays.refusal('');
    if (!n2) return undefined;
    const fields = {
      t4: recordDay(plan.startDate),
      t5: recordDay(plan.endDate),
      n1: group,
      n2,
      n4: 1,
      t6: plan.days.join(),
      t8: plan.startTime,
      t9: plan.endTime,
    };
    const ask = (operation: string, body: object) =>
      this.server.post(`serviceAttendance/${operation}`, body, { reply: entriesReply });
    const made = async () => (await ask('readGroupClassTime', { n2: group })).dataList.filter(partOf(plan));
    const way = { send: (body: object) => ask('createSchedule', body), look: async () => (await made()).length > 0 };
    const answer = await saving.make(fields, way, callSite);
    if (!answer) return undefined;
    const entries = 'found' in answer ? await made() : answer.dataList;
    if (entries.length > 0) this.events.publish('updateGroupDetail', true);
    else await this.overlays.refusal('found' in answer ? '' : answer.msgDesc);
    return entries.length > 0 ? entries : undefined;
  }

  /** Changes an entry, or adds one with the key 0. The day is "yyyy-MM-dd". */
  save(group: number, syskey: number, day: string, [t3, t4]: [start: string, end: string]): Promise<boolean> {
    const { userId: userid, userName: username } = this.session.user()!;
    const date = parseISO(day);
    const weekday = { t2: format(date, 'EEEE').toUpperCase(), n3: date.getDay() + 1 };
    return this.update(
      group,
      { syskey, userid, username, t1: recordDay(day), ...weekday, t3, t4, n5: actions.save },
      65,
    );
  }

  delete(group: number, syskey: number, callSite: number): Promise<boolean> {
    return this.update(group, { ...noEntry, syskey, n5: actions.delete }, callSite);
  }

  deleteAll(group: number): Promise<boolean> {
    return this.update(group, { ...noEntry, n5: actions.deleteAll }, 85);
  }

  private async update(n4: number, change: object, callSite: number): Promise<boolean> {
    const asking = { reply: serviceReply, callSite };
    const isDone = !!(await this.server.ask('serviceAttendance/updateGroupDetail', { ...change, n4 }, asking));
    if (isDone) this.events.publish('updateGroupDetail', true);
    return isDone;
  }
}

/** Tells the entries that a plan has led to. A server may write their times with seconds. */
function partOf(plan: Plan): (entry: ClassScheduleEntry) => boolean {
  const [first, last] = [recordDay(plan.startDate), recordDay(plan.endDate)];
  return ({ t1, t3, t4, n3 }) =>
    t1 >= first && t1 <= last && plan.days.includes(n3) && t3.startsWith(plan.startTime) && t4.startsWith(plan.endTime);
}
