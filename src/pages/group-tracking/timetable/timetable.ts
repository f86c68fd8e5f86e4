import { inject, Service } from '@angular/core';
import { format, parseISO } from 'date-fns';
import { Events } from '@/providers/events';
import type { Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { refused, tellsError } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { recordDay } from '@/providers/texts/time-texts';
import { clearReply, serviceReply } from '@/records/account/session';
import { groupReference } from '@/records/chat/chat';
import { classScheduleEntry, type ClassScheduleEntry } from '@/records/chat/group-tracking';
import { having, list, record, text } from '@/records/reader';
import type { Plan } from './plan';

const entriesReply = record({ dataList: list(classScheduleEntry), msgDesc: text });

/** Some weekdays between two days, with a start and an end, as they are sent. */
type Span = Record<'t4' | 't5' | 't6' | 't8' | 't9', string>;

const changing = 'serviceAttendance/updateGroupDetail';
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
      { reply: having(serviceReply, (reply) => !tellsError(reply)), callSite: 83 },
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
    let entries: ClassScheduleEntry[] = [];
    const send = async (body: object) => {
      const reply = await this.server.post('serviceAttendance/createSchedule', body, { reply: entriesReply });
      entries = reply.dataList;
      return { state: entries.length > 0, msgDesc: reply.msgDesc };
    };
    const look = async (sent: Span) => {
      entries = await this.entriesIn(group, sent);
      return entries.length > 0;
    };
    if (!(await saving.save(fields, { send, look }, { callSite }))) return undefined;
    this.events.publish('updateGroupDetail', true);
    return entries;
  }

  /** Changes an entry, or adds one with the key 0. The day is "yyyy-MM-dd". */
  async save(
    group: number,
    syskey: number,
    day: string,
    [t3, t4]: [start: string, end: string],
    saving: Saving,
  ): Promise<boolean> {
    const { userId: userid, userName: username } = this.session.user()!;
    const date = parseISO(day);
    const weekday = { t2: format(date, 'EEEE').toUpperCase(), n3: date.getDay() + 1 };
    const entry = { syskey, userid, username, t1: recordDay(day), ...weekday, t3, t4, n4: group, n5: actions.save };
    const send = (body: object) => this.server.post(changing, body, { reply: clearReply });
    const look = async ({ t1, n3, t3, t4 }: typeof entry) => {
      const entries = await this.entriesIn(group, { t4: t1, t5: t1, t6: String(n3), t8: t3, t9: t4 });
      return entries.some((other) => !syskey || other.syskey === syskey);
    };
    const isSaved = await saving.save(entry, { send, look }, { callSite: 65 });
    if (isSaved) this.events.publish('updateGroupDetail', true);
    return isSaved;
  }

  /** The entries that a request has led to. A server may write their times with seconds. */
  private async entriesIn(n2: number, { t4: first, t5: last, t6, t8, t9 }: Span): Promise<ClassScheduleEntry[]> {
    const days = t6.split(',').map(Number);
    const { dataList } = await this.server.post(
      'serviceAttendance/readGroupClassTime',
      { n2 },
      { reply: entriesReply },
    );
    return dataList.filter(
      ({ t1, t3, t4, n3 }) => t1 >= first && t1 <= last && days.includes(n3) && t3.startsWith(t8) && t4.startsWith(t9),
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
    const isDone = !!(await this.server.ask(changing, { ...change, n4 }, asking));
    if (isDone) this.events.publish('updateGroupDetail', true);
    return isDone;
  }
}
