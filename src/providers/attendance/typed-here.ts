import type { Fix } from '@/platform/position/position';
import { unknownPlace } from '@/providers/attendance/check-in-records';
import type { Session } from '@/providers/session/session';

/** Where the user is, as far as that is known. */
type Spot = Partial<Pick<Fix, 'latitude' | 'longitude'>> & { name?: string };

/** How far apart two positions may lie and still be one place, in degrees: as far as most registered places reach. */
const reach = 0.002;

/** How long it takes until the user is about something else, in milliseconds. */
const memory = 15 * 60_000;

/** A text that was typed for something that was not recorded: it is there again where that goes on, and nowhere else. */
export function typedHere(session: Session) {
  const kept = session.own<{ text: string; spot: Spot; end: number } | undefined>(undefined);
  return {
    at: (spot: Spot): string => {
      const typed = kept();
      return typed && Date.now() < typed.end && isSame(typed.spot, spot) ? typed.text : '';
    },
    keep: (text: string, spot: Spot): void => kept.set(text ? { text, spot, end: Date.now() + memory } : undefined),
    forget: (): void => kept.set(undefined),
  };
}

function isSame(one: Spot, other: Spot): boolean {
  const isNear = (here?: number, there?: number) =>
    here === there || (here !== undefined && there !== undefined && Math.abs(here - there) <= reach);
  // Two registered places may be neighbours.
  const isOther = one.name !== other.name && ![one.name, other.name].includes(unknownPlace);
  return !isOther && isNear(one.latitude, other.latitude) && isNear(one.longitude, other.longitude);
}
