import { number, record, text } from '../reader.ts';

/** What `n1` holds in a request that is no claim. A claim has the key of its type there. */
export const timeKinds = { overtime: 1, lateArrival: 5, earlyOut: 6 } as const;

/** One request for overtime, a claim, a late arrival or an early out. Days are "yyyyMMdd" texts, times "HH:mm". */
const overtimeRecord = record({
  /** The record's key; 0 for a new request. */
  syskey: number,
  /** The applicant's employee key. */
  parentId: number,
  /** First and last day. */
  t1: text,
  t2: text,
  /** The day of the request. */
  t3: text,
  /** The reason, or what is claimed. */
  t5: text,
  /** The reference number; "TBA" until the server has given one. */
  t6: text,
  /** The hours, usually as a decimal with two places. */
  t7: text,
  /** Start and end time. */
  t8: text,
  t9: text,
  /** A claim's receipt; after a decision it may be followed by "||". */
  t10: text,
  /** From where and to where a claim's journey led. */
  t13: text,
  t14: text,
  /** The reporting officer's reason for the decision. */
  t17: text,
  /** A claim's amount, and the key of its currency. */
  n2: number,
  n4: number,
  /** The status code. */
  n5: number,
});

/** Such a request as lists and the approval inbox get it back. */
export const overtimeRow = record({
  ...overtimeRecord.fields,
  /** The applicant's user id and name. */
  empid: text,
  empName: text,
  /** The day of the decision, and user id and name of who decided. */
  t4: text,
  userId: text,
  userName: text,
  /** The hours that were granted. */
  approvedHrs: text,
  /** What was sent as `n1`. Only the inbox is told; elsewhere it is 0. */
  typeSK: number,
  /** The names of a claim's type, of its currency and of its entry of `claimClasses`. */
  type: text,
  currency: text,
  combotype: text,
  /** "1" for a claim that is paid, "0" for one that is not yet. */
  n15: text,
});
export type OvertimeRow = ReturnType<typeof overtimeRow>;

/** What a claim's "Type" can be. Its place here, from 0, is sent as `n16`. */
export const claimClasses = ['-', 'Regular', 'Acho', 'Other'];

export const claimTypeEntry = record({
  syskey: number,
  /** The name, whose words choose the rules of a claim. */
  t2: text,
  /** What a claim asks for: 1 a start time and places, 2 neither, otherwise a start and an end time. */
  n3: number,
  /** The whole hours that earn a meal, and what a meal costs without a receipt. */
  n4: number,
  n5: number,
});
export type ClaimTypeEntry = ReturnType<typeof claimTypeEntry>;

export const currencyEntry = record({
  syskey: number,
  /** The code, such as "MMK". */
  t1: text,
});
export type CurrencyEntry = ReturnType<typeof currencyEntry>;
