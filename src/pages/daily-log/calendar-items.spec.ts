import { calendarItems, olderDays, thisMonth } from './calendar-items';

const at = (day: number, hour = 0, minute = 0) => new Date(2027, 0, day, hour, minute);
const now = at(10, 12);

describe('an event of the calendar', () => {
  it.each([
    ['early in the morning', at(9, 0, 30), at(9, 1, 5), false, ['20270109 12:30 AM 1:05 AM']],
    ['of one whole day', at(9), at(9), true, ['20270109 9:00 AM 5:30 PM']],
    ['over night', at(8, 23), at(9, 1), false, ['20270108 11:00 PM 1:00 AM', '20270109 11:00 PM 1:00 AM']],
    ['until midnight', at(8, 23), at(9), false, ['20270108 11:00 PM 12:00 AM']],
    ['beyond the last kept day', at(17, 15), at(400, 16), false, ['20270117 3:00 PM 4:00 PM']],
    ['after it', at(18, 9), at(18, 10), false, []],
    ['without an end', at(9), new Date(NaN), false, []],
  ])('%s', (_, start, end, allDay, expected) => {
    const items = calendarItems([{ title: 'Fair', place: '', notes: '', start, end, allDay }], thisMonth.kept, now);
    expect(items.map(({ t4, t5, t6 }) => `${t5} ${t4} ${t6}`)).toEqual(expected);
  });

  it('is kept for the five weeks from the one that shows', () => expect(olderDays(5)).toEqual([-63, -29]));
});
