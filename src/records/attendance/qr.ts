import { flag, key, number, oneOf, optional, parseJson, reader, record, text } from '../reader.ts';
import type { UserData } from '../account/session.ts';

/** What a QR code says. `type` tells what it is for, and so which of the other fields it has. */
const qrPayload = record({
  type: number,
  /** The tenant code. */
  domain: optional(text),
  /** The key of an employee, of an office QR record or of a sign-in on a web page. */
  syskey: optional(key),
  /** The key, the name and the kind of a chat group. */
  t17: optional(number),
  t2: optional(text),
  t20: optional(key),
  /** The app's identifier. */
  t3: optional(text),
  /** A place, with its position on a group's code. */
  locname: optional(text),
  lat: optional(number),
  lng: optional(number),
  /** The address of a server. */
  urlname: optional(text),
});
export type QrPayload = ReturnType<typeof qrPayload>;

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

/** "IN" or "OUT"; empty where a server says neither. */
const action = reader((value) => ['IN', 'OUT'].find((known) => known === text(value).toUpperCase()) ?? '');

/** What stands behind an office QR code on the server: the display's settings, and what came of the scan. */
export const officeQrRecord = record({
  /** Above 0 when the code is known. */
  syskey: number,
  t1: text,
  /** Day ("yyyyMMdd") and time of the scan. */
  t4: text,
  t5: text,
  t6: text,
  /** 1 when the server has recorded the attendance with the scan. */
  n2: number,
  n4: number,
  n5: number,
  n6: key,
  n7: oneOf([0, 1], 'unknown'),
  n9: oneOf([0, 1], 'unknown'),
  /** What it is for, or what was recorded. */
  flag: action,
});
export type OfficeQrRecord = ReturnType<typeof officeQrRecord>;

/** An attendance that was made by QR code: of an office QR record all, of others what shows and what is to be sent. */
export interface QrAttendance extends Partial<OfficeQrRecord> {
  t4: string;
  t5: string;
  t6: string;
  n4: number;
  n5: number;
  flag: string;
  /** How long it shows on the office's display, in units of two seconds. */
  n10?: number;
  /** The key of the administrator who has scanned the employee's code. */
  scanderSys?: number;
}

/** The answer about one attendance at an office QR code. It reaches every phone; each picks its own. */
export const qrResponse = record({
  /** False when the attendance was refused: `t1` then says why. */
  flag: flag,
  t1: text,
  /** The employee: attendance ID, name, position and photo. */
  t2: text,
  t3: text,
  t4: text,
  t9: text,
  /** The user ID of the administrator whose phone shows the code, and the tenant code of both. */
  t6: text,
  domain: optional(text),
  /** What was recorded, on which day ("yyyyMMdd") and at what time. */
  t12: text,
  t13: text,
  t14: text,
  /** 1 for a check-in. */
  n7: number,
});
export type QrResponse = ReturnType<typeof qrResponse>;

const employeeOfCode = record({
  /** False when there is none. */
  flag: flag,
  empsyskey: number,
  empSyskey: number,
  empID: text,
  /** Name, attendance ID and photo. */
  t2: text,
  t3: text,
  t19: text,
  position: text,
  /** The last time in or out: "In" or "Out". */
  t4: text,
  /** Today ("yyyyMMdd") and the time of day. */
  t5: text,
  t6: text,
});

/** An employee, as the server finds them by the key in their code. Servers spell the key's field in two ways. */
export const foundEmployee = reader((value) => {
  const found = employeeOfCode(value);
  return { ...found, empsyskey: found.empsyskey || found.empSyskey };
}, employeeOfCode.fits);
export type FoundEmployee = ReturnType<typeof foundEmployee>;

/** What a server says of the code on a web page. */
export const webCodeCheck = record({
  /** Above 0 when the code can be signed in with; `t1` says why otherwise. */
  empsyskey: number,
  empID: text,
  t1: text,
});
export type WebCodeCheck = ReturnType<typeof webCodeCheck>;

/** Whose attendance it is. */
export type QrPerson = Pick<UserData, 'userId' | 'userName' | 'position' | 't2'> &
  Partial<Pick<UserData, 'attID' | 'empSK'>>;

/** Reads a scanned text as a code of the app's form: JSON, which some print with single quotes. */
export function readQr(scanned: string): QrPayload | undefined {
  const code = parse(scanned) ?? parse(scanned.replaceAll("'", '"'));
  return qrPayload.fits(code) ? qrPayload(code) : undefined;
}

function parse(json: string): unknown {
  try {
    return parseJson(json);
  } catch {
    return undefined;
  }
}
