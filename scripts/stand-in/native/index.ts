import { files } from './files.ts';
import { http } from './http.ts';
import { media } from './media.ts';
import type { Phone } from './native.ts';
import { people } from './people.ts';
import { sqlite } from './sqlite.ts';
import { storage } from './storage.ts';
import { surroundings } from './surroundings.ts';
import { transfers } from './transfers.ts';

export type Act = (options: object, answer: (data: object) => void) => unknown;

/** Every plugin's native side: what it does for the methods that the app calls. */
export function nativeSide(phone: Phone): Record<string, Record<string, Act>> {
  return {
    ...files(phone),
    ...http(phone),
    ...media(phone),
    ...people(phone),
    ...sqlite(phone),
    ...storage(phone),
    ...surroundings(phone),
    ...transfers(phone),
  } as never;
}
