import { getDebugNode } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { configListOf } from '@sandbox/company/access/configuration';
import { menuKey } from '@sandbox/company/access/menus';
import { type Sandbox } from '@sandbox/sandbox';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { choose } from '@/testing/choose';
import { administrator, openScreen } from '@/testing/open-screen';
import { sentTo, serverError } from '@/testing/servers';
import { charts, fixedSet } from './charts';
import { Dashboard } from './dashboard';

const heads = 'serviceEmployee/getAllEmpMnFPercent';
const menu = 'servicemenu/getSubMenuList1';
const slides = () => [...document.querySelectorAll('page-infographic section')].map((slide) => slide.ariaLabel);
const debugged = (screen: string) => getDebugNode(document.querySelector(screen))!;

function open(prepare?: (server: Sandbox) => void) {
  return openScreen('InfographicPage', { dashboardsyskey: menuKey('InfographicPage') }, { as: administrator, prepare });
}

function withSales(server: Sandbox) {
  configListOf(server, 'demo').at(-1)!.n1 = 1;
}

function ofOrganisations(server: Sandbox) {
  const check = server.answerTo('serviceEmployee/getemployeeInfo');
  server.on('serviceEmployee/getemployeeInfo', (_, asked) => check({ domain: 'harbour' }, asked));
}

