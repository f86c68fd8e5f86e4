import { number, record, text } from '../reader.ts';

/** A day on which members of a group have checked in. */
export const trackingDayCount = record({
  /** The day as "yyyyMMdd". */
  t1: text,
  /** How many check-ins it has. */
  n1: number,
});
export type TrackingDayCount = ReturnType<typeof trackingDayCount>;

/** Such a day as its list shows it: `t1` is in words there, and `dateorg` is the day as it came. */
export type ReportDay = TrackingDayCount & { dateorg: string };

/** One check-in with a group, as the report of its day lists it. */
export const groupCheckIn = record({
  empName: text,
  /** The time, "h:mm AM". */
  t13: text,
  /** The place: its name, latitude and longitude. */
  t7: text,
  n9: number,
  n10: number,
  /** The server's verdict: "valid" or "invalid". */
  t16: text,
});
export type GroupCheckIn = ReturnType<typeof groupCheckIn>;

/** One dated class of a group's timetable. */
export const classScheduleEntry = record({
  syskey: number,
  /** The day as "yyyyMMdd". */
  t1: text,
  /** Its weekday: the English name in capitals, and the key from 1 for Sunday to 7 for Saturday. */
  t2: text,
  n3: number,
  /** Start and end as "HH:mm"; seconds may follow. */
  t3: text,
  t4: text,
  /** The key of the group. */
  n4: number,
});
export type ClassScheduleEntry = ReturnType<typeof classScheduleEntry>;

/** A reference of the tenant, which the server calls a job. */
export const jobReference = record({
  syskey: number,
  /** Its code, its description and the ID of its project. */
  t1: text,
  t2: text,
  t3: text,
});
export type JobReference = ReturnType<typeof jobReference>;

/** Ties a reference to a registered place for a period. */
export const referenceSchedule = record({
  syskey: number,
  /** The reference: its code and its key. */
  t1: text,
  n1: number,
  /** The first and the last day as "yyyyMMdd"; without a last one it ends on the first. */
  t2: text,
  t3: text,
  /** Start and end, by the 24-hour clock and yet with "AM" or "PM": "14:30 PM". */
  t4: text,
  t5: text,
  /** The place: its name and its key, 0 for none. */
  t6: text,
  n3: number,
  /** The key of who saved it. */
  n2: number,
});
export type ReferenceSchedule = ReturnType<typeof referenceSchedule>;
