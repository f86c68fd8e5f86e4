import { computed, inject } from '@angular/core';
import type { PositionFailure } from '@/platform/position/position';
import type { CheckInPlace } from '@/providers/attendance/check-in-records';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { resource } from '@/providers/resource';
import { Overlays } from '@/providers/screens/overlays';
import { onReopening } from '@/providers/screens/reopening';
import { throwIfEnded } from '@/providers/session/session';

/** How long the phone may look for its position. */
const patience = 50_000;
/** How long it may look once more, when a place is known. */
const shortPatience = 15_000;

/**
 * Where the user is: what the opener knows already, completed by the phone. Nothing is looked for without `known`. The
 * name is empty where no place is registered.
 */
export function whereabouts(known: () => CheckInPlace | undefined) {
  const locations = inject(CheckinLocations);
  const overlays = inject(Overlays);
  const position = inject(CurrentPosition);

  const found = resource({
    params: known,
    loader: async ({ params, abortSignal }): Promise<CheckInPlace> => {
      const { name, latitude, longitude } = params;
      if (name && latitude) return params;
      const explain = (failure: PositionFailure) => {
        throwIfEnded(failure);
        if (abortSignal.aborted) return;
        void overlays.alert({ title: 'Please, check location!' }, ['OK']);
        void position.explain(failure);
      };
      const fix = latitude && longitude ? { latitude, longitude } : await position.find(patience).catch(explain);
      if (!fix) return { name };
      const [registered] = await locations.at(fix);
      return { name: registered?.t1 ?? name, latitude: fix.latitude, longitude: fix.longitude };
    },
  });

  /** The user may have gone on while the form lay open. Without a new position the place stays as it was. */
  const renew = async () => {
    const fix = await position.find(shortPatience).catch(throwIfEnded);
    if (!fix) return;
    const [registered] = await locations.at(fix);
    found.set({ name: registered?.t1 ?? '', latitude: fix.latitude, longitude: fix.longitude });
  };
  let renewal = Promise.resolve();
  onReopening(() => {
    // What the opener knows is where the check-in has begun.
    if (!known() || known()?.latitude) return;
    renewal = renew();
    renewal.catch(() => undefined);
  });

  const place = computed<CheckInPlace>(() => found.value() ?? known() ?? { name: '' });

  return {
    place,
    isLoading: found.isLoading,
    /** The place of a check-in's end, looked up anew: the user is told when that fails. */
    async endPlace(): Promise<CheckInPlace> {
      await renewal;
      const { latitude = 0, longitude = 0 } = place();
      const [registered] = await locations.at({ latitude, longitude }, { callSite: 297 });
      return { ...place(), name: registered?.t1 ?? '' };
    },
    /** Says that a position is missing, and looks for it once more. */
    async miss(): Promise<void> {
      found.reload();
      await overlays.toast("Can't read location!");
    },
  };
}
