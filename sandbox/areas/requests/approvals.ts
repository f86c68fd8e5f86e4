/*
 * Answers a person who decides on requests: what is waiting for them, and decisions on many
 * requests at once, on daily logs and on profile changes. The rows are looked up through the
 * company modules, and changes go back through those modules' own save and decide functions. A
 * bulk decision first pairs the stored status of each request with a function that would take the
 * decision, then checks the statuses, and only then runs the functions.
 */
import { list, number, record } from '../../../src/records/reader.ts';
import { approvalBundle, type CurrentProfile } from '../../../src/records/requests/approval.ts';
import { type LeaveRow, leaveRow } from '../../../src/records/requests/leave.ts';
import { dailyLogs, decideDailyLog } from '../../company/attendance/daily-logs.ts';
import { classPlans } from '../../company/class-plans.ts';
import type { Person } from '../../company/people.ts';
import { decideProfileChange, personalData, profileChanges } from '../../company/profiles.ts';
import { correctionRequests, saveCorrection } from '../../company/requests/corrections.ts';
import { inboxOf, waitingApprovals } from '../../company/requests/inbox.ts';
import { accept } from '../../company/requests/keeping.ts';
import { leaveRequests, saveLeave } from '../../company/requests/leave.ts';
import { overtimeRequests, saveOvertime } from '../../company/requests/overtime.ts';
import { saveTravel, travelRequests } from '../../company/requests/travel.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

/**
 * The n5 added here is the decision for overtime, leave, travel and daily logs alike, while
 * corrections bring a status of their own in each row. Daily logs are sent as bare keys.
 */
const bulkDecision = record({
  ...approvalBundle.fields,
  n5: number,
  dailydataset: record({ datalist: list(record({ syskey: number })) }),
});

/** The approval inbox, its counts, and the decisions that do not go by a kind's own save. */
export function approvals(world: World): Answers {
  // Both count endpoints share this answer, so they differ only by what the body asks for in n1,
  // t9 and t10. Without a person the reply is the bundle that the reader makes of an empty object.
  const inbox: Answer = ({ n1, t9, t10 }, { person }) =>
    person ? inboxOf(world, person, Number(n1), t9, t10) : approvalBundle({});

  return {
    'serviceApproval/pendingcount': inbox,
    'serviceApproval/rejectcount': inbox,
    'serviceApproval/approveAll': (body, { person }) =>
      person ? decideAll(world, body, person) : { state: false, msgDesc: 'Please log in again.' },
    'serviceRegistrationAPI/getApprovalNotiCountByEmpSK': (_, { person }) => ({
      state: true,
      totalCount: waitingApprovals(world, person),
    }),

    'serviceVantorConfig/getConfig': (_, { server }) => server !== 'harbour',
    'serviceLeave/checkhandover': ({ dataList }) => {
      // A leave without a clash gives undefined, which becomes an empty list that flatMap drops. A
      // state of true therefore means that there is something to warn about.
      const notices = list(leaveRow)(dataList).flatMap((leave) => handoverNotice(world, leave) ?? []);
      return { state: notices.length > 0, msgDesc: notices.join(' ') };
    },
    'serviceClassPlan/readClassPlanList': () => classPlans(world),
    'serviceAttendance/updateDailyLog': ({ syskey, n19 }, { person }) =>
      accept(dailyLogs(world), syskey, person, (decider) => decideDailyLog(world, syskey, Number(n19), decider)),

    'serviceLogin/readByprofile': ({ empSK }): CurrentProfile => {
      // The empSK must belong to a known person, as neither lookup is checked. The t7 and t8 taken
      // from the person replace fields of the same name in the personal data.
      const person = world.company.person(empSK)!;
      return { ...personalData(world).get(person.empSK)!, t7: person.email, t8: person.t2 };
    },
    'serviceLogin/approveprofile': ({ syskey, n2 }, { person }) => {
      // Number lets a key sent as text match the stored number.
      const request = profileChanges(world).find((change) => change.syskey === Number(syskey));
      return accept(profileChanges(world), syskey, person, () => decideProfileChange(world, request!, Number(n2)));
    },
  };
}

