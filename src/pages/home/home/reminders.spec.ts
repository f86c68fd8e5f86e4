import { isTimeOutMissing } from '@/providers/attendance/attendance';
import type { InOut, LastRecord } from '@/records/attendance/attendance';
import { isAutomaticDue, isReminderDue } from './reminders';

const at = (clock: string, day: 'today' | 'yesterday', kind: InOut): LastRecord => ({
  today: '20261228',
  clock,
  day: day === 'today' ? '20261228' : '20261227',
  kind,
});

describe('reminders', () => {
  const workday = { start: '090000', end: '173000', msgDesc: 'true', state: false };

  it.each([
    ['a time out of yesterday, at any hour', at('06:00', 'yesterday', 'In'), workday, true],
    ['a time out of yesterday, on a holiday too', at('06:00', 'yesterday', 'In'), { ...workday, msgDesc: '' }, true],
    ['no time in before the working hours', at('09:00', 'yesterday', 'Out'), workday, false],
    ["today's time in from their first minute", at('09:01', 'yesterday', 'Out'), workday, true],
    ["today's time in until their end", at('17:30', 'yesterday', 'Out'), workday, true],
    ['no time in after them', at('17:31', 'yesterday', 'Out'), workday, false],
    ['no time in on a holiday', at('10:00', 'yesterday', 'Out'), { ...workday, msgDesc: '' }, false],
    ['a time in after a time out of today', at('13:00', 'today', 'Out'), workday, true],
    ['no time in when the day is done', at('13:00', 'today', 'Out'), { ...workday, state: true }, false],
    ['no time out before the end', at('17:30', 'today', 'In'), workday, false],
    ["today's time out after the end", at('17:31', 'today', 'In'), workday, true],
    ['without stored hours', at('10:00', 'yesterday', 'Out'), { start: '', msgDesc: 'true' }, true],
  ])('reminds of %s', (_, last, flags, due) => {
    expect(isReminderDue(last, flags, false)).toBe(due);
  });

  it('does not look at the hour after a notification', () => {
    expect(isReminderDue(at('20:00', 'yesterday', 'Out'), workday, true)).toBe(true);
    expect(isReminderDue(at('12:00', 'today', 'In'), workday, true)).toBe(true);
  });
});

it.each([
  ['09:00', 'yesterday', 'Out', false],
  ['09:01', 'yesterday', 'Out', true],
  ['12:00', 'today', 'Out', true],
  ['12:00', 'today', 'In', false],
  ['17:31', 'today', 'In', true],
  ['17:31', 'today', 'Out', false],
  ['17:31', 'yesterday', 'Out', true],
] as const)('offers an automatic time in/out at %s after "%s %s": %s', (time, day, kind, due) => {
  expect(isAutomaticDue(at(time, day, kind))).toBe(due);
});

it.each([
  ['08:00', 'yesterday', 'In', true],
  ['17:30', 'today', 'In', false],
  ['17:31', 'today', 'In', true],
  ['17:31', 'today', 'Out', false],
] as const)('misses a time out at %s after "%s %s": %s', (time, day, kind, missing) => {
  expect(isTimeOutMissing(at(time, day, kind), '173000')).toBe(missing);
});
