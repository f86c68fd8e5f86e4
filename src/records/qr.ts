import type { UserData } from './session';

/** A value in a QR code. Anybody can make a code, so it may be a number where a text belongs. */
type Value = string | number;

/** What a QR code says. `type` tells what it is for, and so which of the other fields it has. */
export interface QrPayload {
  type: number;
  /** The tenant code. */
  domain?: Value;
  /** The key of an employee, of an office QR record or of a sign-in on a web page. */
  syskey?: Value;
  /** The key, the name and the kind of a chat group. */
  t17?: Value;
  t2?: Value;
  t20?: Value;
  /** The app's identifier. */
  t3?: Value;
  /** A place, with its position on a group's code. */
  locname?: Value;
  lat?: Value;
  lng?: Value;
  /** The address of a server. */
  urlname?: Value;
}

/** What an administrator's phone shows the office QR code for. */
export interface QrDisplaySettings {
  /** The administrator's user ID and name; answers find the display by the ID. */
  t1: string;
  t2: string;
  /** The name and the type of the place. */
  t6: string;
  t7: string;
  /** The administrator's key. */
  n1: number;
  /** Latitude, longitude and key of the place. */
  n4: number;
  n5: number;
  n6: number | string;
  /** 0 for times in and out, 1 for check-ins. */
  n7: number;
  n8: number;
  /** 0 when employees are asked to confirm on their phones. */
  n9: number;
  /** How long a confirmation shows, in units of two seconds. */
  n10: number;
  domain: string;
}

/** What stands behind an office QR code on the server. */
export interface OfficeQrRecord extends QrDisplaySettings {
  syskey: number;
  /** The app's identifier. */
  t3: string;
  /** Day ("yyyyMMdd") and time of the scan. */
  t4: string;
  t5: string;
  /** 1 when the server has recorded the attendance with the scan. */
  n2?: number;
  /** The action: "IN" or "OUT". */
  flag?: string;
}

/** An attendance that was made by QR code: of an office QR record all, of others what shows and what is to be sent. */
export interface QrAttendance extends Partial<Omit<OfficeQrRecord, 'n4' | 'n5'>> {
  t4: string;
  t5: string;
  t6: string;
  n4: number | string;
  n5: number | string;
  flag: string;
  /** The key of the administrator who has scanned the employee's code. */
  scanderSys?: number;
}

/** Whose attendance it is. */
export type QrPerson = Pick<UserData, 'userId' | 'userName' | 'position' | 't2'> &
  Partial<Pick<UserData, 'attID' | 'empSK'>>;

/** Reads a scanned text as a code of the app's form: JSON, which some print with single quotes. */
export function readQr(text: string): QrPayload | undefined {
  const code = parse(text) ?? parse(text.replaceAll("'", '"'));
  if (typeof code !== 'object' || code === null) return undefined;
  const plain = Object.entries(code).filter(([, value]) => ['number', 'string'].includes(typeof value));
  const fields = Object.fromEntries(plain) as Partial<QrPayload>;
  return { ...fields, type: Number(fields.type) };
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