/** Says so when the colleague who is to take over is away as well. */
function handoverNotice(world: World, { n5, t1, t2, t12 }: LeaveRow): string | undefined {
  // The dash after the empid keeps a short id from matching a longer one: "12-" does not begin
  // "123-". Both periods include their ends, so leave from the 5th to the 8th clashes with leave
  // from the 8th to the 10th. Requests with n5 at 3 do not count as being away.
  const away = leaveRequests(world).find(
    (other) => t12.startsWith(`${other.empid}-`) && other.n5 !== 3 && other.t1 <= t2 && other.t2 >= t1,
  );
  // Only a leave sent with n5 at 2 gets the notice, whatever the search above has found.
  return n5 === 2 && away ? `The handover person ${away.empName} has asked for leave on these days too.` : undefined;
}

/** Takes one decision on all the requests of a body, or on none of them. */
function decideAll(world: World, body: Body, decider: Person): object {
  const { n5, ...sent } = bulkDecision(body);
  const { otdataset, claimdataset, earlydataset, latedataset, attApprovaldataset, unregisterdataset } = sent;
  // Building this list saves nothing: each take waits until the checks below have passed, which is
  // what makes it all or none. Overtime, claims, early outs and late arrivals come in four
  // datasets but are looked up and saved in one store.
  const decisions = [
    ...[otdataset, claimdataset, earlydataset, latedataset]
      .flatMap(({ otList }) => otList)
      .map(({ syskey, t17 }) => ({
        status: stored(overtimeRequests(world), syskey)?.n5,
        take: () => saveOvertime(world, { syskey, n5, t17 }, decider),
      })),
    ...sent.leavedataset.dataList.map(({ syskey, t11 }) => {
      // The save for leave gets a whole record, so the stored one is copied and only n5 and t11
      // are replaced. It may be missing at this point, but then its status is undefined and take
      // is not reached.
      const leave = stored(leaveRequests(world), syskey);
      return { status: leave?.n5, take: () => saveLeave(world, { ...leave!, n5, t11 }, decider) };
    }),
    ...sent.travelDataset.dataList.map(({ syskey }) => ({
      status: stored(travelRequests(world), syskey)?.status,
      take: () => saveTravel(world, { syskey, status: n5 }, decider),
    })),
    ...[...attApprovaldataset.dataList, ...unregisterdataset.dataList].map(({ syskey, status }) => ({
      status: stored(correctionRequests(world), syskey)?.status,
      // The status is the one sent with the row, not the shared n5.
      take: () => saveCorrection(world, { syskey, status }, decider),
    })),
    ...sent.dailydataset.datalist.map(({ syskey }) => ({
      status: stored(dailyLogs(world), syskey)?.n19,
      take: () => decideDailyLog(world, syskey, n5, decider),
    })),
  ];
  // A kind that is missing above can't be decided together.
  if (decisions.length === 0) return { state: false, msgDesc: 'These requests can only be decided one by one.' };
  // A key that is not in its store has left its status undefined, and one such request stops the
  // whole body.
  if (decisions.some(({ status }) => !status)) return { state: false, msgDesc: 'A request has been deleted.' };
  // An administrator may change decisions that were already taken; anybody else can decide only
  // while every status is still 1.
  if (!decider.admin && decisions.some(({ status }) => status !== 1))
    return { state: false, msgDesc: 'A request has been decided already.' };
  for (const { take } of decisions) take();
  return { state: true, msgDesc: 'Saved Successfully.' };
}

/**
 * Gives undefined for an unknown key, which decideAll reports as a deleted request.
 */
function stored<R extends { syskey: number }>(requests: R[], key: number): R | undefined {
  return requests.find(({ syskey }) => syskey === key);
}
