import { TestBed } from '@angular/core/testing';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { leaveBalance, type LeaveRow } from '@/records/requests/leave';
import { stayAway } from '@/testing/away';
import { button } from '@/testing/controls';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { outOfReach } from '@/testing/servers';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { type Sandbox } from '@sandbox/sandbox';

const annual = { t1: 'Annual Leave', t2: '10', t3: '2', t4: '0.5', t5: '3', t9: '20000101', t10: '29991231' };
const casual = { ...annual, t1: 'Casual Leave', t2: '5', t3: '0', t4: '6' };
const balances = (server: Sandbox) =>
  server.on('serviceSummary/getleavesummary', () => ({ arraylist: [annual, casual] }));

const approved = (count: number) => button(new RegExp(`^Approved ${count}`));

describe('leave summary', () => {
  it('adds up the days of a member of the team, and opens the requests behind each figure', async () => {
    const { page, server } = await openScreen(
      'LeavesummaryPage',
      { data: { syskey: employee }, frompage: 'myteaminfo', othername: 'Ma Aye Chan' },
      { as: officer, prepare: balances },
    );
    await expect.element(page.getByText('3 / 12.5 days')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Without Pay 1 days' })).toBeVisible();
    await expect.element(page.getByRole('listitem').last()).toHaveTextContent('Total Submitted Count4');

    for (const [figure, request] of [
      [/^Annual Leave/, /LV-505/],
      [/^Without Pay/, /LV-503/],
      [/^Pending/, /LV-507/],
      [/^Approved/, /LV-502/],
    ]) {
      await page.getByRole('button', { name: figure }).click();
      await expect.element(page.getByText(request)).toBeVisible();
      await TestBed.inject(Navigation).pop();
    }
    expect(server.requests.filter(({ body }) => 'n1' in body && body['n1'] !== employee)).toEqual([]);
  });

  it('takes the last figure off for the applicant of a request', async () => {
    const { page } = await openScreen(
      'LeavelistPage',
      { data: { empSK: employee } as LeaveRow },
      { as: officer, prepare: balances },
    );
    await expect.element(page.getByText('3 / 11.5 days')).toBeVisible();
    await expect.element(page.getByText('3 / -1.0 day')).toBeVisible();
    expect(page.getByText('Without Pay').elements()).toEqual([]);
  });

  it('tells what was decided overnight, with the requests behind it, and keeps its figures without an answer', async () => {
    const { page, server } = await openScreen('LeavesummaryPage');
    const decide = (n5: number) => (leaveRequests(server).find(({ syskey }) => syskey === 507)!.n5 = n5);
    await expect.element(approved(2)).toBeVisible();
    decide(2);
    const { distort } = server;
    server.distort = outOfReach;
    stayAway(15 * 60);
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    await expect.element(approved(2)).toBeVisible();
    server.distort = distort;
    await page.getByRole('button', { name: 'Try again' }).click();
    await approved(3).click();

    await expect.element(page.getByText(/LV-507/)).toBeVisible();
    decide(3);
    stayAway(10);
    await expect.element(page.getByText(/LV-507/)).not.toBeInTheDocument();
    await TestBed.inject(Navigation).pop();
    await expect.element(approved(2)).toBeVisible();
  });

  it('keeps figures without an answer that were asked for in the moment of a change', async () => {
    const { page, server } = await openScreen('LeavesummaryPage');
    await expect.element(approved(2)).toBeVisible();
    vi.useFakeTimers({ toFake: ['Date'] });
    leaveRequests(server).find(({ syskey }) => syskey === 507)!.n5 = 2;
    TestBed.inject(Events).publish('getleavelist');
    await expect.element(approved(3)).toBeVisible();
    vi.useRealTimers();
    server.distort = outOfReach;
    stayAway(10);
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    await expect.element(approved(3)).toBeVisible();
  });

  it('makes up no figure that the server has left empty', async () => {
    const arraylist = [
      { t1: 'Annual Leave', t2: null, t3: null, t4: null, t5: null },
      { ...casual, t5: null },
      { ...casual, t1: 'Medical Leave', t2: '8', t3: '0.35', t4: '0' },
    ];
    const { page } = await openScreen(
      'LeavesummaryPage',
      {},
      { prepare: (server) => server.on('serviceSummary/getleavesummary', () => ({ arraylist })) },
    );
    await expect.element(page.getByRole('button', { name: 'Annual Leave', exact: true })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Casual Leave - / 11.0 days' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Medical Leave 3 / 8.4 days' })).toBeVisible();
  });

  it.each([
    ['no days of absence where the server says in words that it has none', true, ' 0 days'],
    ['nothing where the session has ended', false, ''],
  ])('counts %s', async (_, state, days) => {
    const prepare = (server: Sandbox) => {
      server.on('serviceAttendance/checkvalidUser1', () => ({ state }));
      for (const operation of ['getAbsenceList', 'getAbsenceLateList'])
        server.on(`serviceAttendance/${operation}`, () => ({ state: false, msgDesc: 'No data found' }));
    };
    const { page } = await openScreen('LeavesummaryPage', {}, { prepare });
    await expect.element(page.getByText('Total Submitted Count')).toBeVisible();
    await expect.poll(() => document.querySelector('app-busy-spinner [role=status]')).toBeNull();
    await expect.element(page.getByRole('button', { name: `Absence${days}`, exact: true })).toBeVisible();
    await expect
      .element(page.getByRole('button', { name: `Late Absence/Early Out${days}`, exact: true }))
      .toBeVisible();
  });

  it('says once that there is no network', async () => {
    const { page, server } = await openScreen('RequestleavePage');
    server.distort = outOfReach;
    vi.spyOn(TestBed.inject(NetworkProvider), 'checkNetwork').mockReturnValue(false);
    await TestBed.inject(Navigation).push('LeavesummaryPage');
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    await expect.element(page.getByText(/005-164/)).toBeVisible();
    expect(document.querySelectorAll('ion-toast')).toHaveLength(1);
  });

  it.each([
    ['empty', () => ({ arraylist: '' }), 0],
    ['out of reach', outOfReach, 1],
  ])('hides the balances when they are %s, and keeps the copy and the other days', async (_, answer, retries) => {
    const { page, server } = await openScreen('LeavesummaryPage', {}, { prepare: balances });
    await expect.element(page.getByText('3 / 12.5 days')).toBeVisible();
    server.on('serviceSummary/getleavesummary', answer);
    server.on('serviceSummary/leavetakenCountByStatus', answer);
    TestBed.inject(Events).publish('getleavelist');
    await expect.element(page.getByText('Annual Leave')).not.toBeInTheDocument();
    await expect.element(page.getByText('Leave Status')).not.toBeInTheDocument();

    await TestBed.inject(Navigation).setRoot('RequestleavePage');
    await TestBed.inject(Navigation).push('LeavesummaryPage');
    await expect.element(page.getByText('Late Absence/Early Out')).toBeVisible();
    await expect.poll(() => page.getByRole('button', { name: 'Try again' }).elements()).toHaveLength(retries);
    expect(page.getByText(/Annual Leave|No Result Found/).elements()).toEqual([]);
    expect(await TestBed.inject(KeyValueStore).get('leavesummarydata')).toHaveLength(2);
  });

  it('lists every request that the server answers for a status, but no stored one of another status', async () => {
    const operation = 'serviceSummary/getLeaveTakenByEmpSKnStatus';
    const prepare = (server: Sandbox) => server.on(operation, () => ({ dataList: { t8: 'LV-9', n5: 4 } }));
    const { page, server } = await openScreen(
      'LeaveByStatusPage',
      { leaveType: '2', otherempsk: employee },
      { prepare },
    );
    await expect.element(page.getByText(/LV-9/)).toBeVisible();
    server.on(operation, outOfReach);
    await TestBed.inject(Navigation).setRoot('LeaveByStatusPage', { leaveType: '1', otherempsk: employee });
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    await expect.element(page.getByText(/LV-9/)).not.toBeInTheDocument();
  });

  it('leaves the reader of the copy where they are when the answer comes', async () => {
    const operation = 'serviceSummary/getLeaveTakenByEmpSKnStatus';
    const pending = { leaveType: '1', otherempsk: employee };
    const { page, server } = await openScreen('LeaveByStatusPage', pending, {
      prepare: (server) => {
        const leave = leaveRequests(server).find(({ syskey }) => syskey === 507)!;
        for (let key = 900; key < 930; key++) leaveRequests(server).push({ ...leave, syskey: key, t8: `LV-${key}` });
      },
    });
    await expect.element(page.getByText(/LV-900/)).toBeVisible();
    server.on(operation, outOfReach);
    await TestBed.inject(Navigation).setRoot('LeaveByStatusPage', pending);
    await scrollToEnd(() => expect(page.getByText(/LV-929/).elements()).toHaveLength(1));

    leaveRequests(server).at(-1)!.t8 = 'LV-anew';
    server.restore(operation);
    TestBed.inject(Events).publish('getleavelist');
    await expect.element(page.getByText(/LV-anew/)).toBeInViewport();
  });

  it('asks no more about an applicant whose balances are out of reach, and says when there are none', async () => {
    const { page, server } = await openScreen(
      'LeavelistPage',
      { data: { empSK: employee } as LeaveRow },
      { as: officer, prepare: (server) => server.on('serviceSummary/getleavesummary', outOfReach) },
    );
    await expect.element(page.getByText("Can't connect right now. [005-163]")).toBeVisible();
    expect(server.requests.filter(({ body }) => 'n1' in body)).toHaveLength(1);

    server.on('serviceSummary/getleavesummary', () => ({ state: false, msgDesc: 'Session expired' }));
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText('Session expired')).toBeVisible();
    await expect.element(page.getByText('Leave Status')).toBeVisible();

    server.on('serviceSummary/getleavesummary', () => ({}));
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText('No Result Found')).toBeVisible();
    expect(page.getByText('Absence').elements()).toEqual([]);
  });

  it('lists nothing of a type when the server refuses', async () => {
    const refusal = { state: false, dataList: { syskey: 1, t8: 'LV-1' } };
    const { page } = await openScreen(
      'LeaveByTypePage',
      { leaveData: leaveBalance(annual), otherempsk: employee },
      { prepare: (server) => server.on('serviceSummary/searchLeaveTakenByEmpSKnType', () => refusal) },
    );
    await expect.element(page.getByText('No Result Found', { exact: true })).toBeVisible();
  });
});
