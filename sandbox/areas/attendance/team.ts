/*
 * Shows an officer's team with the standing of its members today, and lets employees add
 * colleagues to a team of their own. Two groups make up a reply: the people who report to the
 * head, and those kept as owner and member pairs in `colleagues`. The operations that list people
 * differ only in a predicate handed to teamOf, which builds the rows through `member`. Adding and
 * removing change the stored pairs, so the next listing reflects them.
 */
import type { TeamMemberRecord, TeamReply } from '../../../src/records/attendance/team.ts';
import { isFound, reportsOf, type DayStanding, standing } from '../../company/attendance/standing.ts';
import { clockOf } from '../../company/attendance/time-records.ts';
import { chatKey } from '../../company/chat/conversations.ts';
import { officer, type Person } from '../../company/people.ts';
import { homeType, places } from '../../company/places.ts';
import { type Answer, type Answers, type Body, store, type World } from '../../company/world.ts';

/** Who has added whom to their own team. */
const colleagues = store(() => [1012, 1022, 1031].map((empSK) => ({ owner: officer, empSK })));

/** Teams, and how their members stand today. */
export function team(world: World): Answers {
  const { company } = world;
  // Gives the index of the pair in the stored list, or -1. Both keys are converted to numbers, as
  // requests may send them as text.
  const placeOf = (owner: unknown, member: unknown) =>
    colleagues(world).findIndex((added) => added.owner === Number(owner) && added.empSK === Number(member));
  // The predicate sees finished rows, so it can ask for inoutflag, which does not exist before
  // `member` has run.
  const listing =
    (isListed: (member: TeamMemberRecord) => boolean): Answer =>
    (body) =>
      teamOf(world, body, isListed);

  return {
    'serviceAttendance/orgchart1': listing(() => true),
    'serviceAttendance/getTimeInListByRo1': listing(({ inoutflag }) => inoutflag !== 0),
    'serviceAttendance/getAbsentByRo1': listing(({ inoutflag }) => inoutflag === 0),
    'serviceAttendance/getALLEmpDetailList1': (body) => teamOf(world, { ...body, all: true }, () => true),

    'serviceAttendance/checktodayinoutflag': () => ({ state: true, teamflag: true }),
    'serviceAttendance/createGroup': ({ pROList }) => {
      // Only the first entry of the list is read, and it must be there: an empty list would throw
      // here.
      const [{ parentid, empSK }] = pROList as { parentid: number; empSK: number }[];
      if (parentid === empSK) return { state: false, msgDesc: 'You cannot add yourself.' };
      if (placeOf(parentid, empSK) >= 0) return { state: false, msgDesc: 'This employee is in your team already.' };
      colleagues(world).push({ owner: parentid, empSK });
      return { state: true };
    },
    'serviceAttendance/deleteEmpUnderRo': ({ empSK, n1 }) => {
      // In this request empSK is the owner of the team and n1 the member to take out.
      const place = placeOf(empSK, n1);
      // This return keeps splice from running with -1, which would remove the last pair of the
      // list.
      if (place < 0) return { state: false, msgDesc: 'This employee is not in your team.' };
      colleagues(world).splice(place, 1);
      return { state: true, msgDesc: 'Deleted successfully.' };
    },
    'serviceReg/getEmpSK': ({ syskey }) =>
      company.people.find((person) => chatKey(person) === Number(syskey))?.empSK ?? 0,
  };
}

function teamOf(world: World, body: Body, isListed: (member: TeamMemberRecord) => boolean): TeamReply {
  // Unlike the lists that name their last row, `start` is an offset from 0 and `size` a row count:
  // start 10 and size 10 give the 11th to the 20th row.
  const { empSK, t1, all, directRO, locatinTypeSK, empId, sortingSK, start = 0, size } = body;
  const { company } = world;
  // A t1 names the head whose team is opened; without it the caller's own empSK does. The key must
  // belong to a known person.
  const head = company.person(t1 ?? empSK)!;
  // Only the number 0 sorts by user id; a missing value, or '0' as text, sorts by name.
  const order = sortingSK === 0 ? 'userId' : 'userName';
  // The cheap search on the person comes first, and standings are worked out only for those left.
  // Because filter returns a new array, the sort does not reorder the company's own list. The t4
  // label tells the two groups apart.
  const rows = (people: Person[], t4: string) =>
    people
      .filter((person) => isFound(person, empId))
      .sort((one, other) => one[order].localeCompare(other[order]))
      .map((person) => standing(world, person))
      .filter((day) => !Number(locatinTypeSK) || placeType(world, day) === Number(locatinTypeSK))
      .map((day) => ({ ...member(world, day), t4 }))
      .filter(isListed);

  // When everybody is listed the added colleagues would appear twice, so that group is left empty.
  const added = all ? [] : colleagues(world).filter(({ owner }) => owner === head.empSK);
  // Leaving directRO out means the same as true; only an explicit false changes what reportsOf is
  // asked for.
  const data = rows(all ? company.people : reportsOf(world, head.empSK, directRO !== false), 'Reporting Officer');
  const teamlist = rows(
    added.map(({ empSK }) => company.person(empSK)!),
    'Team',
  );
  // The head goes through `member` as well, so the flags at the top follow the same rules as those
  // in the rows.
  const { t2, t8, inoutflag, status } = member(world, standing(world, head));
  // Only the reports are cut to a page. The added colleagues come in full with each page, and
  // totalcount is the sum of both groups before the cut.
  return {
    syskey: head.empSK,
    t1: head.userId,
    t2,
    t3: head.department,
    t5: head.phone,
    t8,
    t11: head.position,
    n2: chatKey(head),
    inoutflag,
    status,
    relationdataset: {
      totalcount: data.length + teamlist.length,
      data: data.slice(Number(start), Number(start) + Number(size)),
      teamlist,
    },
  };
}

/** The type of the place where somebody has timed in. */
function placeType(world: World, { stillIn, timeIn = stillIn }: DayStanding): number | undefined {
  // Where there is no timeIn the still open time stands in for it. With neither, Number gives NaN,
  // which equals no key, and the type is undefined.
  return places(world).find(({ syskey }) => syskey === Number(timeIn?.locationSK))?.n1;
}

function member(world: World, day: DayStanding): TeamMemberRecord {
  // An open time wins over a finished one: inoutflag is 1 while somebody is in, 2 once they are
  // out and 0 with no time at all. Leave likewise comes before duty in t6, which is 0 on a duty
  // day and 6 on a day off. The empty t4 is filled in by teamOf.
  const { person, stillIn, timeIn, timeOut, leave, isOnDuty } = day;
  return {
    empSK: person.empSK,
    t1: person.userId,
    t2: person.userName,
    t4: '',
    t5: clockOf(stillIn ?? timeOut),
    t6: String(leave?.n5 ?? (isOnDuty ? 0 : 6)),
    t7: clockOf(timeIn),
    t8: person.t2,
    t9: (stillIn ?? timeIn)?.t3 ?? '',
    inoutflag: stillIn ? 1 : timeOut ? 2 : 0,
    status: Number(placeType(world, day) === homeType.syskey),
  };
}
