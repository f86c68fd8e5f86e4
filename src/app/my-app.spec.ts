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
});
