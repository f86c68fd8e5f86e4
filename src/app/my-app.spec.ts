import { openScreen } from '@/testing/open-screen';

describe('the app on a phone', () => {
  const { style } = document.documentElement;
  beforeEach(() => style.setProperty('--safe-area-inset-bottom', '48px'));
  afterEach(() => void style.removeProperty('--safe-area-inset-bottom'));

  it.each([
    ['RequestleavePage', 'ion-fab-button'],
    ['RequestleavenewPage', 'ion-footer ion-button'],
  ] as const)("keeps the buttons of %s clear of the phone's own", async (screen, button) => {
    await openScreen(screen);
    const box = () => document.querySelector(button)?.getBoundingClientRect();
    await expect.poll(() => box()?.height).toBeGreaterThan(0);
    await expect.poll(() => box()?.bottom).toBeLessThanOrEqual(innerHeight - 48);
  });

  it.each([
    ['HomePage', 'app-tile-grid button'],
    ['RequestleavePage', 'app-filter-toggle ion-button'],
  ] as const)('shows on %s that a finger presses %s', async (screen, selector) => {
    await openScreen(screen);
    await expect.poll(() => document.querySelector(selector)).not.toBeNull();
    const button = document.querySelector(selector)!;
    button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, composed: true }));
    await expect.poll(() => button.className).toContain('ion-activated');
    button.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true, composed: true }));
    expect(button.className).not.toContain('ion-activated');
  });

  it('does not call what is typed invalid', async () => {
    const { page } = await openScreen('CheckinadminPage');
    const box = page.getByLabelText('Location name');
    await box.fill('Market');
    await expect.poll(() => box.element().matches(':valid')).toBe(true);
  });
});
