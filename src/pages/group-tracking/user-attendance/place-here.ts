import { DestroyRef, inject, signal } from '@angular/core';
import { Position } from '@/platform/position/position';
import { type CheckInPlace, placeAt, unknownPlace } from '@/providers/attendance/check-in-records';
import { log } from '@/providers/log';
import { CheckinLocations } from '@/providers/places/checkin-locations';

/** How long a position is waited for until the place counts as unknown, and how long it is looked for; in ms. */
const patience = 30_000;
const searchTime = 120_000;

/** Where the phone is: at a registered place, or else at its bare position. It begins to look at once. */
export function placeHere() {
  const locations = inject(CheckinLocations);
  const position = inject(Position);

  const place = signal<CheckInPlace | undefined>(undefined);

  async function find(timeout = patience): Promise<void> {
    try {
      const fix = await position.fix({ timeout });
      place.set(placeAt(fix, await locations.at(fix)));
    } catch (failure) {
      log.info('Position', failure);
    }
  }

  const timer = setTimeout(() => place.update((found) => found ?? { name: unknownPlace }), patience);
  inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  void find(searchTime);

  return { place: place.asReadonly(), find };
}
