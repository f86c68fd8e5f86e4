import { addDays, eachDayOfInterval, isValid, max, min } from 'date-fns';
import type { DeviceEvent } from '@/platform/calendar';
import { recordDayOf, shownTimeOf } from '@/providers/texts/time-texts';
import type { CalendarImportItem } from '@/records/attendance/daily-log';

/** Days from today, both included: -1 is yesterday. */
export type Days = readonly [first: number, last: number];

/** The days that the server is told an import stands for, and the days of which events are sent, at first. */
export const thisMonth = { told: [-56, 28], kept: [-28, 7] } as const satisfies Record<string, Days>;

/** Five weeks back from the week that a list shows. */
export function olderDays(week: number): Days {
  return [-(7 * week + 28), -(7 * week - 6)];
}

/** The days that the phone's calendar is read for. */
export function readDays(week: number, platform: string): Days {
  return [-(7 * week + 56), -(7 * week - (platform === 'ios' ? 6 : 27))];
}

export function datesOf(days: Days, now: Date): Date[] {
  return days.map((day) => addDays(now, day));
}

/** One item for each of the kept days that an event touches, by the phone's clock. */
export function calendarItems(events: readonly DeviceEvent[], kept: Days, now: Date): CalendarImportItem[] {
  const [first, last] = datesOf(kept, now);
  return events
    .filter(({ start, end }) => isValid(start) && isValid(end))
    .flatMap(({ title, place, start, end, allDay }) => {
      const [t4, t6] = allDay ? ['9:00 AM', '5:30 PM'] : [start, end].map(shownTimeOf);
      // What ends at midnight has no part in the day that begins then.
      const lastMoment = allDay ? end : max([start, end.getTime() - 1]);
      const days = { start: max([start, first]), end: min([lastMoment, last]) };
      if (recordDayOf(days.start) > recordDayOf(days.end)) return [];
      return eachDayOfInterval(days)
        .map(recordDayOf)
        .map((day) => ({ t1: title ?? '', t2: place, t3: allDay, t4, t5: day, t6, t7: day }));
    });
}
