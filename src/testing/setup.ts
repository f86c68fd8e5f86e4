import './clock';

// The app's code comes after the clock.
const { SessionEnded } = await import('@/providers/session/session');

/** Every test begins on a phone that has stored nothing, with a clock that runs. */
beforeEach(() => {
  localStorage.clear();
  vi.useRealTimers();
});

/** A busy page of tests may never be idle. Ionic waits for that before it hears the back button. */
beforeEach(() => {
  const whenIdle = requestIdleCallback.bind(window);
  vi.spyOn(window, 'requestIdleCallback').mockImplementation((act, options) =>
    whenIdle(act, { timeout: 1000, ...options }),
  );
});

/** The next file of a page could not set its clock right again. */
afterEach(() => void vi.useRealTimers());

/**
 * Whoever leaves breaks off what they had begun, at times once the app of their test has gone. The browser is told past
 * Vitest, which would leave all other failures to a listener of ours.
 */
EventTarget.prototype.addEventListener.call(
  window,
  'unhandledrejection',
  (event) => {
    if ((event as PromiseRejectionEvent).reason instanceof SessionEnded) event.stopImmediatePropagation();
  },
  { capture: true },
);
