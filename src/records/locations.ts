/** A place that the tenant has registered, as its server lists it. */
export interface CheckinLocation {
  syskey: number;
  /** The place's name. */
  t1: string;
  /** The address. */
  t6?: string;
  /** The key and the name of the place's type. */
  n1: number;
  t7: string;
  /** Latitude and longitude in degrees. */
  n2: number;
  n3: number;
  /** How far from there a position still counts as being at the place, in degrees of latitude and of longitude. */
  n4: number;
  /** 0 for a place of attendance, 1 for that of a group. */
  n5: 0 | 1;
  createdate: string;
  modifieddate: string;
}

/** A kind of registered place: its key and its name. */
export interface LocationType {
  syskey: number;
  t1: string;
}

/** What the phone tells of a registered place that a position lies at. */
export interface MatchedPlace {
  syskey: string;
  t1: string;
  n1: number;
  n2: number;
  n3: number;
}

/** A position that the tenant server has recorded of an employee. */
export interface LatestRecord {
  t4: string;
  /** 1 for the records that count most. */
  n2: number | string;
  /** Latitude and longitude; 0 without a position. */
  n7: number | string;
  n8: number | string;
}

/** A check-in activity as the tenant server lists it: where it began and, when it has ended, where that was. */
export interface TrackingRecord {
  /** The days of its start and its end, "yyyyMMdd". */
  t1: string;
  t2: string;
  /** The time of day, as it shows. */
  t3: string;
  /** The description: its lines are parted by "<br>", its Myanmar text may be in either encoding. */
  t6?: string;
  /** The places of its start and its end. */
  t7: string;
  t15: string;
  /** The times of its start and its end; the latter is empty while the activity goes on. */
  t13: string;
  t14: string;
  /** 1 for the points of a route that count most. */
  n2: number | string;
  /** Latitude and longitude of the start and of the end; 0 without a position. */
  n9: number | string;
  n10: number | string;
  n11: number | string;
  n12: number | string;
}
