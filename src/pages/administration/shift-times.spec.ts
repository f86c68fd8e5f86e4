import { workingTime } from './shift-times';

describe('the times of a shift', () => {
  it.each([
    ['09:35', '17:30', '00:45', '7 hours 20 mins'],
    ['09:00', '09:00', '01:00', '00 hours 00 mins'],
    ['09:00', '10:00', '01:05', '0 hours 0 mins'],
    ['09:00', '10:00', '01:10', undefined],
    ['22:00', '06:00', '00:00', undefined],
    ['', '06:00', '00:00', undefined],
  ])('leaves of %s to %s with a break of %s: %s', (start, end, pause, text) =>
    expect(workingTime(start, end, pause)?.text).toBe(text),
  );
});
