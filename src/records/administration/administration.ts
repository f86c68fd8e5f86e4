import { key, number, record, text } from '../reader.ts';

/** Somebody whom others report to. */
export const reportingOfficerEntry = record({ parentid: key, roName: text, roID: text });
export type ReportingOfficerEntry = ReturnType<typeof reportingOfficerEntry>;

/** Somebody who reports to an officer. */
export const underRoEmployee = record({ empName: text, empID: text });
export type UnderRoEmployee = ReturnType<typeof underRoEmployee>;

/** An employee to choose: `t1` is the ID, `t2` the name. */
export const employeeNameEntry = record({ empsyskey: key, t1: text, t2: text, position: text });
export type EmployeeNameEntry = ReturnType<typeof employeeNameEntry>;

/** A way to report to an officer, named by `t2`. */
export const reportingMethodEntry = record({ syskey: key, t2: text });

/** A day of the user's working week. */
export const rosterDayEntry = record({
  /** The day: "Mon" to "Sun". */
  t4: text,
  /** Its hours, "09:00 AM - 05:30 PM"; "-" for a day without any. */
  t3: text,
});
export type RosterDayEntry = ReturnType<typeof rosterDayEntry>;

/** A shift of the tenant. */
export const shiftDefinition = record({
  syskey: number,
  /** Code and description. */
  t1: text,
  t2: text,
  /** Start and end: "HH:mm", or a 12-hour text with AM or PM. */
  t3: text,
  t4: text,
  /** Hours and minutes of work. */
  n1: number,
  n5: number,
  /** Hours and minutes of the break. */
  n2: number,
  n15: number,
});
export type ShiftDefinition = ReturnType<typeof shiftDefinition>;
