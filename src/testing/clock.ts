import { inject } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    beginning: string;
  }
}

declare global {
  /** When the test has begun by the page's own clock. Its files share it: one takes back what the last has set on `Date`. */
  var testBegan: number;
}

/** Each test begins at this moment, from which its clock goes on: so it gives the same result whenever it runs. */
const beginning = new Date(inject('beginning')).getTime();
const now = () => Math.floor(beginning + performance.now() - testBegan);
const begin = () => void (globalThis.testBegan = performance.now());

const BrowserDate = Date.prototype.constructor as DateConstructor;
begin();
beforeEach(begin);
BrowserDate.now = now;
globalThis.Date = new Proxy(BrowserDate, {
  construct: (target, values, made) => Reflect.construct(target, values.length > 0 ? values : [now()], made),
});
