/*
 * Keeps overtime, late arrivals, early outs and claims in one list, told apart by `typeSK`.
 * Examples, applicants and deciders all go through the private `save`, which merges what is sent
 * over the stored row, fills in the derived texts and lets `keep` put the row back. A row waits
 * while `n5` is 1; any other value on a stored row is treated as a decision and noted with its
 * sender and day.
 */
import { addBusinessDays } from 'date-fns';
import {
  claimClasses,
  type ClaimTypeEntry,
  type CurrencyEntry,
  type OvertimeRow,
  overtimeRow,
  timeKinds,
} from '../../../src/records/requests/overtime.ts';
import { dayText, today } from '../days.ts';
import type { Person } from '../people.ts';
import { type Body, nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

export type OvertimeKind = keyof typeof timeKinds | 'claim';

/**
 * These keys share `typeSK` with the codes in `timeKinds`, so they must differ from those;
 * otherwise a claim would be taken for a time request.
 */
export const claimTypes: ClaimTypeEntry[] = [
  { syskey: 21, t2: 'Meal Weekday OT', n3: 0, n4: 2, n5: 1200 },
  { syskey: 22, t2: 'Meal Holiday OT', n3: 0, n4: 8, n5: 1200 },
  { syskey: 23, t2: 'Taxi', n3: 1, n4: 0, n5: 0 },
  { syskey: 24, t2: 'Phone Bill', n3: 2, n4: 0, n5: 0 },
];

export const currencies: CurrencyEntry[] = [
  { syskey: 31, t1: 'MMK' },
  { syskey: 32, t1: 'USD' },
];

const prefixes: Record<OvertimeKind, string> = { claim: 'CL', earlyOut: 'EO', lateArrival: 'LA', overtime: 'OT' };

const evening = { t7: '2.50', t8: '18:00', t9: '20:30' };
const overtime = { ...evening, n1: timeKinds.overtime };
const late = { n1: timeKinds.lateArrival, t7: '1.50', t8: '09:00', t9: '10:30' };
const early = { n1: timeKinds.earlyOut, t7: '2.00', t8: '15:30', t9: '17:30' };
const meal = { ...evening, n1: 21, n2: 1200, n4: 31, n16: 1 };
const taxi = { n1: 23, n4: 31, t7: '0.00', t8: '08:30', t9: '08:30', t10: 'taxi-receipt.svg', t13: 'Head Office' };
const phone = { n1: 24, n2: 12.5, n4: 32, n16: 3, t7: '0.00', t8: '09:00', t9: '09:00' };

/** What the sandbox starts with; `on` counts working days from today. */
const examples: (Body & { by: number; on: number; n5?: number })[] = [
  { ...overtime, by: 1003, on: -16, n5: 4, t5: 'Stocktaking' },
  { ...meal, by: 1003, on: -16, n5: 4, n15: 1, t5: 'Dinner during stocktaking' },
  { ...late, by: 1003, on: -12, n5: 3, t5: 'The bus broke down', t17: 'Please phone ahead next time' },
  { ...overtime, by: 1002, on: -10, n5: 2, t5: 'Budget for next year' },
  { ...phone, by: 1003, on: -9, n5: 3, t5: 'Roaming in Bangkok', t17: 'Not a business trip' },
  { ...early, by: 1003, on: -7, n5: 2, t5: 'Meeting at school' },
  { ...overtime, by: 1005, on: -4, n5: 2, t5: 'Closing the month' },
  { ...taxi, by: 1003, on: -3, n5: 2, n2: 12500, t5: 'Samples for a customer', t14: 'Hlaing Tharyar' },
  { ...taxi, by: 1004, on: 2, n5: 2, n2: 8000, t5: 'Fetching a guest', t14: 'Airport' },
  { ...overtime, by: 1004, on: 3, n5: 2, t5: 'Setting up our stand at the fair' },
  { ...late, by: 1004, on: 4, n5: 2, t5: 'ဆေးခန်းပြရန်' },
  { ...early, by: 1004, on: 5, n5: 3, t5: 'Catching the night bus', t17: 'The fair is on that day' },
  { ...meal, by: 1005, on: -4, t5: 'Dinner while closing the month' },
  { ...overtime, by: 1004, on: -2, t5: 'လစဉ်အရောင်းအစီရင်ခံစာ' },
  { ...taxi, by: 1003, on: -1, n2: 6500, t5: 'Taking the tender to the ministry', t14: 'Kyauktada' },
  { ...overtime, by: 1003, on: 1, t5: 'Preparing the quarterly offers' },
  { ...late, by: 1003, on: 2, t5: 'Dentist' },
  { ...early, by: 1003, on: 6, t5: 'Taking my mother to the clinic' },
];

/** Everybody's requests for overtime, claims, late arrivals and early outs, latest first. */
export const overtimeRequests = store((world) => {
  const requests: OvertimeRow[] = [];
  for (const { by, on, n5 = 1, ...fields } of examples) {
    const day = (days: number) => dayText(addBusinessDays(world.now(), days));
    const applicant = world.company.person(by)!;
    // Each example first goes in as waiting, sent by its applicant, since `save` notes a decision
    // only on a stored row. For `on` 3 the request is dated -1 working days from today, for `on`
    // -16 it is -17, so it never lies in the future.
    save(world, requests, { ...fields, t1: day(on), t2: day(on), t3: day(Math.min(on, 0) - 1), n5: 1 }, applicant);
    if (n5 === 1) continue;
    // The new row is at the top, so `requests[0]` is the one just saved. The applicant's officer
    // decides it.
    save(world, requests, { syskey: requests[0].syskey, n5 }, world.company.person(applicant.officer)!);
    // `save` has just put today's date here; a past example gets its own day instead, and a future
    // one keeps a day no later than today.
    requests[0].t4 = day(Math.min(on, 0));
  }
  return requests;
});

/**
 * Looks the code up backwards in `timeKinds`; whatever isn't found there counts as a claim.
 */
export function overtimeKindOf({ typeSK }: Pick<OvertimeRow, 'typeSK'>): OvertimeKind {
  return (Object.keys(timeKinds) as (keyof typeof timeKinds)[]).find((kind) => timeKinds[kind] === typeSK) ?? 'claim';
}

/** Saves a request as its applicant or its decider sends it. What is not sent stays: `syskey` and `n5` make a decision. */
export function saveOvertime(world: World, sent: Body, sender: Person): void {
  save(world, overtimeRequests(world), sent, sender);
}

function save(world: World, requests: OvertimeRow[], sent: Body, sender: Person): void {
  const stored = requests.find(({ syskey }) => syskey === Number(sent['syskey']));
  // A stored row keeps its key and applicant, so a decider who saves it doesn't become its owner.
  // Only a new one takes them from the sender.
  const { syskey, parentId, empid, empName } = stored ?? {
    syskey: nextKey(requests, 701),
    parentId: sender.empSK,
    empid: sender.userId,
    empName: sender.userName,
  };
  // Only the record's own fields are kept, not the session that they came with.
  const known = Object.entries(sent).filter(([field]) => field in overtimeRow.fields);
  // Order matters: sent fields override stored ones, and the key and applicant override both.
  const row = overtimeRow({ ...stored, ...Object.fromEntries(known), syskey, parentId, empid, empName });
  row.typeSK = Number(sent['n1'] ?? row.typeSK);
  const kind = overtimeKindOf(row);
  // The reference is made once and then stays, even if a later save changes the kind.
  row.t6 = stored?.t6 ?? `${prefixes[kind]}-${syskey}`;
  if (kind === 'claim') {
    row.type = claimTypes.find((type) => type.syskey === row.typeSK)?.t2 ?? '';
    row.currency = currencies.find((currency) => currency.syskey === row.n4)?.t1 ?? '';
    // `n16` is a place in `claimClasses`. A decision usually sends none, and then the class
    // already in the row is kept, or '-' if it is blank.
    row.combotype = claimClasses[Number(sent['n16'])] ?? (row.combotype || '-');
    row.n15 ||= '0';
  }
  // Hours sent with a decision are the approved ones, while the hours asked for stay in `t7`. If
  // 2.50 is stored and the decider sends 2.00, `t7` stays '2.50' and `approvedHrs` becomes '2.00';
  // with `n5` 3 it becomes '0.00'. `hours` must be read before the assignment overwrites `row.t7`.
  if (stored && row.n5 !== 1) {
    const hours = { t7: stored.t7, approvedHrs: row.n5 === 3 ? '0.00' : row.t7 };
    Object.assign(row, hours, { t4: today(world), userId: sender.userId, userName: sender.userName });
  }
  keep(requests, row);
}
