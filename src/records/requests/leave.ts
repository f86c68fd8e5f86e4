import { asItCame, number, oneOf, optional, reader, record, text } from '../reader.ts';

const half = oneOf<number>([1, 2], 0);

/** One leave request as the tenant server keeps it. Days are "yyyyMMdd" texts. */
const leaveRecord = record({
  /** The record's key; 0 for a new request. */
  syskey: number,
  /** The applicant's employee key. */
  parentid: number,
  /** First and last day of the leave. */
  t1: text,
  t2: text,
  /** The day and the time ("HH:mm") of the request. */
  t3: text,
  t10: text,
  /** The reason. */
  t5: text,
  /** The applicant's remark. */
  t6: text,
  /** The names of the attachments, each followed by "||". */
  t7: text,
  /** The reference number; "TBA" until the server has given one. */
  t8: text,
  /** Who sent the record: user id, "-" and name. */
  t9: text,
  /** The reporting officer's reason for the decision. */
  t11: text,
  /** The colleague who takes over: employee id, "-" and name; "-" alone for nobody. */
  t12: text,
  /** The leave type's key. */
  n1: number,
  /** Days of leave. */
  n2: number,
  /** The half of the last day that the leave ends with: 1 morning, 2 afternoon. */
  n4: half,
  /** The status code. */
  n5: number,
  /** The half of the first day that the leave begins with: 1 morning, 2 afternoon. */
  n8: half,
  /** How a casual leave was asked for: 1 by phone, 2 in advance; 0 for every other leave. */
  n17: number,
});
export type LeaveRecord = ReturnType<typeof leaveRecord>;

const listedLeave = record({
  ...leaveRecord.fields,
  /** The applicant's user id, name and employee key. */
  empid: text,
  empName: text,
  empSK: number,
  /** The leave type's name and key. */
  type: text,
  typeSK: number,
  /** "AM" or "PM" for `n8` and `n4`. */
  fromtime: text,
  totime: text,
  appliedtime: text,
  /** The day of the decision. */
  t4: text,
  /** The same, perhaps as "dd/MM/yyyy"; the server spells it so. */
  apporveDate: text,
  /** User id and name of who decided. */
  userid: text,
  username: text,
});
export type LeaveRow = ReturnType<typeof listedLeave>;

/** A leave request as lists get it back. What it says under two names it may say under one of them alone. */
export const leaveRow = reader((value): LeaveRow => {
  const leave = listedLeave(value);
  const { n1, t4, t10, parentid, empSK, typeSK, appliedtime, apporveDate, fromtime, totime } = leave;
  // Not those that an earlier reading has put in the place of none.
  const came = asItCame(leave) as Record<string, unknown>;
  const [n4, n8] = [half(came['n4']), half(came['n8'])];
  return Object.assign(leave, {
    parentid: parentid || empSK,
    empSK: empSK || parentid,
    n1: n1 || typeSK,
    typeSK: typeSK || n1,
    apporveDate: apporveDate || t4,
    t10: t10 || appliedtime,
    appliedtime: appliedtime || t10,
    n8: n8 || halfOf(fromtime) || 1,
    n4: n4 || halfOf(totime) || 2,
    fromtime: fromtime || (halfNames[n8 - 1] ?? ''),
    totime: totime || (halfNames[n4 - 1] ?? ''),
  });
}, listedLeave.fits);

/** What goes back with a decision on a leave: whatever is not among it is lost then. */
export function storedLeave(leave: LeaveRow) {
  const { syskey, t1, t2, t3, t5, t6, t7, t8, t12, n2 } = asItCame(leave) as LeaveRow;
  // These may have come under another name.
  const { parentid, t10, n1, n4, n8 } = leave;
  return { syskey, parentid, t1, t2, t3, t5, t6, t7, t8, t10, t12, n1, n2, n4, n8 };
}

const halfNames = ['AM', 'PM'];

/** The half of a day: 1 for "AM", 2 for "PM", 0 for any other text. */
function halfOf(text: string): number {
  return halfNames.indexOf(text.trim().toUpperCase()) + 1;
}

/** "Casual Leave" as "casual leave", and "Medical" as "medical leave". */
export function nameOfLeave(type: string): string {
  const name = type.toLowerCase();
  return name.includes('leave') ? name : `${name} leave`.trim();
}

export const leaveType = record({
  syskey: number,
  caption: text,
  /** 1 when a request of this type needs an attachment. */
  n31: number,
});
export type LeaveType = ReturnType<typeof leaveType>;

/** One leave type in the summary of an employee. */
export const leaveBalance = record({
  /** The type's name. */
  t1: text,
  /** What adds up to the days that the employee has; without one of them the sum is unknown. */
  t2: optional(number),
  t3: optional(number),
  t4: optional(number),
  /** The days used. */
  t5: text,
  /** First and last day of the period, as "yyyyMMdd". */
  t9: text,
  t10: text,
});
export type LeaveBalance = ReturnType<typeof leaveBalance>;

/** The requests of one status in the summary of an employee. */
export const leaveStatusCount = record({
  /** Number of requests. */
  t2: number,
  /** The status code. */
  t3: number,
  /** Their days. */
  t5: text,
});
