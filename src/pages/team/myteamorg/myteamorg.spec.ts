import { TestBed } from '@angular/core/testing';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';
import { page, userEvent } from 'vitest/browser';
import { sandbox } from '@/settings';
import { QrScanner } from '@/platform/media/scanner';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { TeamCopies } from '@/providers/team/team-copies';
import { foundEmployee } from '@/records/attendance/qr';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { administrator, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { loseReply, noneInWords, outOfReach, sentTo } from '@/testing/servers';

const chart = 'serviceAttendance/orgchart1';
const everybody = 'serviceAttendance/getALLEmpDetailList1';

const names = () => [...document.querySelectorAll('app-member-rows .name')].map((name) => name.textContent);
const marks = () => document.querySelectorAll('app-attendance-mark').length;
const copied = async () => (await TestBed.inject(TeamCopies).read('myteam_home'))?.value.relationdataset.data.length;
const content = () => document.querySelector<HTMLIonContentElement>('page-myteamorg ion-content')!;
/** The names while the user scrolls down, and never back. */
const scrollDown = () => expect.poll(() => content().scrollToBottom().then(names), { timeout: 10_000 });

async function openTeam(circumstances: Parameters<typeof openScreen>[2] = {}) {
  const { server } = await openScreen('MyteamorgPage', { team: 'home' }, { as: officer, ...circumstances });
  await expect.poll(() => names().length).toBeGreaterThan(0);
  return server;
}

async function search(text: string) {
  await page.getByRole('searchbox').fill(text);
  await userEvent.keyboard('{Enter}');
}

/** A badge with a code, and a barcode beside it. */
function scanning(code: object) {
  const scan = async (format: string) => (format === 'qr' ? JSON.stringify(code) : '4006381333931');
  return { providers: [{ provide: QrScanner, useValue: { scan } }] };
}

describe('the own team', () => {
  it('is searched among all its members each time, and an emptied field ends every filter', async () => {
    const server = await openTeam();
    await press('Filters');
    await press('Search');
    await expect.element(page.getByText('Please, fill data.')).toBeVisible();
    await search('Aye');
    await expect.poll(names).toEqual(['Ma Aye Chan']);
    // A keyboard would lie over her.
    await expect.element(page.getByRole('searchbox')).not.toHaveFocus();
    await search('Ko ');
    await expect.poll(names).toHaveLength(3);

    await choose('Check In', 'Off');
    await expect.poll(() => sentTo(server, 'serviceAttendance/getAbsentByRo1')).toHaveLength(1);
    await expect.element(page.getByRole('searchbox')).toHaveValue('');
    await search('Aye');
    await expect.poll(names).toEqual(['Ma Aye Chan']);
    expect(await copied()).toBe(8);
    await page.getByRole('searchbox').clear();
    await expect.poll(names).toHaveLength(8);
    expect(sentTo(server, chart)).toHaveLength(4);
  });

  it('shows its copy without marks when the server tells no team, but not as the result of a search', async () => {
    const server = await openTeam();
    await TestBed.inject(Navigation).setRoot('MyteamorgPage', { team: 'myteaminfo', data: { syskey: 1014 } });
    await expect.poll(names).toEqual(['Ko Wai Yan', 'Nang Kham Noom']);

    server.on(chart, () => ({ state: false }));
    await TestBed.inject(Navigation).setRoot('MyteamorgPage', { team: 'home' });
    await expect.element(page.getByText("Can't connect right now.")).toBeVisible();
    await expect.poll(names).toHaveLength(8);
    await expect.element(page.getByText(/^As of \d/)).toBeVisible();
    expect(marks()).toBe(0);

    await press('Filters');
    await search('Aye');
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    expect(names()).toEqual([]);
  });

  it('drops the answer to an earlier filter', async () => {
    const server = await openTeam({ as: administrator });
    await expect.poll(names).toHaveLength(8);
    const direct = names();
    await press('Filters');
    const release = server.hold(chart);
    await page.getByText('Direct Reporting').click();
    await page.getByText('Direct Reporting').click();
    await expect.poll(names).toEqual(direct);
    release();
    await expect.element(page.getByText(/^\d\d\/\d\d\/\d{4}$/).first()).toBeVisible();
    await press('Team');
    await press('RO');
    await expect.poll(names).toEqual(direct);
  });

  it('has a card that no filter changes, and shows all places again', async () => {
    const absent = 'serviceAttendance/getAbsentByRo1';
    const prepare = (server: Sandbox) =>
      server.on(absent, () => ({ t2: 'U Zaw Min', relationdataset: { data: [{ empSK: 7, t2: 'Ko Min Ko' }] } }));
    const params = { team: 'myteaminfo', data: { syskey: 1014 } } as const;
    const { server } = await openScreen('MyteamorgPage', params, { as: administrator, prepare });
    await expect.poll(names).toHaveLength(2);
    const card = document.querySelector('.head')!.textContent;
    await press('Filters');
    await choose('Check In', 'Off');
    await expect.poll(names).toEqual(['Ko Min Ko']);
    expect(document.querySelector('.head')!.textContent).toBe(card);

    await choose('Locations', 'Home');
    await choose('Locations', 'All');
    await expect
      .poll(() => sentTo(server, absent).map(({ locatinTypeSK }) => locatinTypeSK))
      .toEqual([0, expect.any(Number), 0]);
  });

  it.each([
    ['RO', { data: [{ empSK: 7, t2: 'Ko Min Ko' }] }],
    ['Team', { totalcount: 0, teamlist: [{ empSK: 7, t2: 'Ko Min Ko' }] }],
  ])('shows in %s whoever came, whatever the total says', async (segment, relationdataset) => {
    const prepare = (server: Sandbox) => server.on(chart, () => ({ relationdataset }));
    await openScreen('MyteamorgPage', { team: 'home' }, { as: officer, prepare });
    await press(segment);
    await expect.poll(names).toEqual(['Ko Min Ko']);
  });

  it('is empty for whoever has none, though the server has words for that', async () => {
    const none = { state: false, msgDesc: 'No data found', relationdataset: { totalcount: 0, data: null } };
    const prepare = (server: Sandbox) => server.on(chart, () => none);
    await openScreen('MyteamorgPage', { team: 'home' }, { as: officer, prepare });
    await expect.element(page.getByText('No team members')).toBeVisible();
  });

  it('draws of 2,000 members those near the screen', async () => {
    const data = Array.from({ length: 2000 }, (_, empSK) => ({ empSK, t2: `Member ${empSK}`, inoutflag: 0 }));
    await openTeam({
      prepare: (server: Sandbox) => server.on(chart, () => ({ relationdataset: { totalcount: 2000, data } })),
    });
    expect(names().length).toBeLessThan(100);
    await scrollDown().toContain('Member 200');
    await expect.poll(names).not.toContain('Member 0');
    await content().scrollToTop();
    await expect.poll(names).toContain('Member 0');
  });

  it('stays where it was scrolled to as a question about a colleague closes', async () => {
    const teamlist = Array.from({ length: 40 }, (_, n) => ({ empSK: n + 1, t2: `Member ${n}`, t4: 'Team' }));
    const prepare = (server: Sandbox) => server.on(chart, () => ({ relationdataset: { teamlist } }));
    await openScreen('MyteamorgPage', { team: 'home' }, { as: officer, prepare });
    await press('Team');
    await scrollDown().toContain('Member 39');
    // A finger that rests takes no focus along.
    page
      .getByText('Member 39')
      .element()
      .dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
    await press('No');
    await expect.poll(() => document.querySelector('ion-alert')).toBeNull();
    await expect.element(page.getByText('Member 39')).toBeInViewport();
  });

  it('takes a colleague by their code, once, and lets only colleagues go', async () => {
    const server = await openTeam(scanning({ domain: 'DEMO', syskey: 1018 }));
    await page.getByText('Ma Aye Chan').click({ button: 'right' });
    await expect.element(page.getByText("Can't delete!")).toBeVisible();

    await press('Team');
    await press('Add a colleague');
    loseReply(server, 'serviceAttendance/createGroup');
    await press('OK');
    await expect.poll(names).toContain('Ko Pyae Sone');
    await press('Add a colleague');
    await press('OK');
    await expect.element(page.getByText('This employee is in your team already.')).toBeVisible();
    await press('Cancel');

    await page.getByText('Ko Pyae Sone').click({ button: 'right' });
    await press('Yes');
    await expect.poll(names).toEqual(['Ko Aung Ko', 'Ma Ei Mon', 'Ma Thinzar']);
  });

  it('takes a first colleague after a lost request, though the server has words for an empty team', async () => {
    const prepare = (server: Sandbox) => {
      server.on(chart, () => noneInWords);
      server.on('serviceAttendance/createGroup', outOfReach);
    };
    const data = foundEmployee({ empsyskey: 1018, empID: 'V-018', t2: 'Ko Pyae Sone' });
    const { server } = await openScreen('TeamEmployeePage', { data }, { as: officer, prepare });
    await press('OK');
    await expect.element(page.getByText('Not saved.')).toBeVisible();
    await press('OK');
    await expect.poll(() => sentTo(server, 'serviceAttendance/createGroup')).toHaveLength(2);
  });

  it('scans once for two taps', async () => {
    const scan = vi.fn(() => new Promise<string>(() => undefined));
    await openTeam({ providers: [{ provide: QrScanner, useValue: { scan } }] });
    await press('Team');
    await page.getByRole('button', { name: 'Add a colleague' }).dblClick();
    expect(scan).toHaveBeenCalledOnce();
  });

  it.each([
    [{ syskey: 1018 }, 'Please check version!'],
    [{ syskey: 1018, domain: 'harbour' }, 'Please check domain..'],
    [{ syskey: 1, domain: 'demo' }, "Can't find user!"],
  ])('refuses the code %j', async (code, words) => {
    await openTeam(scanning(code));
    await press('Team');
    await press('Add a colleague');
    await expect.element(page.getByText(words)).toBeVisible();
  });
});

describe('all employees', () => {
  it('show each page as soon as it has come', async () => {
    const prepare = (server: Sandbox) =>
      server.on(everybody, ({ start }) => {
        const data = Array.from({ length: 20 }, (_, row) => ({ t2: `Member ${Number(start) + row}` }));
        return { relationdataset: { totalcount: 80, data } };
      });
    await openScreen('MyteamorgPage', { team: 'admin' }, { as: administrator, prepare });
    await scrollDown().toContain('Member 79');
  });

  it('come by pages, a failed one again, in the chosen order', async () => {
    const { server } = await openScreen('MyteamorgPage', { team: 'admin' }, { as: administrator });
    await expect.poll(names).not.toEqual([]);
    server.on(everybody, () => {
      server.restore(everybody);
      throw new Unreachable(500);
    });
    await scrollToEnd(() => expect(sentTo(server, everybody)).toHaveLength(2));
    await expect.element(page.getByText("Can't connect right now. [002-359]")).toBeVisible();
    await scrollToEnd(() => expect(new Set(names()).size).toBe(server.company.people.length));

    await press('Filters');
    await expect.element(page.getByRole('searchbox')).toBeInViewport();
    await choose('Sort By', 'ID');
    await expect.poll(() => names().slice(0, 2)).toEqual(['Daw Khin Thiri', 'U Zaw Min']);
  });
});

describe('a search before a filter is answered', () => {
  it.each([
    ['admin', 'getTimeInListByRo1', () => choose('Check In', 'On'), 45],
    // Who does not report directly is not counted yet.
    ['home', 'orgchart1', () => page.getByText('Direct Reporting').click(), 600],
  ] as const)('has room for everybody: %s', async (team, operation, filter, size) => {
    const { server } = await openScreen('MyteamorgPage', { team }, { as: administrator });
    await expect.poll(names).not.toEqual([]);
    await press('Filters');
    server.hold(`serviceAttendance/${operation}`);
    await filter();
    await search('Ko');
    await expect.poll(() => sentTo(server, operation).at(-1)).toMatchObject({ empId: 'Ko', size });
  });
});

describe('the members of a coordination group', () => {
  it.each([
    [['Zaw'], 1],
    [['', 'Thiri'], 0],
  ])('with the viewers %j are looked up %s times', async (coordinationViewers, times) => {
    const settings = { ...sandbox(location.hostname, SANDBOX), coordinationViewers };
    const server = await openTeam({ providers: [{ provide: Global, useValue: settings }] });
    await press('Coordination');
    await press('Sales Team');
    await page.getByText('+959700000003').click();
    if (times) await expect.element(page.getByText(/V-003\s+Ma Aye Chan/)).toBeVisible();
    expect(sentTo(server, 'serviceReg/getEmpSK')).toHaveLength(times);
    expect(page.getByText('+959700000002').query()).toBeNull();
  });
});
