import { trackingRecord } from './locations.ts';
import { flag, number, oneOf, optional, record, text } from '../reader.ts';

/** What an entry is, as its `n8` tells. */
export const entryKinds = { checkIn: 0, event: 1, calendar: 3 } as const;

/** One item of somebody's daily log, as the tenant server lists it: an event, or a check-in with its two stamps. */
export const dailyLogEntry = record({
  ...trackingRecord.fields,
  syskey: number,
  /** The time of its end, "h:mm AM"; empty while a check-in goes on. */
  t4: text,
  /** A reference, which is only handed on. */
  t8: text,
  /** The class group. `t16` holds its name or its key, or "valid" or "invalid" on a tracking record. */
  t10: text,
  t16: text,
  n16: number,
  /** The day on which it was made, "yyyyMMdd". */
  t11: text,
  /** File names of the photos of its start and its end. */
  t17: text,
  t18: text,
  /** The owner: key, ID and name. */
  n1: number,
  userId: text,
  userName: text,
  /** The key and the name of its type. */
  n2: number,
  type: text,
  /** 1 for the type "Onsite In", 2 for "Onsite Out". */
  n6: number,
  /** One of `entryKinds`. */
  n8: number,
  /** On an event 1 for all day; on a check-in the job that it belongs to. */
  n13: number,
  /** 2 when it began as a check-in, 1 when it began in a list. */
  n15: number,
  /** 2 when it is approved, 3 when it is rejected, and by whom. */
  n19: number,
  approveby: text,
  /** Only while it waits on this phone: its key there, how it stands, and why its server does not accept it. */
  id: optional(number),
  standing: optional(oneOf(['sending', 'waiting', 'notKept', 'refused', 'unanswered'], undefined)),
  refusal: optional(text),
});
export type DailyLogEntry = ReturnType<typeof dailyLogEntry>;

/** An entry as its owner saves it. A number that there is none of travels as an empty text or as null. */
export interface SavedEntry
  extends
    Pick<DailyLogEntry, 'syskey' | 't1' | 't2' | 't3' | 't4' | 't6' | 't7' | 't8' | `t1${3 | 4 | 5 | 6 | 7 | 8}`>,
    Pick<DailyLogEntry, 'n1' | 'n6' | 'n8' | 'n13' | 'n15' | 'n16'>,
    Record<'n2' | 'n9' | 'n10' | 'n11' | 'n12', number | '' | null> {
  recordStatus: 1;
  t10?: string;
  n3: 0;
  n5: 1;
  /** Marks the save that ends a check-in. */
  n18?: 1;
}

/** A type of entry: its key and its name. */
export const dailyLogType = record({ syskey: number, t2: text });
export type DailyLogType = ReturnType<typeof dailyLogType>;

/** One row of somebody's week: an entry of their daily log, an event of their calendar, or a time in or out. */
export const myDayRow = record({
  ...dailyLogEntry.fields,
  /** 0 for a time in or out. Its time is `t2` or `t4`, and `t7` is its photo. */
  n17: number,
  /** "In" or "Out". */
  t5: text,
  /** The places of a time in and of a time out; a remark may follow after "|". */
  locationin: text,
  locationout: text,
  inlat: number,
  inlng: number,
  outlat: number,
  outlng: number,
});
export type MyDayRow = ReturnType<typeof myDayRow>;

/** One day of an event in the phone's calendar. */
export const calendarImportItem = record({
  /** The title and the place. */
  t1: text,
  t2: text,
  /** True for all day. */
  t3: flag,
  /** The time and the day of its start, "h:mm AM" and "yyyyMMdd". */
  t4: text,
  t5: text,
  /** Those of its end. */
  t6: text,
  t7: text,
});
export type CalendarImportItem = ReturnType<typeof calendarImportItem>;

/** What an officer has decided on an entry; nothing while it waits. */
export function decisionOn({ n19 }: Pick<DailyLogEntry, 'n19'>): 'approved' | 'rejected' | undefined {
  return n19 === 2 ? 'approved' : n19 === 3 ? 'rejected' : undefined;
}
