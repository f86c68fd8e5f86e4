import { inject } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    beginning: string;
  }
}

/** Each test begins at this moment, from which its clock goes on: so it gives the same result whenever it runs. */
const beginning = new Date(inject('beginning')).getTime();
let started = performance.now();
const now = () => Math.floor(beginning + performance.now() - started);

/** Also where an earlier file of the page has put another in its place. */
const BrowserDate = Date.prototype.constructor as DateConstructor;
BrowserDate.now = now;
globalThis.Date = new Proxy(BrowserDate, {
  construct: (target, values, made) => Reflect.construct(target, values.length > 0 ? values : [now()], made),
});

beforeEach(() => void (started = performance.now()));
