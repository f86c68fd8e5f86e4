import { inject, Service } from '@angular/core';
import { eachDayOfInterval, format, parseISO } from 'date-fns';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import type { Kept, Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { type CallSite, refused, tellsError } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { recordDay, recordDayOf } from '@/providers/texts/time-texts';
import { clearReply, serviceReply } from '@/records/account/session';
import { groupReference } from '@/records/chat/chat';
import { classScheduleEntry, type ClassScheduleEntry } from '@/records/chat/group-tracking';
import { having, list, record, text } from '@/records/reader';
import type { Plan } from './plan';

const entriesReply = record({ dataList: list(classScheduleEntry), msgDesc: text });

/** Some weekdays between two days, with a start and an end, as they are sent. */
type Span = Record<'t4' | 't5' | 't6' | 't8' | 't9', string>;

/** When an entry is: its day as "yyyy-MM-dd", and its times as "HH:mm". */
export type EntryTime = Record<'date' | 'startTime' | 'endTime', string>;

const changing = 'serviceAttendance/updateGroupDetail';
/** What a change of a timetable does, as `n5`. */
const actions = { save: 1, delete: 2, deleteAll: 3 } as const;
const noEntry = { syskey: 0, userid: '', username: '', t1: '', t2: '', t3: '', t4: '', n3: 0 };

/**
 * The timetables of classes, by the keys of their groups. Where there is no answer, the user has been told why, unless
 * it was a quiet question: nobody waits for its answer.
 */
@Service()
export class Timetable {
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The key under which a group's timetable is kept. */
  async headerKey(n1: number, { isQuiet = false } = {}): Promise<number | undefined> {
    const asking = { reply: groupReference, callSite: isQuiet ? undefined : 82 };
    return (await this.server.read('serviceAttendance/readGroupNRefByGroup', { n1 }, asking))?.syskey;
  }

  /** The entries, if the group has a timetable at all. It is "empty" where the server has words in their place. */
  async checkClassSchedule(
    n2: number,
    { isQuiet = false } = {},
  ): Promise<ClassScheduleEntry[] | 'none' | 'empty' | undefined> {
    const reply = await this.server.read(
      'serviceAttendance/readGroupSk',
      { n2 },
      { reply: having(serviceReply, (reply) => !tellsError(reply)), callSite: isQuiet ? undefined : 83 },
    );
    if (!reply?.state) return reply && 'none';
    const entries = this.readGroupClassSchedule(n2, isQuiet ? undefined : 84);
    return entries.catch((failure) => this.told(failure, isQuiet));
  }

  private async told(failure: unknown, isQuiet: boolean): Promise<'empty' | undefined> {
    const { message } = refused(failure);
    if (!isQuiet) await this.overlays.refusal(message);
    return message ? 'empty' : undefined;
  }

  /** Without the number of its request, it is a quiet question. */
  async readGroupClassSchedule(n2: number, callSite?: CallSite): Promise<ClassScheduleEntry[] | undefined> {
    const reply = await this.server.readRows(
      'serviceAttendance/readGroupClassTime',
      { n2 },
      { reply: entriesReply, callSite },
    );
    if (callSite && reply?.msgDesc && reply.dataList.length === 0) await this.overlays.toast(reply.msgDesc);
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
    const kept: Kept<ClassScheduleEntry[], Span> = {
      rows: async (sent = fields) => wholePlans((entries = await this.entriesOf(group)), sent),
      isSame: () => true,
      send: async (body) => {
        const reply = await this.server.change('serviceAttendance/createSchedule', body, { reply: entriesReply });
        entries = reply.dataList;
        return { state: entries.length > 0, msgDesc: reply.msgDesc };
      },
    };
    const isSaved = await saving.saveRow(kept, () => fields, { callSite, tell: this.tellLists });
    return isSaved ? entries : undefined;
  }

  /** Adds an entry, or changes a stored one as it is now. */
  async save(
    group: number,
    fill: (now?: ClassScheduleEntry) => EntryTime,
    saving: Saving,
    stored?: ClassScheduleEntry,
  ): Promise<boolean> {
    const { userId: userid, userName: username } = this.session.user()!;
    const filledIn = (now?: ClassScheduleEntry) => {
      const { date, startTime: t3, endTime: t4 } = fill(now);
      const day = parseISO(date);
      const weekday = { t2: format(day, 'EEEE').toUpperCase(), n3: day.getDay() + 1 };
      const syskey = stored?.syskey ?? 0;
      return { syskey, userid, username, t1: recordDay(date), ...weekday, t3, t4, n4: group, n5: actions.save };
    };
    const kept: Kept<ClassScheduleEntry, ReturnType<typeof filledIn>> = {
      rows: () => this.entriesOf(group),
      isSame: (entry, { t1, t3, t4 }) => entry.t1 === t1 && isAt(entry, [t3, t4]),
      send: (body) => this.server.change(changing, body, { reply: clearReply }),
    };
    return !!(await saving.saveRow(kept, filledIn, { callSite: 65, stored, tell: this.tellLists }));
  }

  private readonly tellLists = () => this.events.publish('updateGroupDetail', true);

  private async entriesOf(n2: number): Promise<ClassScheduleEntry[]> {
    return (await this.server.post('serviceAttendance/readGroupClassTime', { n2 }, { reply: entriesReply })).dataList;
  }

  delete(group: number, syskey: number, callSite: number): Promise<boolean> {
    return this.remove(group, { ...noEntry, syskey, n5: actions.delete }, callSite);
  }

  deleteAll(group: number): Promise<boolean> {
    return this.remove(group, { ...noEntry, n5: actions.deleteAll }, 85);
  }

  private async remove(n4: number, change: typeof noEntry & { n5: number }, callSite: number): Promise<boolean> {
    const isMeant = ({ syskey }: ClassScheduleEntry) => !change.syskey || change.syskey === syskey;
    const isGone = async () => !(await this.entriesOf(n4)).some(isMeant);
    const deletion = { isGone, callSite, tell: this.tellLists };
    const reply = await this.deletions.delete(changing, { ...change, n4 }, deletion);
    if (reply && !reply.state) await this.overlays.refusal(reply.msgDesc);
    return !!reply?.state;
  }
}

/** A server may write the times with seconds. */
function isAt({ t3, t4 }: ClassScheduleEntry, [start, end]: [start: string, end: string]): boolean {
  return t3.startsWith(start) && t4.startsWith(end);
}

/** The entries that a plan leads to, as often as a timetable has all of them: single ones may be older, or others'. */
function wholePlans(entries: ClassScheduleEntry[], { t4, t5, t6, t8, t9 }: Span): ClassScheduleEntry[][] {
  const weekdays = t6.split(',').map(Number);
  const days = eachDayOfInterval({ start: parseISO(t4), end: parseISO(t5) })
    .filter((day) => weekdays.includes(day.getDay() + 1))
    .map(recordDayOf);
  const found = days.map((day) => entries.filter((entry) => entry.t1 === day && isAt(entry, [t8, t9])));
  const times = Math.min(entries.length, ...found.map(({ length }) => length));
  return Array.from({ length: times }, (_, place) => found.map((same) => same[place]));
}
