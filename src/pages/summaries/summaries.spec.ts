import { TestBed } from '@angular/core/testing';
import { attendance } from '@sandbox/company/attendance/attendance';
import { today } from '@sandbox/company/days';
import { type Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { shownDay } from '@/providers/texts/time-texts';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { administrator, employee, officer, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { failOnce, noneInWords, outOfReach, sentTo, serverError } from '@/testing/servers';

const counting = 'serviceAdmin/getATTRecordList';
const officers = 'serviceAttendance/getRoSummary';
const absent = 'serviceAdmin/getAbsentList';

const stored = () => TestBed.inject(KeyValueStore);
const tiles = () => [...document.querySelectorAll<HTMLElement>('app-count-board ion-item')];
const countOf = (label: string) =>
  parseInt(tiles().find((tile) => tile.textContent.includes(label))?.textContent ?? '');
const people = () => [...document.querySelectorAll('app-people-list .name')].map((name) => name.textContent);

describe.each([
  ['CheckSummaryPage', administrator, 9],
  ['CheckSummaryRoPage', officer, 8],
] as const)('%s', (screen, as, categories) => {
  const params = as === officer ? { empsk: officer } : {};

  it('counts as many as each list holds', { timeout: 60_000 }, async () => {
    await openScreen(screen, params, { as });
    await expect.poll(() => countOf('Absence')).toBeGreaterThan(0);
    expect(tiles()).toHaveLength(categories);
    for (const tile of tiles()) {
      const count = parseInt(tile.textContent);
      await page.elementLocator(tile).click();
      if (count === 0) await expect.element(page.getByText('No Result Found')).toBeVisible();
      else await scrollToEnd(() => expect(people()).toHaveLength(count));
      await vi.waitFor(async () => {
        await TestBed.inject(Navigation).pop();
        expect(document.querySelector('app-people-list')).toBeNull();
      });
    }
  });

  it('moves who times in from Absence to Time In, and keeps the copy when a reply has no counts', async () => {
    const { server } = await openScreen(screen, params, { as });
    await expect.poll(() => countOf('Absence')).toBeGreaterThan(0);
    const after = [countOf('Absence') - 1, countOf('Time In') + 1];
    const reopen = () => TestBed.inject(Navigation).setRoot(screen, params);

    attendance(server).push({ ...attendance(server)[0], t1: String(employee), t3: today(server), t5: 'In' });
    await reopen();
    await expect.poll(() => [countOf('Absence'), countOf('Time In')]).toEqual(after);

    for (const operation of [counting, officers]) server.on(operation, () => ({ state: false, rosummary: [] }));
    server.on('serviceAttendance/getserverdatetime', serverError);
    await reopen();
    await expect.element(page.getByText(/Can't connect right now. \[000-5[36]\]/)).toBeVisible();
    expect([countOf('Absence'), countOf('Time In')]).toEqual(after);
    await expect.element(page.getByText(`Date\u00a0: ${shownDay(today(server))}`)).toBeVisible();
  });

  it('shows the counts that come along with words', async () => {
    const counts = { t5: 3, absentcount: 3 };
    const reply = { state: false, msgDesc: 'Nobody is late', rosummary: [counts], ...counts };
    const prepare = (server: Sandbox) => [counting, officers].forEach((name) => server.on(name, () => reply));
    await openScreen(screen, params, { as, prepare });
    await expect.poll(() => countOf('Absence')).toBe(3);
  });

  it('tells its day once "Try again" brings the counts', async () => {
    const day = 'serviceAttendance/getserverdatetime';
    const prepare = (server: Sandbox) => [counting, officers, day].forEach((name) => server.on(name, outOfReach));
    const { server } = await openScreen(screen, params, { as, prepare });
    const again = page.getByRole('button', { name: 'Try again' });
    await expect.element(again).toBeVisible();
    [counting, officers, day].forEach((name) => server.restore(name));
    await again.click();
    await expect.element(page.getByText(`Date\u00a0: ${shownDay(today(server))}`)).toBeVisible();
  });
});

describe("the administrator's summary", () => {
  it('hands an organisation on to its lists, and stores nothing of it', async () => {
    // A touch asks for those that could not be read at first.
    const prepare = (server: Sandbox) => failOnce(server, 'serviceSummary/getOrgType');
    const { server } = await openScreen('CheckSummaryPage', {}, { as: administrator, prepare });
    await expect.element(page.getByText(/Total\s: 45/)).toBeVisible();
    await choose('Organisation', 'All');
    await choose('Organisation', 'Golden Teak Retail');
    await expect.element(page.getByText(/Total\s: 17/)).toBeVisible();
    await page.getByText(/\d Duty Off/).click();

    await expect
      .poll(() => sentTo(server, 'serviceSummary/getDutyoff'))
      .toMatchObject([{ orgsyskey: 2, start: 1, size: 30 }]);
    expect(await stored().get('checksummaryNS')).toMatchObject({ m_totalEmpCount: '45' });
  });

  it.each([
    [0, 1],
    [1, 0],
  ])('with the global policy at %s shows %s night shift', async (n1, blocks) => {
    const prepare = (server: Sandbox) => {
      server.on(counting, () => ({ absentcount: 4, timeinnightcount: 3, timeoutnightcount: '0' }));
      server.on('serviceRegistrationAPI/getVantorConfigList', () => ({ dataList: [{}, { syskey: 2, n1 }] }));
    };
    await openScreen('CheckSummaryPage', {}, { as: administrator, prepare });
    await expect.poll(() => countOf('Absence')).toBe(4);
    await expect.poll(() => page.getByText('For Night Shift').elements()).toHaveLength(blocks);
    expect(countOf('Leave')).toBeNaN();
  });

  it('pages a list until a page is empty, and stores its first page but no search', async () => {
    const all = Array.from({ length: 45 }, (_, index) => ({ t2: `Person ${index + 1}` }));
    const prepare = (server: Sandbox) =>
      server.on(absent, ({ pager, searchVal }) => {
        const { start, end } = pager as { start: number; end: number };
        return searchVal
          ? { dataList: [all[6]], m_totalCount: 1 }
          : { dataList: all.slice(start - 1, end), m_totalCount: 99 };
      });
    const params = { paramNo: 1, paramObjpass: { fromdate: '20240315' } };
    const { server } = await openScreen('SummaryDetailPage', params, { as: administrator, prepare });
    await scrollToEnd(() => expect(page.getByText('No more data is available!').query()).not.toBeNull());
    expect(people()).toHaveLength(45);
    expect(sentTo(server, absent)).toMatchObject(
      [1, 31, 61].map((start) => ({ pager: { start }, fromdate: '20240315' })),
    );

    await page.getByRole('searchbox').fill('7');
    await expect.poll(people).toEqual(['Person 7']);
    expect((await stored().get('getAbsentListNS1'))?.dataList).toHaveLength(30);

    await page.getByRole('searchbox').fill('  ');
    await expect.poll(people).toContain('Person 1');
    await expect.element(page.getByRole('searchbox')).toHaveValue('');
    await page.getByRole('searchbox').fill('7');
    await expect.poll(people).toEqual(['Person 7']);
    document.querySelector('ion-refresher')!.dispatchEvent(new CustomEvent('ionRefresh'));
    await expect.element(page.getByRole('searchbox')).toHaveValue('');
  });
});

describe("an officer's list", () => {
  it.each([[[]], [null]])('says that nobody is behind a count of 0 where the server lists %j', async (rosummary) => {
    const prepare = (server: Sandbox) => server.on(officers, () => ({ state: true, rosummary }));
    await openScreen('SummaryDetailRoPage', { paramNo: 3, empsk: officer }, { as: officer, prepare });
    await expect.element(page.getByText('No Result Found')).toBeVisible();
  });

  it('shows nobody of its copy once the server says in words that there is nobody', async () => {
    const params = { paramNo: 3, empsk: officer };
    const prepare = (server: Sandbox) => server.on(officers, () => ({ rosummary: [{ t2: 'Ko Aung' }] }));
    const { server } = await openScreen('SummaryDetailRoPage', params, { as: officer, prepare });
    await expect.poll(people).toEqual(['Ko Aung']);
    server.on(officers, () => ({ ...noneInWords, rosummary: null }));
    await TestBed.inject(Navigation).setRoot('SummaryDetailRoPage', params);
    await expect.element(page.getByText('No Result Found')).toBeVisible();
    expect(people()).toEqual([]);
  });
});

describe("another officer's summary", () => {
  it("never shows the user's own copy, which tells of when it is", async () => {
    const { server } = await openScreen('SummaryDetailRoPage', { paramNo: 1, empsk: officer }, { as: officer });
    await expect.poll(people).toContain('Ma Aye Chan');
    server.on(officers, serverError);
    await TestBed.inject(Navigation).setRoot('SummaryDetailRoPage', { paramNo: 1, empsk: 1021 });
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    expect(people()).toEqual([]);
    await TestBed.inject(Navigation).setRoot('SummaryDetailRoPage', { paramNo: 1, empsk: officer });
    await expect.element(page.getByText(/^As of \d/)).toBeVisible();
    expect(people()).toContain('Ma Aye Chan');
  });
});

describe("a member's absences and late days", () => {
  it('are asked for without the days of the bar', async () => {
    const { server } = await openScreen('AbsentListPage', { otherempsk: employee }, { as: officer });
    await expect.element(page.getByText('Ma Aye Chan').first()).toBeVisible();
    await press('Filters');
    await press('Search');
    await expect.poll(() => sentTo(server, 'serviceAttendance/getAbsenceList')).toHaveLength(2);
    const [first, second] = sentTo(server, 'serviceAttendance/getAbsenceList');
    expect(first).toMatchObject({ n1: employee, empSK: officer });
    expect(second).toEqual(first);

    await pick('End Date', '2020-01-31');
    await press('Search');
    await expect.element(page.getByText('Start Date must be earlier than End Date!')).toBeVisible();
  });

  it('tell the times of a late day', async () => {
    await openScreen('AbsentListPage', { status: 'Late', otherempsk: employee }, { as: officer });
    await expect.element(page.getByText(/AM ~ .* PM \(Late\s\d+ min\)/).first()).toBeVisible();
  });
});
