import { inject } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    beginning: string;
  }
}

/** Each test begins at this moment, from which its clock goes on: so it gives the same result whenever it runs. */
const beginning = new Date(inject('beginning')).getTime();

/** Also where an earlier file of the page has put another in its place. */
const BrowserDate = Date.prototype.constructor as DateConstructor;
let started = BrowserDate.now();
const now = () => beginning + BrowserDate.now() - started;

globalThis.Date = new Proxy(BrowserDate, {
  construct: (target, values, made) => Reflect.construct(target, values.length > 0 ? values : [now()], made),
  get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
});

beforeEach(() => void (started = BrowserDate.now()));
