import { TestBed } from '@angular/core/testing';
import { type Sandbox } from '@sandbox/sandbox';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { administrator, openScreen } from '@/testing/open-screen';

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
