import { inject, InjectionToken, Service } from '@angular/core';

/** How long after a change of what is open a tap still counts as meant for what was there before, in milliseconds. */
export const afterglow = new InjectionToken('afterglow', { factory: () => 400 });

const changes = [
  'ionNavWillChange',
  'ionNavDidChange',
  'ionActionSheetWillPresent',
  'ionActionSheetDidPresent',
  'ionAlertWillPresent',
  'ionAlertDidPresent',
  'ionModalWillPresent',
  'ionModalDidPresent',
  'ionPopoverWillPresent',
  'ionPopoverDidPresent',
  'ionActionSheetWillDismiss',
  'ionAlertWillDismiss',
  'ionModalWillDismiss',
  'ionPopoverWillDismiss',
  // The side menu.
  'ionWillClose',
];

/**
 * Screens change at once, so an impatient tap would press what has come up under the finger. It falls on a pane that
 * lies over the app for a moment, and for as long as the taps go on.
 */
@Service()
export class LateTaps {
  private readonly pause = inject(afterglow);
  private readonly pane = document.createElement('div');
  private lifting?: ReturnType<typeof setTimeout>;

  constructor() {
    this.pane.style.cssText = 'position: fixed; inset: 0; z-index: 100001';
    this.pane.addEventListener('pointerdown', () => this.cover());
    // The finger scrolls.
    this.pane.addEventListener('pointercancel', () => this.pane.remove());
  }

  catchIn(app: HTMLElement): void {
    if (!this.pause) return;
    const rest = () => {
      app.append(this.pane);
      this.cover();
    };
    for (const change of changes) app.addEventListener(change, rest, { capture: true });
  }

  private cover(): void {
    clearTimeout(this.lifting);
    this.lifting = setTimeout(() => this.pane.remove(), this.pause);
  }
}
