import { administrator, openScreen } from '@/testing/open-screen';
import type { Sandbox } from '../../../../sandbox/sandbox';

describe("the administrator's menu", () => {
  it.each([
    ['Locations', 'Head Office, Yangon'],
    ['Admin QR', 'Setup configuartion for QR.'],
    ['Login User', 'V-003 ~ Ma Aye Chan'],
  ])('leads from the home screen to %s', async (name, shown) => {
    const { page } = await openScreen('HomePage', {}, { as: administrator });
    await page.getByRole('button', { name: 'Admin' }).click();
    await page.getByRole('button', { name }).click();
    await expect.element(page.getByText(shown)).toBeVisible();
  });

  it('opens no tool that the tenant has switched off', async () => {
    const menuList = [{ t1: 'Login User', t4: 'LoginUserPage', t7: 'ios-contacts', n5: 1 }];
    const prepare = (server: Sandbox) => server.on('servicemenu/getSubMenuList1', () => ({ menuList }));
    const { page } = await openScreen('AdminPage', {}, { as: administrator, prepare });
    await page.getByRole('button', { name: 'Login User' }).click();
    await expect.element(page.getByText('Not available for this menu.')).toBeVisible();
    expect(document.querySelector('page-login-user')).toBeNull();
  });
});
