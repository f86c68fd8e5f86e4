import { number, optional, record, text } from '../reader.ts';

/** A place that the tenant has registered, as its server lists it. */
export const checkinLocation = record({
  syskey: number,
  /** The place's name. */
  t1: text,
  /** The address. */
  t6: optional(text),
  /** The key and the name of the place's type. */
  n1: optional(number),
  t7: text,
  /** Latitude and longitude in degrees. */
  n2: number,
  n3: number,
  /** How far from there a position still counts as being at the place, in degrees of latitude and of longitude. */
  n4: optional(number),
  /** 0 for a place of attendance, 1 for that of a group; a place without it is neither. */
  n5: optional(number),
  createdate: text,
  modifieddate: text,
});
export type CheckinLocation = ReturnType<typeof checkinLocation>;

/** A kind of registered place: its key and its name. */
export const locationType = record({
  syskey: number,
  t1: text,
});
export type LocationType = ReturnType<typeof locationType>;

/** What the phone tells of a registered place that a position lies at. */
export interface MatchedPlace {
  syskey: string;
  t1: string;
  n1: number;
  n2: number;
  n3: number;
}

/** A position that the tenant server has recorded of an employee. */
export const latestRecord = record({
  t4: text,
  /** 1 for the records that count most. */
  n2: number,
  /** Latitude and longitude; 0 without a position. */
  n7: number,
  n8: number,
});
export type LatestRecord = ReturnType<typeof latestRecord>;

/** A check-in activity as the tenant server lists it: where it began and, when it has ended, where that was. */
export const trackingRecord = record({
  /** The days of its start and its end, "yyyyMMdd". */
  t1: text,
  t2: text,
  /** The time of day, as it shows. */
  t3: text,
  /** The description: its lines are parted by "<br>", its Myanmar text may be in either encoding. */
  t6: text,
  /** The places of its start and its end. */
  t7: text,
  t15: text,
  /** The times of its start and its end; the latter is empty while the activity goes on. */
  t13: text,
  t14: text,
  /** 1 for the points of a route that count most. */
  n2: number,
  /** Latitude and longitude of the start and of the end; 0 without a position. */
  n9: number,
  n10: number,
  n11: number,
  n12: number,
});
export type TrackingRecord = ReturnType<typeof trackingRecord>;
