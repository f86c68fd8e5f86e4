import { subDays } from 'date-fns';
import type { InOutRecord } from '../../../src/records/attendance/attendance.ts';
import { daysOfHistory } from './attendance-history.ts';
import { attendance, attendanceRules } from './attendance.ts';
import { dayText } from '../days.ts';
import type { Person } from '../people.ts';
import { isOnLeave } from '../requests/leave.ts';
import type { World } from '../world.ts';

/** What the stores tell of one day of one person. */
export interface Workday {
  date: Date;
  /** As "yyyyMMdd". */
  day: string;
  /** Today, somebody who has not come yet counts as absent. */
  status: 'present' | 'absent' | 'leave' | 'off';
  /** The first time in and the last time out. */
  timeIn?: InOutRecord;
  timeOut?: InOutRecord;
  minutesLate: number;
  minutesEarly: number;
}

/** Somebody's days from the beginning of the attendance until today, oldest first. */
export function workdays(world: World, { empSK, daysOff }: Person): Workday[] {
  const { start, end } = attendanceRules(world);
  const own = attendance(world).filter(({ t1 }) => t1 === String(empSK));
  return Array.from({ length: daysOfHistory + 1 }, (_, index) => {
    const date = subDays(world.now(), daysOfHistory - index);
    const day = dayText(date);
    const timeIn = own.find(({ t3, t5 }) => t3 === day && t5 === 'In');
    const timeOut = own.findLast(({ t3, t5 }) => t3 === day && t5 === 'Out');
    const away = daysOff.includes(date.getDay()) ? 'off' : isOnLeave(world, empSK, day) ? 'leave' : 'absent';
    return {
      date,
      day,
      status: timeIn || timeOut ? 'present' : away,
      timeIn,
      timeOut,
      minutesLate: timeIn ? Math.max(minutes(timeIn.t4) - minutes(start), 0) : 0,
      minutesEarly: timeOut ? Math.max(minutes(end) - minutes(timeOut.t4), 0) : 0,
    };
  });
}

/** Minutes since midnight of "HH:mm:ss" or "HHmmss". */
function minutes(time: string): number {
  const digits = time.replaceAll(':', '');
  return Number(digits.slice(0, 2)) * 60 + Number(digits.slice(2, 4));
}
