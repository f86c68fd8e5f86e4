/*
 * Builds the team page: one slice of everybody in the company, with the asker's own details around
 * it. Both go through member, which joins a person to today's attendance and leave, so the asker's
 * figures agree with their row in the list.
 */
import { format, parse } from 'date-fns';
import type { TeamMemberRecord, TeamReply } from '../../src/records/team.ts';
import { attendance } from '../company/attendance.ts';
import { today } from '../company/days.ts';
import type { Person } from '../company/people.ts';
import { leaveRequests } from '../company/requests/leave.ts';
import type { Answers, World } from '../company/world.ts';

/** Teams, and how their members stand today. */
export function team(world: World): Answers {
  return {
    'serviceAttendance/getALLEmpDetailList1': ({ empSK, start = 0, size, sortingSK }) => {
      const order = sortingSK === 1 ? 'userName' : 'userId';
      // Sorting a copy leaves the company's own order alone. It comes before the slice, so that
      // pages follow on from each other: start 20 with size 10 gives places 20 to 29.
      const all = world.company.people.toSorted((one, other) => one[order].localeCompare(other[order]));
      const data = all.slice(Number(start), Number(start) + Number(size)).map((person) => member(world, person));
      const asker = world.company.person(empSK)!;
      const { t2, t8, inoutflag, status } = member(world, asker);
      return {
        ...{ syskey: asker.empSK, t2, t3: asker.department, t8, t11: asker.position, inoutflag, status },
        relationdataset: { totalcount: all.length, data, teamlist: [] },
      } satisfies TeamReply;
    },
  };
}

function member(world: World, { empSK, userId, userName, t2 }: Person): TeamMemberRecord {
  const day = today(world);
  // Attendance holds the person's key as text, hence the String. First and last go by place in the
  // list, which is not sorted here.
  const times = attendance(world).filter(({ t1, t3 }) => t1 === String(empSK) && t3 === day);
  const [first, last] = [times.at(0), times.at(-1)];
  // The first and last day of a leave both count. Without leave today, t6 becomes "0".
  const leave = leaveRequests(world).find((row) => row.empSK === empSK && row.t1 <= day && day <= row.t2);
  // Turns 14:05:00 into 2:05 PM. No time gives empty text, for a person without attendance today.
  const clock = (time?: string) => (time ? format(parse(time, 'HH:mm:ss', world.now()), 'h:mm a') : '');
  return {
    empSK,
    t1: userId,
    t2: userName,
    t4: '',
    t5: clock(last?.t4),
    t6: String(leave?.n5 ?? 0),
    t7: clock(first?.t4),
    t8: t2,
    t9: first?.t3 ?? '',
    inoutflag: !last ? 0 : last.t5 === 'In' ? 1 : 2,
    status: 0,
  };
}
