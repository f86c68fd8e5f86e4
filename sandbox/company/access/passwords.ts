import type { Person } from '../people.ts';
import { store, type World } from '../world.ts';

/** The passwords that people have changed, by their keys. */
export const changedPasswords = store(() => new Map<number, string>());

export function passwordOf(world: World, { empSK }: Person): string {
  return changedPasswords(world).get(empSK) ?? 'zelk123';
}
