import { computed, linkedSignal, type Signal, signal } from '@angular/core';

/** How many rows are drawn at least: some screens of a tablet. */
const drawn = 60;
/** By how many rows the drawn part moves at a time. */
const step = 10;

export type NearbyRows = ReturnType<typeof nearbyRows>;

/**
 * The drawn part of a list that is read from its end: the rows around the reader. Whatever changes, a phone lays out no
 * more than these.
 */
export function nearbyRows<R extends { id: number }>(all: Signal<readonly R[]>) {
  const last = computed(() => {
    const place = Math.max(0, all().length - drawn);
    return place - (place % step);
  });
  const begin = linkedSignal<readonly R[], number>({
    source: all,
    computation: (rows, before) => {
      // The first one may have gone.
      const first = before?.source.slice(before.value).find(({ id }) => rows.some((row) => row.id === id));
      const place = rows.findIndex(({ id }) => id === first?.id);
      return place < 0 ? (before?.value ?? 0) : place;
    },
  });
  /** True while the drawn part goes on with the list. It lags a step behind: no row leaves as another one comes. */
  const follows = signal(true);
  const first = computed(() => Math.min(Math.max(begin(), follows() ? last() - step : 0), last()));

  const moveTo = (place: number): boolean => {
    const former = first();
    begin.set(Math.max(0, Math.min(place, last())));
    return first() !== former;
  };
  /** Holds the drawn part where it is, whatever comes before and after it. */
  const stay = (): void => {
    begin.set(first());
    follows.set(false);
  };
  return {
    stay,
    rows: computed(() => all().slice(first(), first() + drawn + 2 * step)),
    hasFirst: computed(() => first() === 0),
    hasLast: computed(() => first() >= last() - step),
    /** Each tells whether other rows are drawn now. */
    showLast: () => {
      follows.set(true);
      return moveTo(last());
    },
    goBack: () => {
      stay();
      return moveTo(first() - step);
    },
    goOn: () => moveTo(first() + step),
  };
}
