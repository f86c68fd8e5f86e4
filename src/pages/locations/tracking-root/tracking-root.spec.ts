import { format, subMonths } from 'date-fns';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';

const operation = 'serviceAttendance/readTrackingRecord';

const windows = (server: Sandbox) =>
  server.requests.filter((request) => request.operation === operation).map(({ body }) => [body['start'], body['size']]);

const records = (from: number, to: number, total: number) =>
  Array.from({ length: Math.max(0, Math.min(to, total) - from + 1) }, (_, index) => ({
    t1: '20260105',
    t2: '20260105',
    t7: `Stop ${from + index}`,
    t13: '9:05 AM',
    t14: '',
  }));

describe('tracking records', () => {
  it('come page by page; a page that failed is asked for again', async () => {
    const prepare = (server: Sandbox) =>
      server.on(operation, ({ start, size }) => {
        if (start === 11 && windows(server).length === 2) throw new Unreachable();
        return { state: true, totalCount: 25, datalist: records(Number(start), Number(size), 25) };
      });
    const { page, server } = await openScreen(
      'TrackingRootPage',
      { data: { syskey: employee } },
      { as: officer, prepare },
    );
    await expect.element(page.getByText('Stop 10')).toBeInTheDocument();
    const shows = (text: string) => () => expect(document.body.textContent).toContain(text);
    await scrollToEnd(() => expect(windows(server).length).toBeGreaterThan(1));
    await expect.element(page.getByText("Can't connect right now. [005-341]")).toBeVisible();

    await scrollToEnd(shows('Stop 20'));
    await scrollToEnd(shows('Stop 25'));
    await expect.element(page.getByText('No more data is available!')).toBeVisible();
    expect(windows(server)).toEqual([
      [1, 10],
      [11, 20],
      [11, 20],
      [21, 30],
    ]);
  });

  it('are those of the days that were asked for last', async () => {
    const { page, server } = await openScreen('TrackingRootPage', { data: { syskey: employee } }, { as: officer });
    await expect.element(page.getByText('Hledan Market').first()).toBeVisible();
    const today = new Date();
    expect(server.requests.at(-1)?.body).toMatchObject({
      t1: 2,
      n1: employee,
      t2: format(subMonths(today, 1), 'yyyyMMdd'),
      t3: format(today, 'yyyyMMdd'),
    });

    server.on(operation, () => ({ state: false, totalCount: 0 }));
    await page.getByRole('button', { name: 'Filters' }).click();
    await page.getByRole('button', { name: 'Search' }).click();
    await expect.element(page.getByText('No Result Found')).toBeVisible();
    await expect.element(page.getByRole('checkbox', { name: 'All' })).not.toBeChecked();
  });

  it('lead to their details and the map of either end', async () => {
    const { page } = await openScreen('TrackingRootPage', { data: { syskey: employee } }, { as: officer });
    await page
      .getByText(/-Hledan Market/)
      .first()
      .click();
    await expect.element(page.getByRole('heading', { name: 'End' })).toBeVisible();
    await expect.element(page.getByText(format(new Date(), 'dd MMMM yyyy')).first()).toBeVisible();
    await page.getByRole('button', { name: /Hledan Market/ }).click();
    await expect.element(page.getByRole('heading', { name: 'Location' })).toBeVisible();
  });

  it('show and open with empty fields', async () => {
    const datalist = { t1: null, t2: null, t6: null, t7: 'Sule', t13: '9:05 AM', t14: null, t15: null };
    const { page } = await openScreen(
      'TrackingRootPage',
      { data: { syskey: employee } },
      { as: officer, prepare: (server) => server.on(operation, () => ({ state: 'true', totalCount: '1', datalist })) },
    );
    await page.getByText('Sule').click();
    await expect.element(page.getByRole('heading', { name: 'Start' })).toBeVisible();
  });
});
