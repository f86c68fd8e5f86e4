/*
 * Counts what one person still has waiting, by reading the request lists afresh on each call.
 * Overtime rows and corrections are first narrowed to that person and then split by kind, as each
 * of those lists mixes several kinds. Nothing is changed here.
 */
import { correctionTypes } from '../../../src/records/requests/correction.ts';
import type { World } from '../world.ts';
import { correctionRequests } from './corrections.ts';
import { generalRequests } from './general.ts';
import { leaveRequests } from './leave.ts';
import { type OvertimeKind, overtimeKindOf, overtimeRequests } from './overtime.ts';
import { trainingRequests } from './training.ts';
import { traveller, travelRequests } from './travel.ts';

/** How many of a person's own requests of each kind wait for a decision. */
export function waitingRequests(world: World, empSK: number | undefined) {
  const overtime = overtimeRequests(world).filter(({ parentId, n5 }) => parentId === empSK && n5 === 1);
  const ofKind = (kind: OvertimeKind) => overtime.filter((row) => overtimeKindOf(row) === kind).length;
  const corrections = correctionRequests(world).filter(({ empSyskey, status }) => empSyskey === empSK && status === 1);
  // The lists mark a waiting request differently: general requests with the word 'Submitted', the
  // others with the code 1 in `n5`, `n3` or `status`.
  const counts = {
    claim: ofKind('claim'),
    earlyout: ofKind('earlyOut'),
    general: generalRequests(world).filter(({ parentid, status }) => parentid === empSK && status === 'Submitted')
      .length,
    inclomplete: corrections.filter(({ type }) => type === correctionTypes.incomplete).length,
    late: ofKind('lateArrival'),
    leave: leaveRequests(world).filter((row) => row.empSK === empSK && row.n5 === 1).length,
    overtime: ofKind('overtime'),
    training: trainingRequests(world).filter(({ parentid, n3 }) => parentid === empSK && n3 === 1).length,
    travel: travelRequests(world).filter((row) => traveller(row) === empSK && row.status === 1).length,
    unregister: corrections.filter(({ type }) => type === correctionTypes.unregistered).length,
  };
  // The sum is taken before `totalcount` joins the object, so it doesn't count itself. With fixed
  // keys, `reduce` needs no starting value.
  return { ...counts, totalcount: Object.values(counts).reduce((sum, count) => sum + count) };
}
