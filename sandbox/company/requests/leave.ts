/*
 * Keeps the leave requests and answers from them who is away on a day and how much leave is used.
 * Examples, applicants and deciders all go through the private `save`, which works out names,
 * reference and half days from the codes and hands the row to `keep`. A request waits while `n5`
 * is 1; with 2 it is approved, and only then do `isOnLeave` and `leaveBalances` take it in.
 */
import { addBusinessDays, addMonths } from 'date-fns';
import type { LeaveBalance, LeaveRecord, LeaveRow, LeaveType } from '../../../src/records/requests/leave.ts';
import type { Person } from '../people.ts';
import { dayText, today } from '../days.ts';
import { nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

export const leaveTypes: LeaveType[] = [
  { syskey: 11, caption: 'Annual Leave', n31: 0 },
  { syskey: 12, caption: 'Casual Leave', n31: 0 },
  { syskey: 13, caption: 'Medical Leave', n31: 1 },
  { syskey: 14, caption: 'Leave Without Pay', n31: 0 },
];

/** Days a year of each type. */
const entitlement: Record<number, number> = { 11: 10, 12: 6, 13: 30, 14: 0 };

/**
 * A request to start from: `t8` 'TBA' asks `save` for a reference, `n5` 1 means waiting, and `n8`
 * 1 with `n4` 2 runs from AM to PM.
 */
export const blankLeave: LeaveRecord = {
  syskey: 0,
  parentid: 0,
  t1: '',
  t2: '',
  t3: '',
  t5: '',
  t6: '',
  t7: '',
  t8: 'TBA',
  t9: '',
  t10: '09:00',
  t11: '',
  t12: '-',
  n1: 11,
  n2: 1,
  n4: 2,
  n5: 1,
  n8: 1,
  n17: 0,
};

/** What the sandbox starts with; `from` counts working days from today. */
const examples: (Partial<LeaveRecord> & { by: number; decider?: number; from: number })[] = [
  { by: 1002, decider: 1001, from: -60, n2: 5, n1: 11, n5: 2, t5: 'Family holiday in Bagan' },
  { by: 1003, decider: 1002, from: -45, n1: 13, n5: 2, t5: 'Fever', t7: 'certificate.svg||' },
  { by: 1003, decider: 1002, from: -30, n2: 2, n1: 14, n5: 3, t5: 'Moving house', t11: 'Stocktaking that week' },
  { by: 1004, decider: 1002, from: -12, n2: 2, n1: 12, n5: 2, n17: 1, t5: 'ကိုယ်ရေးကိုယ်တာကိစ္စ' },
  { by: 1003, decider: 1002, from: 10, n2: 4, n1: 11, n5: 2, t5: "My sister's wedding", t12: 'V-004-Ko Htet Naing' },
  { by: 1004, from: 18, n2: 3, n1: 11, t5: 'Home to Mandalay for the festival', t12: 'V-006-Ko Kyaw Swar' },
  { by: 1003, from: 25, n2: 2, n1: 12, n17: 2, t5: 'Renewing my passport', t6: 'I can be reached by phone' },
  { by: 1006, from: 19, n2: 1, n1: 13, t5: 'An operation on my tooth', t7: 'certificate.svg||' },
  { by: 1032, decider: 1030, from: 0, n1: 12, n5: 2, t5: 'Taking my mother to the clinic' },
];

/** Everybody's leave requests, latest first. */
export const leaveRequests = store((world) => {
  const requests: LeaveRow[] = [];
  for (const { by, decider = by, from, n2 = 1, ...fields } of examples) {
    // First day, last day and day of applying, in working days from today. With `from` 10 and `n2`
    // 4 they are 10, 13 and -5; with `from` -60 and `n2` 5 they are -60, -56 and -65. The `min`
    // keeps the day of applying in the past.
    const [t1, t2, t3] = [from, from + n2 - 1, Math.min(from, 0) - 5].map((days) =>
      dayText(addBusinessDays(world.now(), days)),
    );
    // Unlike overtime, a decided example is saved once, already with its final `n5`, by its
    // decider. `fields` comes last so that it overrides the blank values.
    save(world, requests, { ...blankLeave, t1, t2, t3, n2, parentid: by, ...fields }, world.company.person(decider)!);
  }
  return requests;
});

/** Whether a day lies in an approved leave of somebody. */
export function isOnLeave(world: World, empSK: number, day: string): boolean {
  // Both ends count as leave. The days are compared as text, so they must all be written alike,
  // year first.
  return leaveRequests(world).some((row) => row.empSK === empSK && row.n5 === 2 && row.t1 <= day && day <= row.t2);
}

/** Saves a request as its applicant or its decider sends it. */
export function saveLeave(world: World, sent: LeaveRecord, sender: Person): void {
  save(world, leaveRequests(world), sent, sender);
}

/**
 * The list is a parameter because this also runs while the list is still being filled. `parentid`
 * must belong to a known person and `n1` to a known leave type, or this throws.
 */
function save(world: World, requests: LeaveRow[], sent: LeaveRecord, sender: Person): void {
  const stored = requests.find(({ syskey }) => syskey === sent.syskey);
  const applicant = world.company.person(sent.parentid)!;
  const syskey = sent.syskey || nextKey(requests, 501);
  const row: LeaveRow = {
    ...(stored ?? { t4: '', apporveDate: '', userid: '', username: '' }),
    ...sent,
    syskey,
    t8: sent.t8 === 'TBA' ? `LV-${syskey}` : sent.t8,
    empid: applicant.userId,
    empName: applicant.userName,
    empSK: applicant.empSK,
    type: leaveTypes.find((type) => type.syskey === sent.n1)!.caption,
    typeSK: sent.n1,
    fromtime: half(sent.n8),
    totime: half(sent.n4),
    appliedtime: sent.t10,
  };
  // Any status but waiting is a decision, so the sender is noted as the decider, with today's
  // date.
  if (sent.n5 !== 1) {
    row.t4 = row.apporveDate = today(world);
    Object.assign(row, { userid: sender.userId, username: sender.userName });
  }
  keep(requests, row);
}

function half(code: number): string {
  return code === 1 ? 'AM' : 'PM';
}

/** What somebody has and has used of each type. */
export function leaveBalances(world: World, empSK: unknown): LeaveBalance[] {
  // A type without entitlement, such as 14, is left out. Used days come from approved rows: the
  // examples give person 1003 '4' for type 11 and '1' for type 13, while the waiting request for
  // type 12 adds nothing.
  return leaveTypes
    .filter(({ syskey }) => entitlement[syskey] > 0)
    .map(({ syskey, caption }) => ({
      t1: caption,
      t2: entitlement[syskey],
      t3: syskey === 11 ? 2.5 : 0,
      t4: 0,
      t5: String(
        daysIn(leaveRequests(world).filter((row) => row.empSK === empSK && row.typeSK === syskey && row.n5 === 2)),
      ),
      // A year around today holds the examples on any day.
      t9: dayText(addMonths(world.now(), -6)),
      t10: dayText(addMonths(world.now(), 6)),
    }));
}

export function daysIn(rows: LeaveRow[]): number {
  return rows.reduce((days, { n2 }) => days + n2, 0);
}
