/** Every test begins on a phone that has stored nothing, at the time of the day. */
beforeEach(() => {
  localStorage.clear();
  vi.useRealTimers();
});
