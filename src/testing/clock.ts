import { inject } from 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    beginning: string;
  }
}

const beginning = new Date(inject('beginning')).getTime();
const BrowserDate = Date;
let started = BrowserDate.now();

/** Each test begins at the same moment, from which its clock goes on: so it gives the same result whenever it runs. */
class TestDate extends BrowserDate {
  static override now = () => beginning + BrowserDate.now() - started;
  static override [Symbol.hasInstance] = (value: unknown) => value instanceof BrowserDate;

  constructor(...values: unknown[]) {
    super(...((values.length > 0 ? values : [TestDate.now()]) as [number]));
  }
}

globalThis.Date = TestDate as unknown as DateConstructor;
beforeEach(() => void (started = BrowserDate.now()));
// The runner tells the files of a page apart by the time: with the tests' own, it would take a setup for read already.
afterAll(() => void (globalThis.Date = BrowserDate));
