import { computed, linkedSignal, type Signal, untracked } from '@angular/core';

/** How many rows are drawn at least: some screens of a tablet. */
const drawn = 60;
/** How many more are drawn at a time, and by how many the first one moves on. */
const step = 20;

/**
 * The drawn part of a list that is read from its end: a phone need not draw all of a long one to show that. It begins some
 * screens before the reader, and leaves nothing out after them, so no row goes while they scroll.
 */
export function nearbyRows<R extends { id: number }>(all: Signal<readonly R[]>, isAtEnd: Signal<boolean>) {
  const first = linkedSignal<readonly R[], number>({
    source: all,
    computation: (rows, before) => {
      if (!before || untracked(isAtEnd)) {
        const place = Math.max(0, rows.length - drawn);
        return place - (place % step);
      }
      // Who has all before their eyes has asked for those that come before.
      if (before.value === 0) return 0;
      // The first one may have gone.
      const ids = new Set(rows.map(({ id }) => id));
      const kept = before.source.slice(before.value).find(({ id }) => ids.has(id));
      return Math.max(
        0,
        rows.findIndex(({ id }) => id === kept?.id),
      );
    },
  });
  return {
    rows: computed(() => all().slice(first())),
    hasFirst: computed(() => first() === 0),
    /** Draws more rows before the others, if there are any. */
    goBack: () => {
      first.update((place) => Math.max(0, place - step));
    },
  };
}
