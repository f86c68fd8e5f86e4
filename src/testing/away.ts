/** Brings the app to the foreground, or another one in its place. */
export function show(isShown: boolean): void {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(!isShown);
  document.dispatchEvent(new Event('visibilitychange'));
}

/** Puts the app away, and takes it up again after so many minutes. */
export function stayAway(minutes: number): void {
  show(false);
  passTime(minutes);
  show(true);
}

let ahead = 0;

/** Moves the clock that stands still for no other part of a test. */
function passTime(minutes: number): void {
  if (!vi.isMockFunction(Date.now)) {
    // Each file of tests has a clock of its own.
    const clock = Date.now;
    ahead = 0;
    vi.spyOn(Date, 'now').mockImplementation(() => clock() + ahead);
  }
  ahead += minutes * 60_000;
}
