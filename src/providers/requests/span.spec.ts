import { hoursText, roundedTime } from './span';

describe('a span', () => {
  it.each([
    ['2026-05-04 09:00', '2026-05-04 09:00', '00:00(0.00hrs)'],
    ['2026-05-04 09:00', '2026-05-04 09:05', '00:05(0.08hrs)'],
    ['2026-12-31 22:00', '2027-01-01 02:00', '04:00(4.00hrs)'],
    ['2026-03-28 08:00', '2026-03-30 08:20', '48:20(48.33hrs)'],
    ['2026-05-04 18:00', '2026-05-04 02:00', 'Invalid Time'],
    ['2026-05-05 09:00', '2026-05-04 23:00', 'Invalid Date'],
  ])('from %s to %s reads %s', (start, end, text) => {
    const [[startDate, startTime], [endDate, endTime]] = [start.split(' '), end.split(' ')];
    expect(hoursText({ startDate, startTime, endDate, endTime })).toBe(text);
  });

  it.each([
    ['09:07', 15, '09:00'],
    ['09:08', 15, '09:15'],
    ['09:45', 30, '10:00'],
    ['23:53', 15, '23:45'],
    ['23:59', 1, '23:59'],
  ])('rounds %s by %i minutes to %s', (time, step, rounded) => {
    expect(roundedTime(time, step)).toBe(rounded);
  });
});
