import type { InOutRecord } from '../../../src/records/attendance/attendance.ts';
import type { LeaveRow } from '../../../src/records/requests/leave.ts';
import { forgetful, type Person } from '../people.ts';
import { leaveRequests } from '../requests/leave.ts';
import { timeRecords } from './time-records.ts';
import { type Workday, workdays } from './workdays.ts';
import type { World } from '../world.ts';

/** How somebody stands today. */
export interface DayStanding extends Workday {
  person: Person;
  isOnDuty: boolean;
  /** The time in that no time out has followed yet; it may be of an earlier day. */
  stillIn?: InOutRecord;
  /** The request of leave that covers today, whatever became of it. */
  leave?: LeaveRow;
}

export function standing(world: World, person: Person): DayStanding {
  const workday = workdays(world, person).at(-1)!;
  const { date, day } = workday;
  const [latest] = timeRecords(world, person.empSK);
  const leaves = leaveRequests(world).filter(({ empSK, t1, t2 }) => empSK === person.empSK && t1 <= day && day <= t2);
  // The five whom people sign in as are expected on any day, so that a time in can be tried on a Sunday too.
  const isOnDuty = person.empSK <= forgetful || !person.daysOff.includes(date.getDay());
  const leave = leaves.find(({ n5 }) => n5 === 2) ?? leaves[0];
  const away = leave?.n5 === 2 ? 'leave' : isOnDuty ? 'absent' : 'off';
  return {
    ...workday,
    status: workday.status === 'present' ? 'present' : away,
    person,
    isOnDuty,
    stillIn: latest?.timeOut ? undefined : latest?.timeIn,
    leave,
  };
}

/** Those who report to an officer, directly or also through others. */
export function reportsOf(world: World, officer: unknown, directly = true): Person[] {
  const found = new Set<Person>();
  const add = (key: number) => {
    for (const person of world.company.people) {
      if (person.officer !== key || person.empSK === Number(officer) || found.has(person)) continue;
      found.add(person);
      if (!directly) add(person.empSK);
    }
  };
  add(Number(officer));
  return [...found];
}

/** Whether somebody's ID or name holds what is searched for. */
export function isFound({ userId, userName }: Person, search: unknown = ''): boolean {
  return `${userId} ${userName}`.toLowerCase().includes(String(search).trim().toLowerCase());
}
