import type * as engine from '../engine/exchange.ts';
import { Servers } from '../engine/servers.ts';
import { Company } from './company.ts';
import type { Person } from './people.ts';

export type { Body, Reply } from '../engine/exchange.ts';
export type Answer = engine.Answer<Person>;
/** The operations of an area, each with its answer. */
export type Answers = Record<string, Answer>;

/** What stores and areas stand on: the servers with their clock and files, and the company that they work for. */
export class World extends Servers<Person> {
  readonly company = new Company();

  protected owner(sessionID: unknown): Person | undefined {
    return this.company.signedIn(sessionID);
  }
}

/**
 * Declares something that a sandbox remembers. Each sandbox has its own, filled when it is first asked for: ask for it
 * inside an answer, and the tests that never need it don't wait for it.
 */
export function store<T extends object>(fill: (world: World) => T): (world: World) => T {
  const filled = new WeakMap<World, T>();
  return (world) => {
    if (!filled.has(world)) {
      const records = fill(world);
      filled.set(world, records);
      if (Array.isArray(records)) given.set(records, highest(records));
    }
    return filled.get(world)!;
  };
}

interface Keyed {
  syskey?: number;
}

/** The highest key that each list of records has had: no server gives one out twice. */
const given = new WeakMap<readonly Keyed[], number>();

function highest(records: readonly Keyed[], known = 0): number {
  return records.reduce((key, { syskey = 0 }) => Math.max(key, syskey), known);
}

/** The key for a new record among others. */
export function nextKey(records: readonly Keyed[], first = 1): number {
  const key = Math.max(highest(records, given.get(records)) + 1, first);
  given.set(records, key);
  return key;
}
