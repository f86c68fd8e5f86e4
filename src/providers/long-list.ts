import { computed, type Signal, signal } from '@angular/core';

/** How many rows are drawn at a time: more than a screen holds. */
const step = 30;

/** The rows of a list that may be long, drawn as far as the user scrolls: cheap phones take seconds for a thousand. */
export function longList<R>(all: Signal<readonly R[]>) {
  const count = signal(step);
  return {
    rows: computed(() => all().slice(0, count())),
    more: computed(() => all().length > count()),
    next: async () => count.update((drawn) => drawn + step),
  };
}
