import { inject, signal } from '@angular/core';
import { DateRange } from '@/providers/lists/date-range';
import { Overlays } from '@/providers/screens/overlays';
import { recordDay } from '@/providers/texts/time-texts';

/** The days that a list is narrowed to, as "yyyyMMdd". */
export interface DayRange {
  from: string;
  to: string;
}

/** The two days of a list's date bar. What the bar suggests narrows nothing until the user has changed it. */
export function chosenDays(outOfOrder = 'Start Date must be earlier than End Date!') {
  const dateRange = inject(DateRange);
  const overlays = inject(Overlays);

  const start = signal('');
  const end = signal('');
  const range = signal<DayRange | undefined>(undefined);
  /** What was suggested last, and which days that were. */
  let suggestion: { from: string; to: string; days: 'server' | 'today' } | undefined;

  return {
    start,
    end,
    /** What the list is asked for; none for all days. */
    range,

    /** Goes back to all days, and fills the bar with the server's days, or with today in their place. */
    async suggest(days: 'server' | 'today' = 'server') {
      range.set(undefined);
      const [from, to] = [start(), end()];
      const [first, last] = await dateRange.getDateRangeFromServer(days);
      if (range()) return;
      // A day that the user has picked meanwhile stays, and narrows the list as soon as the other one is there.
      const hasPicked = start() !== from || end() !== to;
      if (start() === from) start.set(first);
      if (end() === to) end.set(last);
      suggestion = { from: first, to: last, days };
      if (hasPicked) await this.dateChange();
    },

    /** Suggests the days of a later day in place of those that the user has left as they were. */
    async catchUp() {
      if (suggestion?.from === start() && suggestion.to === end() && !range()) await this.suggest(suggestion.days);
    },

    /** Narrows the list to the days of the bar, if they are in order. */
    async dateChange() {
      const [from, to] = [start(), end()].map(recordDay);
      if (!from || !to) return;
      if (from > to) await overlays.toast(outOfOrder);
      else range.set({ from, to });
    },
  };
}
