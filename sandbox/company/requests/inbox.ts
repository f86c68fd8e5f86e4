/*
 * Gathers from the separate request lists what lies with one approver and packs it into a single
 * bundle. `inboxOf` puts each list through the same test of status, applicant and days, and only
 * the fields that hold these differ from list to list. `waitingApprovals` builds the same bundle
 * for status 1 and adds up its counts, so the number agrees with what the inbox shows.
 */
import { entryKinds } from '../../../src/records/attendance/daily-log.ts';
import type { ApprovalBundle } from '../../../src/records/requests/approval.ts';
import { correctionTypes } from '../../../src/records/requests/correction.ts';
import { dailyLogs } from '../attendance/daily-logs.ts';
import type { Person } from '../people.ts';
import { profileChanges } from '../profiles.ts';
import type { World } from '../world.ts';
import { correctionRequests } from './corrections.ts';
import { touches } from './keeping.ts';
import { leaveRequests } from './leave.ts';
import { type OvertimeKind, overtimeKindOf, overtimeRequests } from './overtime.ts';
import { trainingRequests } from './training.ts';
import { traveller, travelRequests } from './travel.ts';

/**
 * The requests of one status that lie with an approver, perhaps only those that touch some days: those of the team, and
 * for the administrator also what anybody else has decided.
 */
export function inboxOf(world: World, approver: Person, status = 1, from?: unknown, to?: unknown): ApprovalBundle {
  // The administrator's wider view leaves out status 1, so waiting requests appear only with the
  // applicant's own officer. Without `days` the range isn't tested.
  const isListed = (applicant: number, code: number, days?: [string, string]) =>
    code === status &&
    (world.company.person(applicant)?.officer === approver.empSK || (approver.admin && status !== 1)) &&
    (!days || touches(days, from, to));

  const overtime = (kind: OvertimeKind) => {
    const otList = overtimeRequests(world).filter(
      (row) => overtimeKindOf(row) === kind && isListed(row.parentId, row.n5, [row.t1, row.t2]),
    );
    return { otList, totalCount: otList.length };
  };
  const corrections = (ofType: number) => {
    // An unregistered time has only one of the two dates and '' for the other. Each end falls back
    // on the other: with `dateOut` '20260105' alone, both ends become '20260105'. An empty last
    // day would fail the text comparison in `touches`.
    const dataList = correctionRequests(world).filter(
      ({ type, empSyskey, status, dateIn, dateOut }) =>
        type === ofType && isListed(empSyskey, status, [dateIn || dateOut, dateOut || dateIn]),
    );
    return { dataList, totalCount: dataList.length };
  };
  const leave = leaveRequests(world).filter(({ empSK, n5, t1, t2 }) => isListed(empSK, n5, [t1, t2]));
  const travel = travelRequests(world).filter((request) => {
    // The first stage of a journey stands for the whole of it, so the list must not be empty.
    const [{ t1, t2 }] = request.travelDetailList;
    return isListed(traveller(request), request.status, [t1, t2]);
  });
  const training = trainingRequests(world).filter(({ parentid, n3, t1 }) => isListed(parentid, n3, [t1, t1]));
  const logs = dailyLogs(world).filter(
    ({ n1, n8, n19, t1, t2 }) => n8 === entryKinds.event && isListed(n1, n19, [t1, t2]),
  );
  // Profile changes have no days here, so a range that is asked for doesn't narrow them.
  const profiles = profileChanges(world).filter(({ empSK, n2 }) => isListed(empSK, n2));

  return {
    otdataset: overtime('overtime'),
    claimdataset: overtime('claim'),
    earlydataset: overtime('earlyOut'),
    latedataset: overtime('lateArrival'),
    leavedataset: { data: leave, dataList: leave, totalCount: leave.length },
    travelDataset: { dataList: travel, m_arlData: travel, totalCount: travel.length },
    traingRequestDataset: { dataList: training, totalCount: training.length },
    attApprovaldataset: corrections(correctionTypes.incomplete),
    unregisterdataset: corrections(correctionTypes.unregistered),
    dailylog: { res: logs, totalcount: logs.length },
    tempdataset: { datalist: profiles, data: profiles, totalCount: profiles.length },
    admin: approver.admin,
  };
}

/** How many requests wait for somebody's decision. */
export function waitingApprovals(world: World, approver: Person | undefined): number {
  if (!approver?.ro) return 0;
  const bundle = inboxOf(world, approver);
  const counts = Object.values(bundle).map((set) =>
    typeof set === 'object' && 'totalCount' in set ? set.totalCount : 0,
  );
  // The daily log spells its count `totalcount`, which the check for 'totalCount' above misses and
  // counts as 0. The sum therefore starts from it; renaming either spelling alone would lose or
  // double those entries.
  return counts.reduce((sum, count) => sum + count, bundle.dailylog.totalcount);
}
