/*
 * What a user makes reaches its server exactly once, whatever happens to the network, the app or the session. The servers
 * can't tell a repeat from a new thing, but let us read back what they hold: so nothing leaves a second time before
 * somebody has looked. An item goes this way, and lies on the phone at each step:
 *
 *   made ──▶ waits ──▶ left (`sent`) ──▶ there (`held`) ──▶ forgotten after two days
 *              ▲          │  │  │            │
 *              │   refused│  │  │no answer   │changed or taken back meanwhile:
 *              │          ▼  │  ▼            ▼ it leaves again, under its key
 *              │   `refusal` │ looked for ──▶ there
 *              │   rests     │  │    │
 *              ├── changed ◀─┘  │    │no clear answer for a day (`tries`):
 *              └── not there ◀──┘    ▼ it rests too, until its user has it removed or tried again
 *
 * A file that follows its item is named there before it has come. It is tried ever less often, and given up in the end.
 *
 * `Box` has what users and the app ask for, and the order in which items leave; `Carrier` takes one of them along this way;
 * `FollowingFiles` brings what may come later.
 */

import type { Key } from '@/providers/servers/answers';
import type { Tries } from './tries';

/** What the user wants a server to hold. */
export interface Item<B = unknown> {
  /** The moment it was made: a later one is higher. */
  id: number;
  kind: string;
  /** Tenant and user: only their session sends it. */
  owner: string;
  /** Items of one lane leave in their order; lanes don't wait for each other. */
  lane: string;
  /** It holds the time at which it was made; what belongs to a session joins as it leaves. */
  body: B;
  /** The names of its files that are still to be uploaded. */
  files: readonly string[];
  /** What has left without a clear answer. */
  sent?: B;
  /** What its server holds of it. */
  held?: B;
  /** When its server was known to hold it, in milliseconds: a list that was asked for before may lack it. */
  heldSince?: number;
  /** Its key there, once that is known. */
  key?: Key;
  /** The user has taken it back. */
  removed?: true;
  /** Why its server does not take it. It rests until the user acts. */
  refusal?: string;
  /** Its tries since the last clear answer. With a `refusal`, it rests as there have been too many. */
  tries?: Tries;
  /** Its user wants it whatever stands in its way. */
  insisted?: true;
  /** What waited as it was made, and says the same. */
  repeats?: number;
}

/** What an item is made of: a photo or another file stands where its name is to be. */
export type WithFiles<T> = string extends T ? T | File : T extends object ? { [K in keyof T]: WithFiles<T[K]> } : T;

/** How an item that is not done stands, as its list says it. What is `notKept` waits only as long as the app is open. */
export type Standing = 'sending' | 'waiting' | 'notKept' | 'refused' | 'unanswered';

/** Said of what waits on a phone that is full. */
export const notKept = [
  'This phone has no room for it. Leave the app open until it is sent.',
  'ဤဖုန်းတွင် သိမ်းရန် နေရာမရှိပါ။ ပေးပို့ပြီးသည်အထိ အက်ပ်ကို ဖွင့်ထားပါ။',
] as const;

/** Goes onto an item that has changed or got a clear answer: no former answer counts. */
export const anew = { refusal: undefined, tries: undefined, insisted: undefined };

/** Whether the server holds all of it, and nothing is left to do. */
export function isDone(item: Item): boolean {
  return !item.removed && item.files.length === 0 && isHeld(item);
}

/** Whether the server holds what its user wants. Nobody knows while something else may have arrived. */
export function isHeld({ body, held, sent }: Item): boolean {
  return sent === undefined && isEqual(held, body);
}

export function isEqual(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}

/** How a kind knows its items among what its server holds. */
export interface Comparison<B, R> {
  keyOf(row: R): Key | undefined;
  isSame(row: R, sent: B): boolean;
}

/**
 * Which row of the server stands for which item, by the items' ids. A row stands for one item only, the first that it
 * can be: of two equal messages, one is there and the other is not.
 */
export function matchRows<B, R>(
  items: readonly Item<B>[],
  rows: readonly R[],
  { keyOf, isSame }: Comparison<B, R>,
): Map<number, R> {
  const free = new Set(rows);
  const found = new Map<number, R>();
  const take = ({ id }: Item<B>, isIt: (row: R) => boolean) => {
    const row = [...free].find(isIt);
    if (row === undefined) return;
    free.delete(row);
    found.set(id, row);
  };
  const hasKey = ({ key }: Item<B>) => key !== undefined;
  for (const item of items.filter(hasKey)) take(item, (row) => String(keyOf(row)) === String(item.key));
  for (const item of items.filter((item) => !hasKey(item))) {
    const left = item.sent ?? item.held;
    if (left) take(item, (row) => isSame(row, left));
  }
  return found;
}
