import { lastRecord, shiftEnd } from '../attendance/attendance.ts';
import { menuItem } from './menu.ts';
import { anything, flag, list, number, optional, record, text } from '../reader.ts';
import { serviceReply } from '../account/session.ts';

/** The tenant's rules for time in, time out and check-in. */
const attendanceFlags = record({
  /** Folders of check-in and of time in/out photos on the file store. */
  checkInlink: text,
  timeInlink: text,
  /** Whether a check-in, and a time in or out, may have a photo. */
  flagcheckin: flag,
  flagtimein: flag,
  apaflag: optional(anything),
  /** Whether the user's shift has an end, and that end as "HH:mm". */
  shifttimeoutflag: flag,
  shifttimeout: shiftEnd,
  /** Whether users are reminded between `start` and `end`, as "HHmmss"; `end` also ends the office day. */
  reminderflag: flag,
  start: text,
  end: text,
  /** Whether an automatic time in/out is offered. */
  autoTimeIn: flag,
  /** "true" on a working day. */
  msgDesc: text,
  /** False while today's work is not done with. */
  state: flag,
});
export type AttendanceFlags = ReturnType<typeof attendanceFlags>;

/** How many requests wait for the user's decision; none unless `state` is true. */
export const approvalCount = record({ state: flag, totalCount: number });

/** How many requests of their own the user is to look at. */
export const requestCount = record({ totalcount: number });

/** Everything that the home screen shows, in one reply. A server may leave parts out. */
export const homeServiceData = record({
  ...serviceReply.fields,
  /** False ends the session; a reply that says neither is a failure, and ends nothing. */
  state: optional(flag),
  lastrecord: optional(lastRecord),
  flag: optional(attendanceFlags),
  menudata: optional(list(menuItem)),
  footer: optional(list(record({ submenu: list(menuItem) }))),
  approvalnoticount: record({
    ...approvalCount.fields,
    /** The counts on the team tile. */
    t1: number,
    pageSize: number,
  }),
  requestnoticount: requestCount,
});
export type HomeServiceData = ReturnType<typeof homeServiceData>;

/** The footer's two rows, each with the entry that leads to the other. */
export const footer = record({ data1: list(menuItem), data2: list(menuItem) });
export type FooterRows = ReturnType<typeof footer>;
