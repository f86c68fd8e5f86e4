import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import type { LeaveRow } from '@/records/leave';
import { employee, officer, openScreen } from '@/testing/open-screen';
import type { Sandbox } from '../../../../sandbox/sandbox';

const annual = { t1: 'Annual Leave', t2: '10', t3: '2', t4: '0.5', t5: '3', t9: '20000101', t10: '29991231' };
const casual = { ...annual, t1: 'Casual Leave', t2: '5', t3: '0', t4: '6' };
const balances = (server: Sandbox) =>
  server.on('serviceSummary/getleavesummary', () => ({ arraylist: [annual, casual] }));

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
});
