import { HttpBackend, HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { okrItems, todos } from '@sandbox/areas/performance/objectives';
import { type Sandbox } from '@sandbox/sandbox';
import { throwError } from 'rxjs';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { button } from '@/testing/controls';
import { employee, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { failsWith, loseReply, outOfReach, tellNoneInWords } from '@/testing/servers';
import { ToDoList } from './todolist/to-do-list';

const last = ({ requests }: Sandbox, name: string) =>
  requests.findLast(({ operation }) => operation.endsWith(`/${name}`))?.body;
const inMay = (server: Sandbox) => {
  vi.setSystemTime(new Date(2026, 4, 20, 9));
  server.now = () => new Date();
};

async function send(label: 'Save' | 'Update') {
  await button(label).click();
  await expect.element(button(label)).not.toBeInTheDocument();
}

describe('objectives and tasks', () => {
  it('begins without a range, and keeps the chosen period over a save', async () => {
    const { server } = await openScreen('TodolistPage', {}, { prepare: inMay });
    await button('Filters').click();
    await expect.element(button(/^Period, -/)).toBeInTheDocument();
    expect(last(server, 'getOKRList')).toMatchObject({ fromdate: '', todate: '', mstatus: 3, n7: 0 });

    await choose('Period', 'Q2 2026');
    await expect.poll(() => last(server, 'getOKRList')).toMatchObject({ fromdate: '20260401', todate: '20260630' });
    await choose('Period', 'Q1 2026');
    await expect.element(page.getByText('Prepare the quarterly report')).not.toBeInTheDocument();
    await page.getByText('Train the new colleagues').click();
    await expect.element(page.getByLabelText('Completed Date')).toHaveValue('2026-03-31');
    await send('Update');
    await expect.element(button(/^Period, Q1 2026/)).toBeInTheDocument();
    expect(last(server, 'getOKRList')).toMatchObject({ fromdate: '20260101', todate: '20260331' });
  });

  it.each([
    ['Start Date', '2026-05-04', '20260504', '20260520'],
    ['Start Date', '2026-06-01', '20260601', '20260601'],
    ['End Date', '2026-06-01', '20260520', '20260601'],
    ['End Date', '2026-05-04', '20260504', '20260504'],
  ])('narrows the list at the first day that is chosen: %s %s', async (label, day, fromdate, todate) => {
    const { server } = await openScreen('TodolistPage', {}, { prepare: inMay });
    await button('Filters').click();
    await pick(label, day);
    await expect.poll(() => last(server, 'getOKRList')).toMatchObject({ fromdate, todate });
  });

  it('takes a task that ends after next year', async () => {
    const { server } = await openScreen('OkrPage', {}, { prepare: inMay });
    await pick('End Date', '2027-12-31');
    await page.getByLabelText('End Date').click();
    await button('Next month').click();
    await button(/January 3$/).click();
    await button('Save').click();
    await expect.poll(() => last(server, 'saveOKR')).toMatchObject({ t3: '20260520', t4: '20280103' });
  });

  it('adds a deal with only what was filled in, and wins it', async () => {
    const { server } = await openScreen('TodolistPage', {}, { prepare: inMay });
    await choose('Type', 'Deal');
    await button('Add').click();
    await expect.element(button(/^Status, WIP/)).toBeInTheDocument();
    await page.getByRole('textbox', { name: /^Description/ }).fill('Rice for the canteen');
    await send('Save');
    const saved = last(server, 'saveOKR')!;
    expect(saved).toMatchObject({
      syskey: 0,
      t1: 'TBA',
      t9: 'TBA',
      t3: '20260520',
      t6: '-',
      n4: '4',
      n7: 3,
      userid: 'V-003',
    });
    expect(['t7', 't8', 'n3', 'n5', 'n8', 'n10', 'n12'].filter((field) => saved[field] !== undefined)).toEqual([]);
    await expect.element(button('Add')).toBeVisible();

    await page.getByText('Rice for the canteen').click();
    await expect.element(button('Update')).toBeVisible();
    await choose('Status', 'Won');
    await send('Update');
    expect(okrItems(server)[0]).toMatchObject({ t2: 'Rice for the canteen', n7: 1, t6: '20260520' });
    // The list, which had those in progress, turns to it.
    await expect.element(page.getByText('Rice for the canteen')).toBeVisible();
  });

  it('adds a deal once though the answer is lost, and shows it whatever its status', async () => {
    const { server } = await openScreen('TodolistPage');
    const before = okrItems(server).length;
    await choose('Type', 'Deal');
    await button('Add').click();
    await expect.element(button('Save')).toBeVisible();
    await choose('Status', 'New');
    await page.getByRole('textbox', { name: /^Description/ }).fill('Order paper');
    loseReply(server, 'serviceOKR/saveOKR');
    await send('Save');
    await expect.element(page.getByText('Order paper')).toBeVisible();
    expect(okrItems(server)).toHaveLength(before + 1);
  });

  it.each([
    ['was completed elsewhere meanwhile, and leaves it so', 3, 1],
    ['has no status', 0, 0],
  ])('changes a task that %s', async (_, opened, n7) => {
    const stored = (server: Sandbox) =>
      okrItems(server).find(({ t2, n9 }) => t2 === 'Prepare the quarterly report' && n9 === employee)!;
    const prepare = (server: Sandbox) => {
      stored(server).n7 = opened;
      tellNoneInWords(server, 'serviceOKR/getOKRList');
    };
    const { server } = await openScreen('TodolistPage', {}, { prepare });
    await page.getByText('Prepare the quarterly report').click();
    await page.getByRole('textbox', { name: /^Memo/ }).fill('Sent to the manager');
    stored(server).n7 = n7;
    await send('Update');
    expect(stored(server)).toMatchObject({ t8: 'Sent to the manager', n7 });
  });

  it('completes the last task in progress, though the answer is lost and the server has words for an empty list', async () => {
    const prepare = (server: Sandbox) => tellNoneInWords(server, 'serviceOKR/getOKRList');
    const { server } = await openScreen('TodolistPage', {}, { prepare });
    await page.getByText('Prepare the quarterly report').click();
    await choose('Status', 'Complete');
    loseReply(server, 'serviceOKR/saveOKR');
    await send('Update');
  });

  it('calls no change unsaved where the server has got busy since it took that', async () => {
    const { server } = await openScreen('TodolistPage');
    await page.getByText('Prepare the quarterly report').click();
    server.on('serviceOKR/saveOKR', () => {
      server.on('serviceOKR/getOKRList', () => ({ state: false, msgDesc: 'Busy' }));
      return outOfReach();
    });
    await button('Update').click();
    await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
  });

  it('shows an objective without status or key result, and tells why it was not saved', async () => {
    const { server } = await openScreen('TodolistPage');
    await choose('Type', 'Objective');
    expect(button('Add').query()).toBeNull();
    await page.getByText(/^Be the supplier/).click();
    await page.getByRole('textbox', { name: /^Memo/ }).fill('Ask for reviews');
    expect(button(/^(Status|Key Result)/).query()).toBeNull();

    server.on('serviceOKR/saveOKR', () => ({ state: false }));
    await button('Update').click();
    await expect.element(page.getByText('Save fail!')).toBeVisible();
    const objection = new HttpErrorResponse({ status: 400, error: '{"message":"The period is closed."}' });
    const backend = TestBed.inject(HttpBackend);
    const handle = backend.handle.bind(backend);
    vi.spyOn(backend, 'handle').mockImplementation((request) =>
      request.url.includes('saveOKR') ? throwError(() => objection) : handle(request),
    );
    await button('Update').click();
    await expect.element(page.getByText('The period is closed.')).toBeVisible();
    await expect.element(page.getByRole('textbox', { name: /^Memo/ })).toHaveValue('Ask for reviews');
  });
});

describe('to-do entries', () => {
  it('needs a description, and keeps it whole when the server forbids it', async () => {
    const { server } = await openScreen('HealthPage', {}, { prepare: inMay });
    await TestBed.inject(Navigation).push('TodoPage');
    await button('Save').click();
    await expect.element(page.getByText('Please enter description!')).toBeVisible();

    server.on('serviceDailyLog/saveToDoList', failsWith(403));
    await page.getByRole('textbox', { name: /^Description/ }).fill('Please Create list');
    await button('Save').click();
    await expect.element(page.getByText(/\[003-377]/)).toBeVisible();
    server.restore('serviceDailyLog/saveToDoList');
    const before = todos(server).length;
    loseReply(server, 'serviceDailyLog/saveToDoList');
    await send('Save');
    expect(todos(server)).toHaveLength(before + 1);
    expect(todos(server).at(-1)).toMatchObject({
      t1: 'Please Create list',
      t2: '20 May 2026',
      t3: '09:00',
      t4: 'High',
      n1: employee,
      n2: 0,
    });
  });

  it('lists, narrows, ticks off, opens and deletes them', async () => {
    const { server } = await openScreen('HealthPage');
    const entries = TestBed.runInInjectionContext(() => new ToDoList());
    await entries.list.reload();
    const [{ entry, time }] = entries.rows();
    expect(time).toBe('2:30 PM');

    entries.filter.set({ complete: 1, priority: 'medium' });
    expect(entries.rows()).toEqual([]);
    await entries.saveData(entry);
    await entries.list.reload();
    expect(entries.rows()).toHaveLength(1);

    await entries.gotoDetail(entry);
    await button('Delete').click();
    await button('Yes').click();
    await expect.element(button('Update')).not.toBeInTheDocument();
    expect(todos(server).filter(({ n1 }) => n1 === employee)).toEqual([]);
  });
});
