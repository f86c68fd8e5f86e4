import { computed, linkedSignal, type Signal } from '@angular/core';

/** How many rows are drawn: some screens of a tablet. */
const drawn = 60;
/** By how many rows the drawn part moves at a time. */
const step = 20;

export type NearbyRows = ReturnType<typeof nearbyRows>;

/**
 * The drawn part of a list that is read from its end: the rows around the reader. Whatever changes, a phone lays out no
 * more than these.
 */
export function nearbyRows<R extends { id: number }>(all: Signal<readonly R[]>) {
  const last = computed(() => Math.max(0, all().length - drawn));
  /** Where the drawn part begins; at the end it has no place of its own, and goes on with the list. */
  const begin = linkedSignal<readonly R[], number | undefined>({
    source: all,
    computation: (rows, before) => {
      if (before?.value === undefined) return undefined;
      const first = before.source.at(before.value);
      const place = rows.findIndex(({ id }) => id === first?.id);
      return place < 0 ? before.value : place;
    },
  });
  const first = computed(() => Math.min(begin() ?? last(), last()));

  const moveTo = (place?: number): boolean => {
    const former = first();
    begin.set(place === undefined ? undefined : Math.max(0, Math.min(place, last())));
    return first() !== former;
  };
  return {
    rows: computed(() => all().slice(first(), first() + drawn)),
    hasFirst: computed(() => first() === 0),
    hasLast: computed(() => first() === last()),
    /** Each tells whether other rows are drawn now. */
    showLast: () => moveTo(),
    goBack: () => moveTo(first() - step),
    goOn: () => moveTo(first() + step),
  };
}
