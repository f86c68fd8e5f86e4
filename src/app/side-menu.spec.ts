import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Position } from '@/platform/position/position';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { employee, openScreen, signIn } from '@/testing/open-screen';
import { outOfReach, sentTo } from '@/testing/servers';

/** The menu is drawn once the phone is idle, or after three seconds. */
const slideOpen = () => vi.waitFor(() => document.querySelector('ion-menu')!.open(), { timeout: 10_000 });

async function openMenu(circumstances?: Parameters<typeof openScreen>[2]) {
  const screen = await openScreen('ThemePage', {}, circumstances);
  const opened = vi.spyOn(TestBed.inject(Navigation), 'show').mockResolvedValue();
  /** Presses an entry of the menu, which may have a count. */
  const choose = async (name: string) => {
    await slideOpen();
    await screen.page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
  };
  return { ...screen, choose, opened };
}

describe('the side menu', () => {
  it('comes to a phone that is never idle, too', async () => {
    vi.spyOn(window, 'requestIdleCallback').mockImplementation((act, { timeout } = {}) =>
      timeout ? window.setTimeout(act, timeout) : 0,
    );
    const { page } = await openMenu();
    await slideOpen();
    await expect.element(page.getByRole('button', { name: 'My Day' })).toBeVisible();
  });

  it('opens for a press that comes before the phone has been idle', async () => {
    vi.spyOn(window, 'requestIdleCallback').mockReturnValue(0);
    const { page } = await openScreen('HomePage');
    await page.getByRole('button', { name: 'Menu' }).click();
    await expect.element(page.getByRole('button', { name: /^Notifications/ })).toBeVisible();
  });

  it('opens My Day and Collaboration only where the home menu offers them', async () => {
    const { page, choose, opened } = await openMenu();
    for (const entry of ['My Day', 'Collaboration']) {
      await choose(entry);
      await expect.element(page.getByText('Not available for this menu.')).toBeVisible();
      await page.getByRole('button', { name: 'OK' }).click();
    }
    const item = { syskey: 1, t1: '', t2: '', t3: '', t5: '', t7: '', n5: 0, n7: 0 };
    const data = [
      { ...item, t4: 'CheckinPage' },
      { ...item, t4: 'TabsPage' },
    ];
    await TestBed.inject(KeyValueStore).set('menulistdata', [{ data }]);
    await choose('My Day');
    await choose('Collaboration');
    await expect.poll(() => opened.mock.calls).toEqual([['AttendTrackingTabPage'], ['SupertabsPage']]);

    await TestBed.inject(Session).update({ n7: 0 });
    await choose('Collaboration');
    await expect.element(page.getByText(/^Please, check phone number or name/)).toBeVisible();
  });

  it('registers the place of the phone as the home of a user who has none', async () => {
    const fix = async () => ({ latitude: 16.8661234, longitude: 96.1951234, accuracy: 5 });
    const { page, choose } = await openMenu({ providers: [{ provide: Position, useValue: { fix } }] });
    await choose('Register Home');
    await expect.element(page.getByText('#WFH - Ma Aye Chan')).toBeVisible();
    await expect.element(page.getByText('16.866123,96.195123')).toBeVisible();
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText('Saved successfully.')).toBeVisible();
    await slideOpen();
    await expect.element(page.getByRole('button', { name: 'Register Home' })).not.toBeInTheDocument();
  });

  it('offers nobody to register a home before it knows that they have none', async () => {
    const counts = 'serviceLogin/allnotification';
    const { page, server } = await openMenu({ prepare: (server) => server.on(counts, outOfReach) });
    await slideOpen();
    await expect.poll(() => sentTo(server, counts)).not.toHaveLength(0);
    await expect.element(page.getByRole('button', { name: 'Notifications' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Register Home' })).not.toBeInTheDocument();
    server.restore(counts);
    await document.querySelector('ion-menu')!.close();
    await slideOpen();
    await expect.element(page.getByRole('button', { name: 'Register Home' })).toBeVisible();
  });

  it('opens by a swipe only until the sign-in screen has been shown', async () => {
    const { server } = await openMenu();
    const canSwipe = () => document.querySelector('ion-menu')?.swipeGesture;
    await expect.poll(canSwipe, { timeout: 10_000 }).toBe(true);
    await TestBed.inject(Session).end();
    await expect.poll(canSwipe).toBe(false);
    await signIn(server, employee);
    await slideOpen();
    expect(canSwipe()).toBe(false);
  });
});
