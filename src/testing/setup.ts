/** Every test begins on a phone that has stored nothing, at the time of the day. */
beforeEach(() => {
  localStorage.clear();
  vi.useRealTimers();
});

/** The next file of a page could not set its clock right again. */
afterEach(() => void vi.useRealTimers());
