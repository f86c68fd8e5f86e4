import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { administrator, openScreen } from '@/testing/open-screen';
import type { Sandbox } from '@sandbox/sandbox';

describe('a menu without entries', () => {
  it.each([
    ['AdminPage', 1],
    ['RequestmainPage', 0],
  ] as const)('on %s asks the older operation %i times', async (screen, times) => {
    const older = vi.fn(() => ({ menuList: '' }));
    const { page } = await openScreen(
      screen,
      {},
      {
        as: administrator,
        prepare: (server) => {
          server.on('servicemenu/getSubMenuList1', () => ({ menuList: null }));
          server.on('serviceLogin/getSubMenuList', older);
        },
      },
    );
    await expect.element(page.getByText('No result found')).toBeVisible();
    expect(older).toHaveBeenCalledTimes(times);
  });

  it('says why only where the older operation has none either', async () => {
    const prepare = (server: Sandbox) => {
      server.on('servicemenu/getSubMenuList1', () => ({ state: false, msgDesc: 'No data found' }));
      server.on('serviceLogin/getSubMenuList', () => ({ menuList: [{ t1: 'Working Hours', t4: 'WorkingHoursPage' }] }));
    };
    const { page, server } = await openScreen('AdminPage', {}, { as: administrator, prepare });
    await expect.element(page.getByRole('button', { name: 'Working Hours' })).toBeVisible();
    expect(page.getByText('No data found').query()).toBeNull();

    server.on('serviceLogin/getSubMenuList', () => ({ state: false }));
    await TestBed.inject(Navigation).setRoot('AdminPage');
    await expect.element(page.getByText('No data found')).toBeVisible();
  });
});

describe('the Metro theme', () => {
  it.each([
    ['HomePaperlessPage', ['#99b433', '#b91d47']],
    ['RequestmainPage', ['#b91d47', '#99b433']],
    ['AdminPage', ['#b91d47', '#99b433']],
  ] as const)('gives the ninth and the tenth tile of %s the colours %j', async (screen, colours) => {
    const menuList = Array.from({ length: 10 }, (_, place) => ({ syskey: place, t1: `Tile ${place + 1}` }));
    const prepare = (server: Sandbox) => server.on('servicemenu/getSubMenuList1', () => ({ menuList }));
    const { page } = await openScreen(screen, {}, { prepare });
    await TestBed.inject(ThemeSettingProvider).setActiveTheme('metro-theme');
    for (const [place, backgroundColor] of colours.entries())
      await expect.element(page.getByRole('button', { name: `Tile ${place + 9}` })).toHaveStyle({ backgroundColor });
  });
});
