import { computed, type Signal, signal } from '@angular/core';
import { breath } from '@/platform/breath';

/** How many rows are drawn without a pause: the richest take a cheap phone 0.03 s each. */
const portion = 3;
/** How many portions follow each time that the end comes into view: together more than a screen holds. */
const portions = 5;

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
  const count = signal(portion);
  const hasRest = computed(() => all().length > count());
  const rows = computed(() => all().slice(0, count()));
  return {
    rows,
    more: computed(() => hasRest() || !!pages()?.more()),
    /** Draws more rows. Once all are drawn, those of a server's next page come first. */
    next: async () => {
      const drawn = rows().length;
      const answer = hasRest() || (await pages()?.next());
      for (let part = 1; part <= portions; part++) {
        // Room is made also for rows that are still on their way here, as those of an input are.
        count.set(drawn + part * portion);
        await breath();
      }
      return answer;
    },
  };
}
