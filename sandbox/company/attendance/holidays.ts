/*
 * Lists the holidays of two years by putting the year of the world's clock, and the one after it,
 * before each fixed day.
 */
import type { HolidayEntry } from '../../../src/records/administration/holiday.ts';
import { store } from '../world.ts';

/**
 * Days are month and day, and nothing sorts them later, so a new one must be inserted in order.
 */
const yearly: [day: string, name: string][] = [
  ['0104', 'Independence Day'],
  ['0212', 'Union Day'],
  ['0302', "Peasants' Day"],
  ['0413', 'သင်္ကြန်အကြိုနေ့'],
  ['0414', 'သင်္ကြန်အကျနေ့'],
  ['0417', 'Myanmar New Year'],
  ['0501', 'Labour Day'],
  ['0719', "Martyrs' Day"],
  ['1225', 'Christmas Day'],
];

/** The public holidays of this year and the next, earliest first. */
export const holidays = store((world): (HolidayEntry & { t3: string })[] =>
  [0, 1].flatMap((ahead) =>
    yearly.map(([day, t2]) => {
      // In 2030 the first row gives 20300104, and 20310104 for the year after.
      const t1 = `${world.now().getFullYear() + ahead}${day}`;
      return { t1, t2, t3: t1 };
    }),
  ),
);
