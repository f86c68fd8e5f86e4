import { addDays } from 'date-fns';
import type { SetupEntry } from '../../../src/records/requests/request.ts';
import { type TravelRequest, travelRequest } from '../../../src/records/requests/travel.ts';
import { dayText, today } from '../days.ts';
import type { Person } from '../people.ts';
import { type Body, nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

/** Where people travel to: the towns in which the company has branches. */
export const destinations: SetupEntry[] = [
  'Yangon',
  'Mandalay',
  'Nay Pyi Taw',
  'Taunggyi',
  'Mawlamyine',
  'Bangkok',
].map((t2, place) => ({ syskey: 41 + place, t2 }));

const papers = 'invitation.svg||ticket.svg||';

/** What the sandbox starts with; `from` counts days from today. */
const examples = [
  { by: 1002, from: -40, days: 4, to: 46, kind: 2, t2: '1,', status: 2, purpose: 'Regional sales conference', t7: '' },
  { by: 1003, from: -25, days: 2, to: 43, kind: 1, t2: '2,', status: 2, purpose: 'Handing in a tender', t7: '' },
  { by: 1003, from: -12, days: 3, to: 45, kind: 1, t2: '2,3,', status: 3, purpose: 'Visiting dealers', t7: '' },
  { by: 1004, from: 8, days: 3, to: 42, kind: 1, t2: '1,2,', status: 2, purpose: 'Trade fair', t7: papers },
  { by: 1003, from: 20, days: 5, to: 44, kind: 1, t2: '1,', status: 1, purpose: 'Opening the showroom', t7: papers },
];

/** Everybody's travel requests, latest first. */
export const travelRequests = store((world) => {
  const requests: TravelRequest[] = [];
  const day = (days: number) => dayText(addDays(world.now(), days));
  for (const { by, from, days, to, kind, status, purpose, ...fields } of examples) {
    const applicant = world.company.person(by)!;
    const times = { t1: day(from), t2: day(from + days - 1), t3: days, t5: '07:30', t6: '18:00' };
    const travelDetailList = [{ ...times, t4: purpose, n1: kind, n2: to }];
    save(world, requests, { ...fields, t3: '2,', status: 1, travelDetailList }, applicant);
    if (status !== 1)
      save(world, requests, { syskey: requests[0].syskey, status }, world.company.person(applicant.officer)!);
    Object.assign(requests[0], { createddate: day(Math.min(from, 0) - 4), t4: day(Math.min(from, 0) - 3) });
  }
  return requests;
});

/** The employee key of a request's applicant. */
export function traveller({ junEmployeeList }: TravelRequest): number {
  return junEmployeeList[0].n1;
}

/** Saves a request as its applicant or its decider sends it. What is not sent stays: `syskey` and `status` make a decision. */
export function saveTravel(world: World, sent: Body, sender: Person): void {
  save(world, travelRequests(world), sent, sender);
}

function save(world: World, requests: TravelRequest[], sent: Body, { empSK, userId, userName }: Person): void {
  const stored = requests.find(({ syskey }) => syskey === Number(sent['syskey']));
  const syskey = stored?.syskey ?? nextKey(requests, 801);
  const { t2, t3, t7, status, travelDetailList } = travelRequest({ ...stored, ...sent });
  keep(requests, {
    syskey,
    t1: `TR-${syskey}`,
    t2,
    t3,
    t7,
    status,
    travelDetailList,
    t4: today(world),
    userid: userId,
    username: userName,
    createddate: stored?.createddate ?? today(world),
    junEmployeeList: stored?.junEmployeeList ?? [{ employeeID: userId, employeeName: userName, n1: empSK }],
  });
}