describe('the dashboard', () => {
  it('shows a chart whose rows came before its switch', async () => {
    let release!: () => void;
    const { page, server } = await open((server) => {
      withSales(server);
      release = server.hold('serviceRegistrationAPI/getVantorConfigList');
    });
    await expect.element(page.getByText('Total : 45')).toBeVisible();
    expect(slides()).toHaveLength(charts.filter(({ gate }) => !gate).length);
    release();
    await expect.poll(slides).toHaveLength(charts.length);
    await expect.element(page.getByText('Completed: 11')).toBeInTheDocument();
    expect(sentTo(server, 'getPcCountByStatus')).toMatchObject([{ domain: 'zeb001' }]);
    expect(sentTo(server, 'getEmptotCountByfunction')).toMatchObject([{ domain: 'demo', subdivSK: 0 }]);
    expect([...server.unknown]).toEqual([]);
  });

  it('narrows two charts to the branch that was picked last, and takes none beyond them', async () => {
    const { page, server } = await open();
    await expect.element(page.getByText('Total : 45')).toBeVisible();
    const release = server.hold(heads);
    await choose('Branch', 'Mandalay');
    await choose('Branch', 'Nay Pyi Taw');
    await expect.element(page.getByText('Total : 7')).toBeVisible();
    release();
    expect(sentTo(server, 'getEmptotCountByDept').map((body) => body['branchsyskey'])).toEqual([undefined, 42, 43]);
    expect(sentTo(server, 'getEmpCountByBranch')).toHaveLength(1);

    const count = charts.filter(({ gate }) => gate !== 'crmChart').length;
    for (const place of [2, 3]) {
      await page.getByRole('button', { name: 'Next chart' }).click();
      await expect.element(page.getByRole('img', { name: `${place} / ${count}` })).toBeVisible();
    }
    await expect.element(page.getByRole('button', { name: 'Branch, All branches' })).toBeDisabled();
    await expect.element(page.getByText('Total : 7')).toBeInTheDocument();
    await page.getByRole('button', { name: 'Previous chart' }).click();
    await expect.element(page.getByRole('button', { name: 'Branch, Nay Pyi Taw' })).toBeEnabled();
  });

  it('follows organisation and sub-division, and sends none that the organisation lacks', async () => {
    const { page, server } = await open(ofOrganisations);
    await expect.element(page.getByText('Total : 19')).toBeVisible();
    expect(slides()).toHaveLength(charts.filter(({ byOrganisation }) => byOrganisation).length);
    await choose('Sub Division', 'Hlaing Tharyar');
    await expect.element(page.getByText('Total : 9')).toBeVisible();

    server.on('serviceEmployee/getsubdivlist', () => ({}));
    await choose('Organization', 'Golden Teak Retail');
    await expect.element(page.getByText('Total : 17')).toBeVisible();
    expect(sentTo(server, heads).at(-1)).toMatchObject({ orgSK: 2, subdivSK: 0 });

    server.restore('serviceEmployee/getsubdivlist');
    await debugged('page-infographic').injector.get(Dashboard).getchangeDivision(1);
    await expect.element(page.getByText('Total : 19')).toBeVisible();
    expect(sentTo(server, menu)).toHaveLength(2);
  });

  it('shows its charts when there is no organisation to choose', async () => {
    const { page, server } = await open((server) =>
      server.on('serviceEmployee/getemployeeInfo', () => ({ state: true, allorgAdmin: true })),
    );
    await expect.element(page.getByText('Total : 19')).toBeVisible();
    expect(sentTo(server, heads)[0]['orgSK']).toBeUndefined();
  });

  it('shows the fixed set when its menu lists no charts', async () => {
    const { server } = await open((server) => {
      withSales(server);
      server.on(menu, () => ({ state: false, msgDesc: 'No data found' }));
    });
    await expect.poll(slides).toHaveLength(fixedSet.length);
    expect(slides()).toContain('OT Hours by Branch');
    expect(sentTo(server, 'getOTHoursByBranch')).toHaveLength(1);
    expect(sentTo(server, 'getPcCountByStatus')).toMatchObject([{ domain: 'demo' }]);
    expect(sentTo(server, 'serviceLogin/getSubMenuList')).toEqual([]);
  });

  it.each([
    ['organisations', 'serviceEmployee/getemployeeInfo', () => undefined],
    ['sub-divisions', 'serviceEmployee/getsubdivlist', ofOrganisations],
    ['branches', 'serviceTravel/getSetupList', () => undefined],
  ])('shows its charts, and says no more, where the server has no %s', async (_, operation, prepare) => {
    const toast = vi.spyOn(Overlays.prototype, 'toast');
    const { page } = await open((server) => {
      prepare(server);
      server.on(operation, () => ({ state: false, msgDesc: 'No data found' }));
    });
    await expect.element(page.getByText(/^Total : \d+/)).toBeVisible();
    expect(toast.mock.calls.flat()).not.toContain('No data found');
  });

  it('no longer asks for a chart that is switched off, and takes a new one up', async () => {
    const menuList = ['Department', 'Total Employee', 'Unheard Of'].map((t1, syskey) => ({ syskey, t1 }));
    const { page, server } = await open((server) => server.on(menu, () => ({ menuList })));
    await expect.poll(slides).toEqual(['Total Employee', 'Departments']);
    await page.getByRole('button', { name: 'Configuration' }).click();
    await page.getByRole('switch', { name: 'Total Employee' }).click();

    menuList.unshift({ syskey: 9, t1: 'Branches' });
    await debugged('page-info-config').componentInstance.getDashboardConfigs();
    await expect.element(page.getByRole('switch', { name: 'Branches' })).toBeChecked();

    menuList.push({ syskey: 10, t1: 'Yearly Salary' });
    await TestBed.inject(Navigation).pop();
    await expect.poll(slides).toEqual(['Departments', 'Branches', 'Yearly Salary']);
    expect(sentTo(server, heads)).toHaveLength(1);
    expect(await TestBed.inject(KeyValueStore).get('dashboardConfig')).toHaveLength(5);
  });

  it('keeps what it has drawn and not switched off, and its switches, while the server is away', async () => {
    const { page, server } = await open((server) => {
      withSales(server);
      server.on('serviceRegistrationAPI/getVantorConfigList', serverError);
    });
    await expect.element(page.getByText('Total : 45')).toBeVisible();
    await page.getByRole('button', { name: 'Configuration' }).click();
    await expect.element(page.getByRole('switch', { name: 'Total Employee' })).toBeChecked();
    await page.getByRole('switch', { name: 'Branches' }).click();
    server.restore('serviceRegistrationAPI/getVantorConfigList');
    server.on('serviceEmployee/getemployeeInfo', serverError);
    await TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('[002-391]', { exact: false })).toBeVisible();
    await expect.element(page.getByText('Total : 45')).toBeVisible();
    await expect.poll(slides).toHaveLength(charts.length - 1);
  });

  it('asks again for the organisation that was chosen', async () => {
    const { page, server } = await open(ofOrganisations);
    await expect.element(page.getByText('Total : 19')).toBeVisible();
    server.on('serviceEmployee/getsubdivlist', serverError);
    await choose('Organization', 'Golden Teak Retail');
    const again = page.getByRole('button', { name: 'Try again' });
    await expect.element(again).toBeVisible();
    server.restore('serviceEmployee/getsubdivlist');
    await again.click();
    await expect.poll(() => sentTo(server, heads).at(-1)).toMatchObject({ orgSK: 2 });
  });

  it('tells a chart without rows from one that failed, which it offers to ask for again', async () => {
    const { page, server } = await open((server) => {
      server.on('serviceEmployee/getEmptotCountByDept', () => ({ state: false }));
      server.on(heads, serverError);
    });
    await expect.element(page.getByText('[002-155]', { exact: false })).toBeVisible();
    await expect.element(page.getByText('No Result Found for Departments!')).toBeInTheDocument();
    server.restore(heads);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText('Total : 45')).toBeVisible();
  });
});
