import { computed, type Signal, signal } from '@angular/core';

/** How many rows are drawn at a time: more than a screen holds. */
const step = 30;

/**
 * The rows of a list of any length, drawn as far as the user has scrolled: cheap phones take seconds for a thousand. It
 * pages what is here as `PagedList` pages what a server has.
 */
export function growingList<R>(all: Signal<readonly R[]>) {
  const count = signal(step);
  const more = computed(() => all().length > count());
  const rows = computed(() => all().slice(0, count()));
  return {
    rows,
    more,
    /** Draws more rows. Once all are drawn, those of a server's next page come first. */
    next: async (nextPage?: () => Promise<unknown>) => {
      const drawn = rows().length;
      const answer = more() || (await nextPage?.());
      // Room is made also for rows that are still on their way here, as those of an input are.
      count.set(drawn + step);
      return answer;
    },
  };
}
