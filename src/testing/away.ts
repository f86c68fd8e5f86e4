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

const clock = Date.now;
let ahead = 0;

/** Moves the clock that stands still for no other part of a test. */
function passTime(minutes: number): void {
  ahead = (vi.isMockFunction(Date.now) ? ahead : 0) + minutes * 60_000;
  vi.spyOn(Date, 'now').mockImplementation(() => clock() + ahead);
}
