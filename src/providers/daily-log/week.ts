import { format, isValid, parseISO } from 'date-fns';
import { removeInvalidChar } from '@/providers/daily-log/word-mask';
import { type ListQuestion, rowsIn } from '@/providers/lists/server-list';
import { secondsOf, shownDay } from '@/providers/texts/time-texts';
import type { InOutDetail } from '@/records/attendance/attendance';
import { decisionOn, entryKinds, type MyDayRow, myDayRow } from '@/records/attendance/daily-log';
import { splitPlace, unregistered } from '@/records/attendance/place-text';

/** One day of a week's list. */
export interface MyDayGroup {
  /** The day as "dd/MM/yyyy" and its weekday as "Mon" or "Monday"; both are empty for rows that name no day. */
  t1: string;
  day: string;
  data: MyDayRow[];
}

/** What a week is to show first: a day, or an entry by its time on that day. */
export type InView = Pick<MyDayRow, 't1'> & Partial<Pick<MyDayRow, 't3'>>;

/** Asks for somebody's week: 0 is this one, 1 the one before. */
export function weekQuestion(empSK: number | undefined, week: number, callSite: number): ListQuestion<MyDayRow> {
  const fields = { t1: empSK, n1: week };
  return { operation: 'serviceAttendance/readMyDay', fields, reply: rowsIn('dataList1', myDayRow), callSite };
}

/** A week as it is read: the server's rows and those that wait on this phone, day by day. */
export function weekOf(rows: readonly MyDayRow[], unsent: readonly MyDayRow[] = []): MyDayGroup[] {
  return groupByDay(merge(rows, unsent).map(unmasked));
}

/** A row with its description as it was written. */
export function unmasked(row: MyDayRow): MyDayRow {
  return { ...row, t6: removeInvalidChar(row.t6) };
}

/** An unsent change stands in the place of its entry, or beside it once an officer has decided on that. */
function merge(rows: readonly MyDayRow[], unsent: readonly MyDayRow[]): MyDayRow[] {
  const isReplaced = (row: MyDayRow) =>
    kindOfRow(row) === 'entry' && !decisionOn(row) && unsent.some(({ syskey }) => syskey && syskey === row.syskey);
  return [...unsent, ...rows.filter((row) => !isReplaced(row))];
}

/** The earliest day comes first, and in it the earliest row. What tells no day or no time comes last. */
export function groupByDay(rows: readonly MyDayRow[], weekday: 'EEE' | 'EEEE' = 'EEE'): MyDayGroup[] {
  const days = [...new Set(rows.map(({ t1 }) => t1))];
  return [...days.filter(isDay).sort(), ...days.filter((day) => !isDay(day))].map((day) => ({
    t1: isDay(day) ? shownDay(day) : '',
    day: isDay(day) ? format(parseISO(day), weekday) : '',
    data: rows.filter(({ t1 }) => t1 === day).sort((one, other) => rank(one) - rank(other)),
  }));
}

/** What a row stands for; nothing when it makes no sense. */
export function kindOfRow({ n17, n8, t5 }: MyDayRow): 'In' | 'Out' | 'entry' | 'calendar' | undefined {
  if (n8 === entryKinds.calendar) return 'calendar';
  if (n17 === 1) return 'entry';
  return n17 === 0 && (t5 === 'In' || t5 === 'Out') ? t5 : undefined;
}

/** The row of a time in or out, in full. */
export function inOutDetail(row: MyDayRow): InOutDetail {
  const [place, lat, lng] =
    row.t5 === 'In' ? [row.locationin, row.inlat, row.inlng] : [row.locationout, row.outlat, row.outlng];
  const locname = splitPlace(place).name || unregistered;
  return { time: startTime(row), inouttext: row.t5, imagename: row.t7, locname, lat, lng };
}

function startTime({ n17, t2, t3, t4, t5 }: MyDayRow): string {
  if (n17 !== 0) return t3;
  return t5 === 'In' ? t2 : t4;
}

function rank(row: MyDayRow): number {
  return secondsOf(startTime(row)) ?? Number.MAX_SAFE_INTEGER;
}

function isDay(text: string): boolean {
  return /^\d{8}$/.test(text) && isValid(parseISO(text));
}
