import { addDays, differenceInCalendarDays, isValid, parseISO } from 'date-fns';
import { type CheckInGroup, type CheckInPlace, unknownPlace } from '@/providers/attendance/check-in-records';
import { typedText } from '@/providers/daily-log/word-mask';
import { type Attachment, attachmentName } from '@/providers/requests/attachments';
import { roundedTime } from '@/providers/requests/span';
import {
  clockTime,
  clockTimeOf,
  formDay,
  recordDay,
  recordDayOf,
  secondsOf,
  shownTimeOf,
  timeAt,
  timeFormat,
} from '@/providers/texts/time-texts';
import {
  type DailyLogEntry,
  dailyLogEntry,
  type DailyLogType,
  entryKinds,
  type SavedEntry,
} from '@/records/attendance/daily-log';
import { number } from '@/records/reader';

/** What the user can change of an entry. Day and times count for events only: those of a check-in are its stamps. */
export interface EntryDraft {
  /** "yyyy-MM-dd". */
  day: string;
  allDay: boolean;
  /** "HH:mm", or empty. */
  startTime: string;
  endTime: string;
  /** Which of the two times it has. */
  times: 'start' | 'end' | 'both';
  description: string;
  /** The key of its type; 0 for none. */
  type: number;
  /** The key of its class group, `noGroup`, or empty while nothing is chosen. */
  group: string;
  /** Empty for none. */
  startPhoto: Attachment;
  endPhoto: Attachment;
}

/** Saving what the form holds, checking in from the home screen, and the two stamps of a check-in. */
export type SaveMode = 'save' | 'checkIn' | 'start' | 'end';

/** What a record is made of beside its draft. */
export interface Circumstances {
  /** The entry as it was opened or saved last. */
  entry: DailyLogEntry;
  types: readonly DailyLogType[];
  groups: readonly CheckInGroup[];
  /** Where the phone is. */
  here: CheckInPlace;
  empSK: number;
  /** 2 when the screen was opened by a check-in, 1 when by a list. */
  origin: number;
  now: Date;
}

export const noGroup = '-';

/** The times that an entry has, by its `n6`. */
const timesOfKind = ['both', 'start', 'end'] as const;
const wholeDay = { startTime: '09:00', endTime: '17:30' };

export function isEvent({ n8 }: DailyLogEntry): boolean {
  return n8 !== entryKinds.checkIn;
}

export function isNew({ syskey, id }: DailyLogEntry): boolean {
  return !syskey && !id;
}

/** An entry as a list hands it over, with its day and its times written as they are saved. */
export function openedEntry(data: DailyLogEntry): DailyLogEntry {
  const entry = dailyLogEntry(data);
  const [t3, t4, t13, t14] = [entry.t3, entry.t4, entry.t13, entry.t14].map((time) =>
    clockTime(time) ? timeFormat(clockTime(time)) : time,
  );
  return { ...entry, t1: entry.t1.split('/').reverse().join(''), t3, t4, t13, t14 };
}

/** The draft that an entry opens with. A new event is proposed for the next hour. */
export function draftOf(entry: DailyLogEntry, now: Date): EntryDraft {
  const { t1, t3, t4, t6, t17, t18, n2, n13, n16 } = entry;
  const onsite = timesOfKind[onsiteKind(entry.type) || entry.n6] ?? 'both';
  return {
    day: formDay(t1),
    allDay: isEvent(entry) && n13 === 1,
    ...timesOf(entry, now),
    times: onsite === 'both' && t3 && !t4 ? 'start' : onsite,
    description: typedText(t6),
    type: n2,
    group: n16 ? String(n16) : '',
    startPhoto: t17.trim(),
    endPhoto: t18.trim(),
  };
}

/** An event ends an hour after a new start. */
export function startingAt(startTime: string): Pick<EntryDraft, 'startTime' | 'endTime'> {
  return { startTime, endTime: timeAt((secondsOf(startTime)! / 60 + 60) % (24 * 60)) };
}

/**
 * The first end that the clock offers; nothing where it offers all. Who forgets PM would log a morning's work until the next
 * morning. From eleven on, the proposed end is past noon anyway, and a shift may last until midnight.
 */
export function earliestEnd(draft: EntryDraft): string | undefined {
  const { startTime, times } = draft;
  if (times !== 'both' || !startTime || startTime >= '11:00' || nightsOf(draft)) return undefined;
  // A full hour, or the clock would move the minutes of whoever turns past the start.
  return `${startTime.slice(0, 2)}:00`;
}

/** The end that was meant: who chooses 7 AM for work from then on has forgotten PM. */
export function meantEnd(draft: EntryDraft, endTime: string): string {
  const lacksPm = earliestEnd(draft) && endTime <= draft.startTime;
  return lacksPm ? timeAt(secondsOf(endTime)! / 60 + 12 * 60) : endTime;
}

/** An event that does not take all day any more has the times that it was opened with. */
export function allDayChange(allDay: boolean, entry: DailyLogEntry, now: Date): Partial<EntryDraft> {
  return allDay ? { allDay } : { allDay, ...timesOf(entry, now) };
}

/** Coming to a site and leaving it have one time each, which is now. */
export function typeChange({ syskey: type, t2: name }: DailyLogType, now: Date): Partial<EntryDraft> {
  const times = timesOfKind[onsiteKind(name)];
  const time = clockTimeOf(now);
  if (times === 'both') return { type, times };
  return { type, times, startTime: times === 'start' ? time : '', endTime: times === 'end' ? time : '' };
}

/** The name of the chosen group. Where the list lacks it, it is the one that the entry came with. */
function groupName({ group }: EntryDraft, entry: DailyLogEntry, groups: readonly CheckInGroup[]): string {
  return group === noGroup ? '' : (groups.find(({ key }) => String(key) === group)?.name ?? entry.t16);
}

