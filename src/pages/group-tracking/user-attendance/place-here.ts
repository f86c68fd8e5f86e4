import { DestroyRef, inject, signal } from '@angular/core';
import { Position } from '@/platform/position/position';
import { type CheckInPlace, unknownPlace } from '@/providers/attendance/check-in-records';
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
      const [latitude, longitude] = [fix.latitude, fix.longitude].map((degrees) => Number(degrees.toFixed(6)));
      const registered = (await locations.at(fix)).at(0);
      const name = latitude && longitude ? (registered?.t1 ?? `${latitude},${longitude}`) : unknownPlace;
      place.set({ name, latitude, longitude });
    } catch (failure) {
      log.info('Position', failure);
    }
  }

  const timer = setTimeout(() => place.update((found) => found ?? { name: unknownPlace }), patience);
  inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  void find(searchTime);

  return { place: place.asReadonly(), find };
}
