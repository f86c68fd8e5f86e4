import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/key-value-store';
import { Navigation } from '@/providers/navigation';
import { Session } from '@/providers/session';
import { openScreen } from '@/testing/open-screen';

async function openMenu() {
  const screen = await openScreen('ThemePage');
  const pushByName = vi.spyOn(TestBed.inject(Navigation), 'pushByName').mockResolvedValue();
  /** Presses an entry of the menu. */
  const choose = async (name: string) => {
    await vi.waitFor(() => document.querySelector('ion-menu')!.open());
    await screen.page.getByRole('button', { name }).click();
  };
  return { ...screen, choose, pushByName };
}

describe('the side menu', () => {
  it('opens My Day and Collaboration only where the home menu offers them', async () => {
    const { page, choose, pushByName } = await openMenu();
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
    await vi.waitFor(() => expect(pushByName.mock.calls).toEqual([['AttendTrackingTabPage'], ['SupertabsPage']]));

    await TestBed.inject(Session).update({ n7: 0 });
    await choose('Collaboration');
    await expect.element(page.getByText(/^Please, check phone number or name/)).toBeVisible();
  });
});
