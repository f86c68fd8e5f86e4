import { TestBed } from '@angular/core/testing';
import { Attendance } from './attendance';
import { type InOutRecord, shiftEnd } from '@/records/attendance/attendance';

describe('a time in of the 4th', () => {
  it.each([
    // A shift of the night is the next day's until the next night begins.
    ['21:50', '06:00', '05 05:55', 'goes on'],
    ['21:50', '06:00', '05 07:00', 'may have ended on 05 at 06:00'],
    ['21:50', '06:00', '05 21:45', 'lacks the time out of 05 at 06:00'],
    ['19:55', '08:00', '05 09:30', 'may have ended on 05 at 08:00'],
    ['13:50', '02:00', '05 03:00', 'may have ended on 05 at 02:00'],
    // One until midnight may begin before noon.
    ['11:50', '00:00', '04 18:00', 'goes on'],
    ['11:50', '00:00', '05 00:05', 'may have ended on 05 at 00:00'],
    ['11:50', '24:00', '05 00:05', 'may have ended on 05 at 00:00'],
    ['11:50', '00:00', '05 11:45', 'lacks the time out of 05 at 00:00'],
    // Who works at night by now had come for a day.
    ['08:55', '00:00', '05 08:55', 'lacks the time out of 04 at 17:30'],
    ['10:55', '06:00', '05 08:55', 'lacks the time out of 04 at 17:30'],
  ])('at %s, with a shift until %s, on %s %s', (came, end, now, stands) => {
    const attendance = TestBed.inject(Attendance);
    const [day, clock] = now.split(' ') as [string, string];
    attendance.last.set({ today: `202701${day}`, clock, day: '20270104', kind: 'In' });
    attendance.made.set({ t3: '20270104', t4: `${came}:00`, t5: 'In' } as InOutRecord);
    attendance.shiftEnd.set(shiftEnd(end));
    const missed = attendance.missed();
    const how = missed?.day.endsWith(day) ? 'may have ended on' : 'lacks the time out of';
    const says = missed ? `${how} ${missed.endDay.slice(6)} at ${missed.end}` : attendance.isNightOn() && 'goes on';
    expect(says).toBe(stands);
  });
});
