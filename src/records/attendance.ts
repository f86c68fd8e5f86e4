export type InOut = 'In' | 'Out';

/** What the server expects next; nothing in particular when empty. */
export type NextAction = 'in' | 'out' | '';

/** The last attendance record, as the server knows it, and the server's clock. */
export interface LastRecord {
  /** Today on the server, "yyyyMMdd". */
  t1: string;
  /** The server's time of day, "HH:mm". */
  t2: string;
  /** The day of the record, "yyyyMMdd". */
  t3: string;
  /** The kind of the record. */
  t5: InOut;
}

/** One time in or time out, without the session fields that travel with it. */
export interface InOutRecord {
  /** The user's key. */
  t1: string;
  /** The user's attendance ID. */
  t2: string;
  /** The day, "yyyyMMdd". */
  t3: string;
  /** The time of day, "HH:mm:ss". */
  t4: string;
  t5: InOut;
  /** The registered place; "0" for any other. */
  locationSK: string;
  /** Latitude and longitude with six decimals. */
  n7: string;
  n8: string;
  /** The name of the place, which the user may have typed. */
  t8: string;
  t9: 'Other';
  /** 1 when several registered places matched the position, 0 when one did. */
  countcheck?: 0 | 1;
  /** Only on a missed time out: "1" as it was proposed, "2" changed by the user. */
  status?: '1' | '2';
  /** File name of the photo; empty without one. */
  t6: string;
}

/** A time in or out as lists hand it to the screen that shows it in full. */
export interface InOutDetail {
  /** The time of day, "HH:mm" or already "h:mm AM". */
  time: string;
  inouttext: string;
  /** File name of the photo; empty without one. */
  imagename: string;
  locname: string;
  lat: number | string;
  lng: number | string;
}