/** The name of an entry's class group, as far as it is known. Check-ins hold the group's key where others hold its name. */
export function classNameOf(
  { n16, t10, t16 }: Pick<DailyLogEntry, 'n16' | 't10' | 't16'>,
  groups: readonly CheckInGroup[],
): string {
  const isName = (text: string) => text !== String(n16) && !/^(-|(in)?valid)?$/.test(text);
  return groups.find(({ key }) => key === n16)?.name ?? [t16, t10].find(isName) ?? noGroup;
}

/** The record that the server gets. */
export function recordOf(mode: SaveMode, draft: EntryDraft, circumstances: Circumstances): SavedEntry {
  const { entry, types, groups, empSK, origin } = circumstances;
  const type = types.find(({ syskey }) => syskey === draft.type)?.t2 ?? (draft.type === entry.n2 ? entry.type : '');
  const name = groupName(draft, entry, groups);
  const stamps = isEvent(entry) ? ofEvent(draft, circumstances) : ofCheckIn(mode, draft, circumstances);
  const group = {
    save: { t10: name, t16: name },
    checkIn: { t16: draft.group },
    start: { t16: draft.group },
    end: isNew(entry) ? { t16: draft.group } : { t10: draft.group, t16: '' },
  }[mode];
  return {
    recordStatus: 1,
    syskey: entry.syskey,
    n1: empSK,
    n3: 0,
    n5: 1,
    n8: entry.n8,
    t8: entry.t8,
    ...stamps,
    ...group,
    t6: draft.description.replaceAll('\n', '<br>'),
    t13: stamps.t3,
    t14: stamps.t4,
    t15: stamps.t15 || stamps.t7,
    t17: attachmentName(draft.startPhoto),
    t18: attachmentName(draft.endPhoto),
    n2: (type !== '-' && draft.type) || '',
    n6: type || draft.type !== entry.n2 ? onsiteKind(type) : entry.n6,
    n15: entry.n15 === 2 ? 2 : origin,
    n16: number(draft.group),
    ...(mode === 'end' && { n18: 1 }),
  };
}

/** When and where an entry began and ended. */
type Stamps = Pick<SavedEntry, 't1' | 't2' | 't3' | 't4' | 't7' | 't15' | 'n9' | 'n10' | 'n11' | 'n12' | 'n13'>;

function ofEvent(draft: EntryDraft, { entry, now }: Circumstances): Stamps {
  const { startTime, endTime } = draft.allDay ? wholeDay : draft;
  const hasEnd = endTime && (draft.allDay || draft.times !== 'start');
  const days = Math.max(0, differenceInCalendarDays(parseISO(entry.t2), parseISO(entry.t1)) || 0);
  const opened = draftOf(entry, now);
  // An entry may be older than the rule for nights: with the same times it takes as many days as before.
  const staysAsLong = !isNew(entry) && spanOf(draft) === spanOf(opened);
  const nights = staysAsLong ? days : Math.max(0, days - nightsOf(opened)) + nightsOf(draft);
  const lastDay = addDays(parseISO(draft.day), nights);
  return {
    ...placesOf(entry),
    t1: recordDay(draft.day),
    t2: isValid(lastDay) ? recordDayOf(lastDay) : '',
    t3: timeFormat(startTime || clockTimeOf(now)),
    t4: hasEnd ? timeFormat(endTime) : '',
    n13: draft.allDay ? 1 : 0,
  };
}

function spanOf({ allDay, times, startTime, endTime }: EntryDraft): string {
  return JSON.stringify([allDay, times, startTime, endTime]);
}

/** An end at or before the start is the next morning's. */
function nightsOf({ allDay, times, startTime, endTime }: EntryDraft): number {
  return !allDay && times === 'both' && endTime && endTime <= startTime ? 1 : 0;
}

function ofCheckIn(mode: SaveMode, draft: EntryDraft, { entry, here, now }: Circumstances): Stamps {
  const { t1, t2, t3, t4, t13, t14, n13 } = entry;
  const [day, clock] = [recordDayOf(now), shownTimeOf(now)];
  const place = here.name || unknownPlace;
  const [latitude = null, longitude = null] = [here.latitude, here.longitude];
  const kept = { ...placesOf(entry), t1, t2: t2 || t1, t3: t3 || t13 || clock, t4: t4 || t14, n13 };
  switch (mode) {
    case 'checkIn':
    case 'start':
      return { ...kept, t1: day, t2: day, t3: clock, t7: place, n9: latitude, n10: longitude, n11: 0, n12: 0 };
    case 'end':
      // A check-in with a class group ends where it began.
      return { ...kept, t2: t1, t4: clock, t15: Number(draft.group) ? '' : place, n11: latitude, n12: longitude };
    case 'save':
      return t13 || t14 ? kept : { ...kept, t7: place, n9: latitude ?? '', n10: longitude ?? '' };
  }
}

function placesOf({ t7, t14, t15, n9, n10, n11, n12 }: DailyLogEntry) {
  return { t7, t15: t14 && t15, n9: n9 || '', n10: n10 || '', n11: n11 || null, n12: n12 || null } as const;
}

function timesOf(entry: DailyLogEntry, now: Date): Pick<EntryDraft, 'startTime' | 'endTime'> {
  if (isEvent(entry) && entry.n13 === 1) return wholeDay;
  if (!isNew(entry) || entry.t3) return { startTime: clockTime(entry.t3), endTime: clockTime(entry.t4) };
  return startingAt(roundedTime(clockTimeOf(now), 15));
}

/** The `n6` of a type. */
function onsiteKind(typeName: string): number {
  return ['Onsite In', 'Onsite Out'].indexOf(typeName) + 1;
}
