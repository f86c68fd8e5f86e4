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

/** What the phone tells of a registered place that a position lies at. */
export interface MatchedPlace {
  syskey: string;
  t1: string;
  n1: number;
  n2: number;
  n3: number;
}
