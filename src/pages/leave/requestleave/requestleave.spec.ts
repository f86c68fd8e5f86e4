import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { choose } from '@/testing/choose';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { outOfReach, sentTo, serverError } from '@/testing/servers';
import { formDay } from '@/providers/texts/time-texts';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { type Sandbox } from '@sandbox/sandbox';
import { format, subBusinessDays } from 'date-fns';

const searches = (server: Sandbox) => sentTo(server, 'serviceLeave/searchLeavetaken');

async function openFilters(as: number) {
  const app = await openScreen(
    'RequestleavePage',
    {},
    {
      as,
      prepare: (server) =>
        server.on('serviceChat/getfromdateandtodate', () => ({
          state: true,
          fromDate: '20261110',
          todate: '20261120',
        })),
    },
  );
  await app.page.getByRole('button', { name: 'Filters' }).click();
  return app;
}

describe('leave list', () => {
  it('shows only reporting officers the requests of the team', async () => {
    const { page } = await openFilters(employee);
    await expect.element(page.getByText('LV-507 ~ Ma Aye Chan')).toBeVisible();
    expect(page.getByText(/Ko Htet Naing/).elements()).toEqual([]);
    await expect.element(page.getByRole('button', { name: 'Requests of, Self' })).toBeDisabled();
  });

  it('narrows the rows that are here by status and member', async () => {
    const { page, server } = await openFilters(officer);
    await choose('Status', 'Pending');
    await expect.element(page.getByText('No result found')).toBeVisible();
    await choose('Requests of', 'Team Members');
    await expect.element(page.getByText('LV-506 ~ Ko Htet Naing')).toBeVisible();
    await expect.element(page.getByText('LV-507 ~ Ma Aye Chan')).toBeVisible();
    expect(page.getByText(/LV-505/).elements()).toEqual([]);
    expect(searches(server)).toMatchObject([{ mstatus: '0', fromdate: '', todate: '' }]);

    leaveRequests(server).find(({ syskey }) => syskey === 506)!.n5 = 2;
    TestBed.inject(Events).publish('decided', { kind: {}, keys: [506], haveWaited: true });
    await expect.element(page.getByText(/LV-506/)).not.toBeInTheDocument();
  });

  it('asks for the days that the user has chosen, in their order', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 28) });
    onTestFinished(() => void vi.useRealTimers());
    const { page, server } = await openFilters(employee);
    const take = async (label: string, day: string) => {
      await page.getByLabelText(label).click();
      await page.getByRole('button', { name: new RegExp(`${day}$`) }).click();
    };
    await take('End Date', 'November 2');
    await expect.element(page.getByText('Start Date must be earlier than End Date!')).toBeVisible();
    await take('Start Date', 'November 16');
    await expect.element(page.getByText(/LV-503/)).toBeVisible();
    await expect.element(page.getByText(/LV-507/)).not.toBeInTheDocument();
    expect(searches(server).slice(1)).toMatchObject([{ mstatus: '1', fromdate: '20261116', todate: '20261116' }]);
  });

  it('shows a leave that the user has moved out of the days that are listed', async () => {
    const { page, server } = await openFilters(employee);
    const { t1, t2 } = leaveRequests(server).find(({ syskey }) => syskey === 507)!;
    await pick('Start Date', formDay(t1));
    await pick('End Date', formDay(t2));
    await page.getByText(/LV-507/).click();
    const update = page.getByRole('button', { name: 'Update' });
    await expect.element(update).toBeVisible();
    const workday = subBusinessDays(new Date(new Date().getFullYear() + 1, 11, 31), 1);
    await pick('Start Date', format(workday, 'yyyy-MM-dd'));
    await update.click();
    const day = format(workday, 'dd/MM/yyyy');
    await expect.element(page.getByText(`${day} - ${day}`)).toBeVisible();
  });

  it('deletes an own submitted request from its row, for good also when the list gets no answer any more', async () => {
    const { page, server } = await openScreen('RequestleavePage');
    const publish = vi.spyOn(TestBed.inject(Events), 'publish');
    await expect.element(page.getByText(/LV-507/)).toBeVisible();
    const rows = () => [...document.querySelectorAll('ion-item-sliding')];
    await expect.poll(() => rows().map(({ disabled }) => disabled)).toEqual([false, true, true, true]);
    const remove = page.getByRole('button', { name: 'Delete' });
    // A row slides only once it has found its buttons.
    await expect
      .poll(() =>
        rows()[0]
          .open('end')
          .then(() => remove.query()),
      )
      .not.toBeNull();
    server.on('serviceLeave/searchLeavetaken', outOfReach);
    await remove.click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText(/LV-507/)).not.toBeInTheDocument();
    expect(publish.mock.calls).toEqual([['getleavelist'], ['getPendingData']]);
    const kept = await TestBed.inject(KeyValueStore).get('searchLeavetaken');
    expect(kept!.map(({ t8 }) => t8)).toEqual(['LV-505', 'LV-503', 'LV-502']);
  });

  it('says so when it has nothing to show because the server cannot be reached', async () => {
    const { page, server } = await openScreen(
      'RequestleavePage',
      {},
      {
        prepare: (server) => server.on('serviceLeave/searchLeavetaken', serverError),
      },
    );
    await expect.element(page.getByText("Can't connect right now. [002-298]")).toBeVisible();
    server.on('serviceLeave/searchLeavetaken', () => ({}));
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText('No result found')).toBeVisible();
  });

  it('reads rows with empty fields and with keys as texts', async () => {
    const own = {
      syskey: '1',
      parentid: String(employee),
      t1: null,
      t2: null,
      t8: 'LV-1',
      empName: 'Aye',
      type: null,
      n2: '1',
      n5: '1',
    };
    const dataList = [own, null, { ...own, syskey: '2', t8: 'LV-2', n5: '2', userid: null, apporveDate: null }];
    const { page } = await openScreen(
      'RequestleavePage',
      {},
      { prepare: (server) => server.on('serviceLeave/searchLeavetaken', () => ({ dataList })) },
    );
    await expect.element(page.getByText('1 days of leave approved')).toBeVisible();
    expect(document.querySelector('ion-list')!.textContent).not.toMatch(/null|undefined|Approved by/);
    await page.getByText('LV-1 ~ Aye').click();
    await expect.element(page.getByRole('button', { name: 'Update' })).toBeVisible();
  });
});
