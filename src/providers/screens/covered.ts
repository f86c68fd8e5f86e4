const covers = ['ActionSheet', 'Alert', 'Loading', 'Modal', 'Popover'];

/**
 * Keeps screen readers and keys from what lies under a question, a window or a wait: not every web view heeds that these
 * are modal. Ionic would hide the screens alone, and for good where two of them close at once.
 */
export function shutCovered(app: HTMLElement): void {
  const open = new Set<EventTarget>();
  let shut: HTMLElement[] = [];
  const settle = () => {
    const over = ([...app.children] as HTMLElement[]).filter((part) => open.has(part));
    const screens = app.querySelectorAll<HTMLElement>(':scope > :is(app-side-menu, ion-nav)');
    const covered = over.length > 0 ? [...screens, ...over.slice(0, -1)] : [];
    for (const part of shut) if (!covered.includes(part)) part.inert = false;
    for (const part of covered) part.inert = true;
    shut = covered;
  };

  for (const cover of covers) {
    app.addEventListener(`ion${cover}WillPresent`, ({ target }) => {
      open.add(target!);
      settle();
    });
    app.addEventListener(`ion${cover}WillDismiss`, ({ target }) => {
      open.delete(target!);
      settle();
    });
  }
  // A window also goes with the screen that it is a part of, and says nothing then.
  new MutationObserver(settle).observe(app, { childList: true });
}
