import { format } from 'date-fns';
import type { AttendanceFlags } from '../../../src/records/home/home.ts';
import { history } from './attendance-history.ts';
import { today } from '../days.ts';
import { store, type World } from '../world.ts';

/** The tenant's rules for times in and out, which a test may change. */
export const attendanceRules = store((): AttendanceFlags => ({
  checkInlink: 'checkin',
  timeInlink: 'timein',
  flagcheckin: true,
  flagtimein: true,
  shifttimeoutflag: true,
  shifttimeout: '17:30',
  reminderflag: false,
  start: '090000',
  end: '173000',
  autoTimeIn: false,
  msgDesc: 'true',
  state: false,
}));

/** Everybody's times in and out, oldest first. */
export const attendance = store(history);

/** An employee's last record as the home data tell it: today and the time of day, then the record's day and its kind. */
export function lastRecord(world: World, empSK: unknown) {
  const [last] = attendance(world)
    .filter(({ t1 }) => t1 === String(empSK))
    .sort((one, other) => (one.t3 + one.t4 < other.t3 + other.t4 ? 1 : -1));
  return { t1: today(world), t2: format(world.now(), 'HH:mm'), t3: last?.t3 ?? '', t5: last?.t5 ?? 'Out' };
}
