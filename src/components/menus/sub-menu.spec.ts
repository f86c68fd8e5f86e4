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
