import { computed, type Signal, signal } from '@angular/core';

/** How many rows are drawn at a time: more than a screen holds. */
const step = 30;

/**
 * The rows of a list of any length, drawn as far as the user has scrolled: cheap phones take seconds for a thousand. It
 * pages what is here as `PagedList` pages what a server has.
 */
export function growingList<R>(all: Signal<readonly R[]>) {
  const count = signal(step);
  return {
    rows: computed(() => all().slice(0, count())),
    more: computed(() => all().length > count()),
    next: async () => count.update((drawn) => drawn + step),
  };
}
