import { TestBed } from '@angular/core/testing';
import { menuKey } from '@sandbox/company/access/menus';
import { type Sandbox } from '@sandbox/sandbox';
import { format, subDays } from 'date-fns';
import { page } from 'vitest/browser';
import { Dialer } from '@/platform/dialer';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { SubMenus } from '@/providers/menus/sub-menus';
import { Navigation } from '@/providers/screens/navigation';
import { teamRecord } from '@/records/attendance/team';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { administrator, employee, officer, openScreen } from '@/testing/open-screen';
import { noneInWords, sentTo, serverError } from '@/testing/servers';

const week = 'serviceAttendance/readMyDay';
const footer = () =>
  [...document.querySelectorAll('app-member-footer button')].map((entry) => entry.textContent.trim());

describe("a member's details", () => {
  it("lead on with the member's key before their record is there", async () => {
    const prepare = (server: Sandbox) => void server.hold('serviceAttendance/orgchart1');
    const { server } = await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    const push = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    await press('Last positions');
    await expect.poll(() => push.mock.calls).toHaveLength(1);
    await page
      .getByRole('button', { name: /^Route of/ })
      .first()
      .click();
    await choose('Check In Type', 'Unregistered');

    await expect
      .poll(() => push.mock.calls)
      .toMatchObject([
        ['ShowmapdetailPage', { empSyskey: employee }],
        ['ShowmapRoutePage', { empSyskey: employee }],
        ['MyUnregisteredPage', { data: { syskey: employee } }],
      ]);
    expect(sentTo(server, 'serviceAttendance/getRouteTrackList')).toMatchObject([
      { n1: employee, t1: expect.stringMatching(/^\d{8}$/) },
    ]);
  });

  it('are followed by a profile, also where the server has words in place of their officers', async () => {
    const profile = { state: false, msgDesc: 'No data found', t1: 'V-003', t2: 'Ma Aye Chan', t11: 'Nurse' };
    const prepare = (server: Sandbox) => server.on('serviceSummary/readByprofile', () => profile);
    await openScreen('DetailorgPage', { data: { syskey: employee } }, { prepare });
    await expect.element(page.getByText('Nurse')).toBeVisible();
  });

  it('open at today, though a busy week stands before it', async () => {
    const rowsOf = (daysAgo: number) => {
      const t1 = format(subDays(new Date(), daysAgo), 'yyyyMMdd');
      return Array.from({ length: 30 }, (_, place) => ({ syskey: 100 * daysAgo + place + 1, n17: 1, n8: 1, t1 }));
    };
    const prepare = (server: Sandbox) => server.on(week, () => ({ dataList1: [6, 1, 0].flatMap(rowsOf) }));
    await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    const today = page.getByRole('heading', { name: format(new Date(), 'dd/MM/yyyy EEEE') });
    await expect.poll(() => document.querySelectorAll('app-week-row').length).toBe(90);
    await expect.element(today).toBeInViewport();
  });

  it('go back week by week, and skip none that failed', async () => {
    const { server } = await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer });
    await expect.element(page.getByText('Monday').first()).toBeVisible();
    server.on(week, serverError);
    await press('The week before');
    await expect.element(page.getByText("Can't connect right now. [002-186]")).toBeVisible();
    server.restore(week);
    await press('The week before');
    await expect.poll(() => sentTo(server, week)).toMatchObject([0, 1, 1].map((n1) => ({ n1, t1: employee })));

    server.on(week, () => noneInWords);
    await press('The week before');
    await expect.element(page.getByText('No data found')).toBeVisible();
    await press('The week before');
    await expect.poll(() => sentTo(server, week).map(({ n1 }) => n1)).toEqual([0, 1, 1, 2, 3]);
  });

  it('bring name and footer with "Try again" where the record did not come', async () => {
    const chart = 'serviceAttendance/orgchart1';
    const prepare = (server: Sandbox) => {
      server.on(chart, serverError);
      server.on('servicemenu/getSubMenuList1', () => ({
        menuList: ['Leave', 'Daily', 'Assets'].map((t1) => ({ t1 })),
      }));
    };
    const { server } = await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    await expect.element(page.getByRole('button', { name: 'Chat' })).toBeDisabled();
    server.restore(chart);
    await press('Try again');
    await expect.element(page.getByText(/V-003\s+Ma Aye Chan/)).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Chat' })).toBeEnabled();
    await expect.poll(footer).toEqual(['Leave', 'Daily', 'Assets']);
    expect(sentTo(server, week)).toHaveLength(1);
  });

  it('offer no chat with somebody who has no account there, and call nobody away for another field', async () => {
    const data = { ...teamRecord({ syskey: employee, t2: 'Ma Aye Chan', inoutflag: 0 }), t6: '2', empSK: employee };
    await openScreen('MyteaminfoPage', { data }, { as: officer });
    await expect.element(page.getByRole('img', { name: 'Not timed in' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Chat' })).toBeDisabled();
  });

  it('show an entry in the words that it was written in', async () => {
    const dataList1 = [{ n17: 1, n8: 1, t1: '20240108', t6: 'A $%call$% with Bago' }];
    const prepare = (server: Sandbox) => server.on(week, () => ({ dataList1 }));
    await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    await expect.element(page.getByText('A call with Bago')).toBeVisible();
  });

  it('lead to a profile that says when it could not be read, and is asked for again', async () => {
    const profile = 'serviceSummary/readByprofile';
    const { server } = await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer });
    server.on(profile, () => null);
    await page.getByText(/V-003\s+Ma Aye Chan/).click();
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    await expect.element(page.getByText('Join Date')).not.toBeInTheDocument();

    server.restore(profile);
    await press('Try again');
    await expect.element(page.getByText('V-002 U Zaw Min (Sales Manager)')).toBeVisible();
    expect(sentTo(server, profile).at(-1)).toMatchObject({ empSK: officer, t1: employee });
  });

  it('lead to their profile and a call', async () => {
    const dial = vi.fn();
    await openScreen(
      'MyteaminfoPage',
      { empSK: employee },
      { as: officer, providers: [{ provide: Dialer, useValue: { dial } }] },
    );
    await page.getByText(/V-003\s+Ma Aye Chan/).click();
    await expect.element(page.getByText('V-002 U Zaw Min (Sales Manager)')).toBeVisible();
    await press('Call +959700000003');
    await press('Call');
    await expect.poll(() => dial.mock.calls).toEqual([['+959700000003']]);
  });

  it("lead to their own team and its summary, not to the viewer's", async () => {
    const { server } = await openScreen('MyteaminfoPage', { empSK: employee }, { as: administrator });
    await TestBed.inject(KeyValueStore).set('myteamsys', menuKey('MyteammainPage'));
    await TestBed.inject(Navigation).setRoot('MyteaminfoPage', { empSK: 1014 });
    await press('Team');
    await expect.element(page.getByText('Ko Wai Yan')).toBeVisible();
    await press('Summary');
    await expect.poll(() => sentTo(server, 'serviceAttendance/getRoSummary')).toMatchObject([{ empSK: 1014 }]);
  });

  it('are silent where the server has words in place of a menu', async () => {
    const refresh = vi.spyOn(SubMenus.prototype, 'refresh');
    const prepare = (server: Sandbox) => server.on('servicemenu/getSubMenuList1', () => noneInWords);
    await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    await expect.poll(() => refresh.mock.settledResults[0]?.type).toBe('fulfilled');
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('have a second row for a long menu, and no "Team" for somebody without one', async () => {
    const menuList = ['Leave', 'Daily', 'Assets', 'Appraisal', 'Fifth', 'Team', 'Seventh'].map((t1) => ({ t1 }));
    const prepare = (server: Sandbox) => server.on('servicemenu/getSubMenuList1', () => ({ menuList }));
    await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    await expect.poll(footer).toEqual(['Leave', 'Daily', 'Assets', 'Appraisal', 'Fifth', 'More']);
    await press('More');
    await expect.poll(footer).toEqual(['Seventh', 'More']);
  });
});
