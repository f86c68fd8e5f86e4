import { format, subDays } from 'date-fns';
import type { InOutRecord, LastRecord } from '../../src/records/attendance.ts';
import type { AttendanceFlags } from '../../src/records/home.ts';
import type { Person } from './people.ts';
import { today } from './days.ts';
import { store, type World } from './world.ts';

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
export const attendance = store((world) => yesterday(world.company.people, world.now()));

export function lastRecord(world: World, empSK: unknown): LastRecord {
  const [last] = attendance(world)
    .filter(({ t1 }) => t1 === String(empSK))
    .sort((one, other) => (one.t3 + one.t4 < other.t3 + other.t4 ? 1 : -1));
  return { t1: today(world), t2: format(world.now(), 'HH:mm'), t3: last?.t3 ?? '', t5: last?.t5 ?? 'Out' };
}

/** Yesterday's times in and out, so that the day begins as most days do: one person has forgotten to time out. */
function yesterday(people: Person[], now: Date): InOutRecord[] {
  return (['In', 'Out'] as const).flatMap((t5) =>
    people
      .filter(({ empSK }) => t5 === 'In' || empSK !== 1005)
      .map(({ empSK }) => ({
        t1: String(empSK),
        t2: `A${empSK}`,
        t3: format(subDays(now, 1), 'yyyyMMdd'),
        t4: t5 === 'In' ? '08:52:10' : '17:34:45',
        t5,
        locationSK: '5001',
        n7: '16.825300',
        n8: '96.128900',
        t8: 'Head Office, Yangon',
        t9: 'Other',
        t6: '',
      })),
  );
}
