import { record, text } from '../reader.ts';

/** A day on which the tenant does not work. */
export const holidayEntry = record({
  /** The day, as "yyyyMMdd". */
  t1: text,
  /** What is celebrated. */
  t2: text,
});
export type HolidayEntry = ReturnType<typeof holidayEntry>;
