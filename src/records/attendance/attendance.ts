import { flag, number, oneOf, optional, type Reader, reader, record, text } from '../reader.ts';
import { serviceReply } from '../account/session.ts';

export const inOut = oneOf(['In', 'Out'], 'Out');
export type InOut = ReturnType<typeof inOut>;

/** What the server expects next; nothing in particular when empty. */
export type NextAction = 'in' | 'out' | '';

const clock = record({ ...serviceReply.fields, t1: text });

/**
 * Reads what a server says of somebody's last record. Without any record there is only the clock in `t1`, or nothing at all:
 * that is an answer too. A refusal, which has words in place of the clock, is none.
 */
export function ofLastRecord<T>(read: Reader<T>, isThere: (last: T) => boolean): Reader<T> {
  return reader(read, (value) => {
    if (value === null || value === '') return true;
    if (!clock.fits(value)) return false;
    if (isThere(read(value))) return true;
    const { state, msgDesc, t1, ...rest } = clock(value);
    return /[1-9]/.test(t1) || ((state || !msgDesc) && Object.values(rest).every((field) => Number(field) === 0));
  });
}

/** The last attendance record, as the server knows it, and the server's clock. */
export interface LastRecord {
  /** Today on the server, "yyyyMMdd". */
  today: string;
  /** The server's time of day, "HH:mm". */
  clock: string;
  /** The day of the record, "yyyyMMdd"; empty or zeros without one. */
  day: string;
  kind: InOut;
}

const numbered = record({ t1: text, t2: text, t3: text, t5: text });

/** Each operation tells the day and the kind in these two fields, though not in the same order. */
function lastRecordIn(dayField: 't3' | 't5', kindField: 't3' | 't5'): Reader<LastRecord> {
  const read = reader((value): LastRecord => {
    const { t1: today, t2: clock, [dayField]: day, [kindField]: kind, ...rest } = numbered(value);
    return { ...rest, today, clock, day, kind: inOut(kind) };
  });
  return ofLastRecord(read, ({ day }) => !!day);
}

/** As it comes with the home data. */
export const lastRecord = lastRecordIn('t3', 't5');
/** As it comes when it is asked for by itself. */
export const dayStatus = lastRecordIn('t5', 't3');

/** The end of a shift, "HH:mm": midnight is "00:00", also where it comes as "24:00". */
export const shiftEnd = reader((value) => text(value).replace(/^24/, '00'), text.fits);

/** Whether times may be taken now at a type of place. */
export const serverTimeReply = record({
  ...serviceReply.fields,
  /** The server's time of day, "HH:mm"; a refusal may come without it. */
  t1: text,
});

/** The answer to a time in or out. */
export const inOutReply = record({
  ...serviceReply.fields,
  /** Without it nobody knows whether the time is recorded. */
  state: optional(flag),
  /** What the server expects next. */
  msgCode: optional(oneOf(['in', 'out'], '')),
});
export type InOutReply = ReturnType<typeof inOutReply>;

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

/** A time in together with the time out that closed it, as the server lists it. */
export const attendanceRecord = record({
  /** The keys of the record and of its time out; the latter is 0 while there is none. */
  syskey: number,
  outsyskey: number,
  /** Day ("yyyyMMdd") and time of the time in; eight zeros and empty without one. */
  t1: text,
  t2: text,
  /** Day and time of the time out. */
  t3: text,
  t4: text,
  /** The hours worked. */
  t5: text,
  /** The place texts, and the names of the places' types. */
  locationin: text,
  locationout: text,
  typeIn: text,
  typeOut: text,
  /** The positions in degrees. */
  inlat: number,
  inlng: number,
  outlat: number,
  outlng: number,
  /** File names of the photos; empty without one. */
  inupload: text,
  outupload: text,
});
export type AttendanceRecord = ReturnType<typeof attendanceRecord>;

/** A time in or out whose position matched no registered place. */
export const unregisteredCheckin = record({
  syskey: number,
  /** The day, "yyyyMMdd", and the time, "h:mm AM". */
  t1: text,
  t2: text,
  /** 1 for a time in, 2 for a time out. */
  n3: number,
  /** The place texts of a time in and of a time out. */
  locationin: text,
  locationout: text,
  /** The key of whose time it is. */
  n5: number,
  /** Both go back with the place that it is given. */
  n1: number,
  insyskey: number,
});
export type UnregisteredCheckin = ReturnType<typeof unregisteredCheckin>;
