import { computed, type Signal, signal } from '@angular/core';

/** How many rows are drawn at a time: more than a screen holds. */
const step = 15;

/** Where further rows come from, such as a `PagedList`. */
export interface Pages {
  more: () => boolean;
  next: () => Promise<unknown>;
}

/**
 * The rows of a list of any length, drawn as far as the user has scrolled: cheap phones take seconds for a thousand. It
 * pages what is here as `PagedList` pages what a server has.
 */
export function growingList<R>(all: Signal<readonly R[]>, pages: () => Pages | undefined = () => undefined) {
  const count = signal(step);
  const hasRest = computed(() => all().length > count());
  const rows = computed(() => all().slice(0, count()));
  return {
    rows,
    more: computed(() => hasRest() || !!pages()?.more()),
    /** Draws more rows. Once all are drawn, those of a server's next page come first. */
    next: async () => {
      const drawn = rows().length;
      const answer = hasRest() || (await pages()?.next());
      // Room is made also for rows that are still on their way here, as those of an input are.
      count.set(drawn + step);
      return answer;
    },
  };
}
