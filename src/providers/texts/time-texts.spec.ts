import {
  changeTimeFormat,
  changeTimeFormat24to12hr,
  clockTime,
  dayInWords,
  formDay,
  recordDay,
  shownDay,
  timeFormat,
} from '@/providers/texts/time-texts';

describe('time texts', () => {
  it.each([
    [0, 5, '12:05 AM'],
    [9, 5, '9:05 AM'],
    [9, 75, '10:15 AM'],
    [12, 0, '12:00 PM'],
    [23, 59, '11:59 PM'],
  ])('writes %i hours and %i minutes as %s', (hours, minutes, text) => {
    expect(changeTimeFormat(hours, minutes)).toBe(text);
  });

  it.each([
    ['00:30', '12:30 AM'],
    ['0905', '9:05 AM'],
    ['90000', '9:00 AM'],
    ['8:05', '8:05 AM'],
    ['8:05 PM', '8:05 PM'],
    ['17:30 ', '5:30 PM'],
  ])('shows %s as %s', (text, shown) => {
    expect(timeFormat(text)).toBe(shown);
  });

  it.each([
    ['12:30 AM', '00:30'],
    ['9:05 AM', '09:05'],
    ['12:10 PM', '12:10'],
    ['1:45 PM', '13:45'],
    ['9:05', '21:05'],
  ])('reads %s as %s', (shown, text) => {
    expect(changeTimeFormat24to12hr(shown)).toBe(text);
  });

  it('rewrites days between records, forms and lists', () => {
    expect([shownDay('20260512'), formDay('20260512'), recordDay('2026-05-12')]).toEqual([
      '12/05/2026',
      '2026-05-12',
      '20260512',
    ]);
    expect(shownDay('')).toBe('');
  });

  it('tells a day in words', () => {
    expect(dayInWords('20261226', 'eng')).toBe('Saturday 26 December');
    expect(dayInWords('20261226', 'myanmar')).toBe('စနေနေ့၊ ဒီဇင်ဘာလ 26 ရက်');
  });
});

describe('a time on either clock', () => {
  it.each([
    ['9:35 AM', '09:35'],
    ['12:05 AM', '00:05'],
    ['12:45 PM', '12:45'],
    ['1:00 pm', '13:00'],
    ['17:30', '17:30'],
    ['7:15', '07:15'],
    ['14:30 PM', '14:30'],
    ['21:05:30', '21:05'],
    ['soon', ''],
  ])('reads %s as "%s"', (stored, time) => expect(clockTime(stored)).toBe(time));
});
