import { menuKey, subMenu } from '@sandbox/company/access/menus';
import { waitingRequests } from '@sandbox/company/requests/counts';
import { employee, openScreen } from '@/testing/open-screen';
import { outOfReach, sentTo } from '@/testing/servers';
import { type Sandbox } from '@sandbox/sandbox';

const menu = 'servicemenu/getSubMenuList1';
const tile = (t1: string, t4: string, t7: string) => ({ syskey: 1, t1, t2: t1, t3: '', t4, t5: '', t7, n5: 1, n7: 0 });

describe('request hub', () => {
  it('opens a kind of request, and counts again on the way back', async () => {
    const { page, server } = await openScreen(
      'RequestmainPage',
      {},
      {
        prepare: (server) => {
          server.on(menu, () => ({
            menuList: [
              tile('Leave', 'RequestleavePage', 'md-calendar'),
              tile('Correction', 'IncomAndUnregTabPage', 'ios-remove-circle-outline'),
            ],
          }));
          server.on('serviceRegistrationAPI/getRequestNotiCountByEmpSK', () => ({
            leave: 1,
            unregister: '2',
            inclomplete: '3',
          }));
        },
      },
    );
    await expect.element(page.getByRole('button', { name: 'Leave 1' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Correction 5' })).toBeVisible();

    const counts = 'serviceRegistrationAPI/getRequestNotiCountByEmpSK';
    // A refusal counts nothing.
    for (const reply of [
      { state: false, msgDesc: 'Session expired' },
      { leave: 0, unregister: 2 },
    ]) {
      await page.getByRole('button', { name: 'Leave 1' }).click();
      await expect.element(page.getByText(/LV-507/)).toBeVisible();
      server.on(counts, () => reply);
      const before = sentTo(server, counts).length;
      await page.getByRole('button', { name: 'back' }).click();
      await expect.poll(() => sentTo(server, counts).length).toBeGreaterThan(before);
    }
    await expect.element(page.getByRole('button', { name: 'Leave', exact: true })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Correction', exact: true })).toBeVisible();
  });

  it('tells on each tile what waits behind it', async () => {
    const oneOfEach = (server: Sandbox) =>
      Object.fromEntries(Object.keys(waitingRequests(server, employee)).map((kind) => [kind, 1]));
    const prepare = (server: Sandbox) =>
      server.on('serviceRegistrationAPI/getRequestNotiCountByEmpSK', () => oneOfEach(server));
    const requestsys = menuKey('RequestmainPage');
    const { page } = await openScreen('RequestmainPage', { requestsys }, { prepare });
    for (const { t1 } of subMenu(requestsys))
      await expect.element(page.getByRole('button', { name: new RegExp(`^${t1} [12]$`) })).toBeVisible();
  });

  it('opens the corrections with the type of which some wait', async () => {
    const corrections = tile('Correction', 'IncomAndUnregTabPage', 'ios-remove-circle-outline');
    const prepare = (server: Sandbox) => server.on(menu, () => ({ menuList: [corrections] }));
    const { page } = await openScreen('RequestmainPage', {}, { prepare });
    await page.getByRole('button', { name: 'Correction 1' }).click();
    await expect.element(page.getByRole('button', { name: /^submitted/ })).toBeVisible();
    await expect.element(page.getByText(/^Check In\/Out date ~ \d/).first()).toHaveClass('main');
  });

  it('can be asked for again when the server could not be reached', async () => {
    const prepare = (server: Sandbox) => server.on(menu, outOfReach);
    const { page, server } = await openScreen('RequestmainPage', {}, { prepare });
    const retry = page.getByRole('button', { name: 'Try again' });
    await expect.element(retry).toBeVisible();

    server.on(menu, () => ({ menuList: [tile('Leave', 'RequestleavePage', 'md-calendar')] }));
    await retry.click();
    await expect.element(page.getByText('Leave')).toBeVisible();
  });
});
