/*
 * Merges three sets of answers into one; if two shared a path, the later one would win.
 */
import type { Answers, World } from '../../company/world.ts';
import { assetAnswers } from './assets.ts';
import { controllerAnswers } from './controller.ts';
import { reservationAnswers } from './reservations.ts';

/** Reservations, assets and the facilities' controller. */
export function workplace(world: World): Answers {
  return { ...reservationAnswers(world), ...assetAnswers(world), ...controllerAnswers(world) };
}
