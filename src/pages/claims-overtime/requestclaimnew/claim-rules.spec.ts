import { claimTypeEntry } from '@/records/requests/overtime';
import { spanRefusal } from './claim-rules';

const [friday, saturday, sunday, holiday] = ['2026-05-08', '2026-05-09', '2026-05-10', '2026-05-11'];
const weekday = { t2: 'Meal Weekday OT', n4: 2 };
const restDay = { t2: 'Meal Holiday OT', n4: 8 };

describe('the span of a claim', () => {
  it.each([
    [restDay, sunday, sunday, '17:00', undefined],
    [restDay, sunday, holiday, '08:00', undefined],
    [restDay, sunday, sunday, '16:59', 'Invalid time'],
    [restDay, saturday, sunday, '17:00', 'Invalid start date'],
    [restDay, friday, saturday, '17:00', 'Please choose valid date'],
    [weekday, saturday, saturday, '11:00', undefined],
    [weekday, friday, sunday, '11:00', 'Invalid end date'],
    [weekday, holiday, holiday, '11:00', 'Please choose valid date'],
    [{ ...weekday, n4: 0 }, friday, friday, '08:30', 'Invalid time'],
    [{ t2: 'Meal on a journey', n4: 8 }, sunday, sunday, '09:00', undefined],
    [{ t2: 'Hotel' }, friday, friday, '08:00', 'Invalid time'],
    [{ t2: 'Taxi', n3: 1 }, friday, friday, '08:00', undefined],
    [{ t2: 'Taxi', n3: 1 }, saturday, friday, '10:00', 'Start Date must be earlier than End Date'],
  ])('of %o from %s 09:00 to %s %s is refused with: %s', (type, startDate, endDate, endTime, message) => {
    const span = { startDate, endDate, startTime: '09:00', endTime };
    expect(spanRefusal(claimTypeEntry(type), span, ['20260511'])?.message).toBe(message);
  });
});
