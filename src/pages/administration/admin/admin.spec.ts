import { TestBed } from '@angular/core/testing';
import { Events } from '@/providers/events';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { LocalDatabase } from '@/providers/storage/local-database';
import { TeamCopies } from '@/providers/team/team-copies';
import { administrator, openScreen } from '@/testing/open-screen';
import type { Sandbox } from '@sandbox/sandbox';

describe("the administrator's menu", () => {
  it.each([
    ['Locations', 'Head Office, Yangon'],
    ['Admin QR', 'Setup configuartion for QR.'],
    ['Working Hours', 'Wednesday'],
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

  it('keeps a copy of all employees, which a reply without members leaves as it is', async () => {
    const { server } = await openScreen('AdminPage', {}, { as: administrator });
    const copies = () => TestBed.inject(LocalDatabase).rows('myteam_admin');
    const everybody = [expect.objectContaining({ data: expect.stringContaining('Khin Thiri') })];
    await expect.poll(copies).toEqual(everybody);

    await TestBed.inject(TeamCopies).getALLEmpDetailList();
    server.on('serviceAttendance/getALLEmpDetailList1', () => ({ state: false, msgDesc: 'Session expired' }));
    await TestBed.inject(TeamCopies).getALLEmpDetailList();
    expect(await copies()).toEqual(everybody);
  });

  it('stores the configuration list, and again whenever another screen has read it', async () => {
    const { server } = await openScreen('AdminPage', {}, { as: administrator });
    const copy = () => TestBed.inject(TenantConfig).copy();
    await expect.poll(copy).toHaveLength(10);

    server.on('serviceLogin/getConfigList', () => ({ dataList: [{ t1: 'payslip' }] }));
    TestBed.inject(Events).publish('configList', []);
    await expect.poll(copy).toHaveLength(1);
  });
});
