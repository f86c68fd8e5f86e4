import { computed, linkedSignal, type Signal } from '@angular/core';
import { breath } from '@/platform/breath';

/** How many rows are drawn without a pause: the richest take a cheap phone 0.03 s each. */
const portion = 3;
/** How many portions follow each time that the end comes into view: together more than a screen holds. */
const portions = 5;

/** Where further rows come from, such as a `PagedList`. */
export interface Pages {
  /** Another value each time that the list begins again, if it does. */
  subject?: () => unknown;
  more: () => boolean;
  /** False when nothing came. */
  next: () => Promise<unknown>;
}

interface Growth {
  /** Where further rows come from once all are drawn. */
  pages?: () => Pages | undefined;
  /** What the rows answer, such as a text that was typed. With another one the list begins again at its top. */
  question?: () => unknown;
}

/**
 * The rows of a list of any length, drawn as far as the user has scrolled: cheap phones take seconds for a thousand. It
 * pages what is here as `PagedList` pages what a server has. A mere reload leaves the user where they are.
 */
export function growingList<R>(all: Signal<readonly R[]>, { pages, question }: Growth = {}) {
  const isEmpty = computed(() => all().length === 0);
  const subject = computed(() => [isEmpty(), question?.()]);
  const count = linkedSignal({ source: subject, computation: () => portion });
  const hasRest = computed(() => all().length > count());
  const rows = computed(() => all().slice(0, count()));
  return {
    rows,
    subject,
    more: computed(() => hasRest() || !!pages?.()?.more()),
    /** Draws more rows. Once all are drawn, those of a server's next page come first. */
    next: async () => {
      const drawn = rows().length;
      const answer = hasRest() || (await pages?.()?.next());
      for (let part = 1; part <= portions && count() >= drawn; part++) {
        // Room is made also for rows that are still on their way here, as those of an input are.
        count.set(drawn + part * portion);
        await breath();
      }
      return answer;
    },
  };
}
