/*
 * Merges three tables of answers into one; a later table would win if two shared a name.
 */
import type { Answers, World } from '../../company/world.ts';
import { appraisals } from './appraisals.ts';
import { moods } from './moods.ts';
import { objectives } from './objectives.ts';

/** Appraisals, objectives and moods. */
export function performance(world: World): Answers {
  return { ...appraisals(world), ...objectives(world), ...moods(world) };
}
