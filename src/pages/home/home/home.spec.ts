import { TestBed } from '@angular/core/testing';
import { addDays, addMinutes, format } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Position } from '@/platform/position/position';
import { QrScanner } from '@/platform/media/scanner';
import { Events } from '@/providers/events';
import { footerRows, HomeData } from '@/providers/menus/home-data';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordToday } from '@/providers/texts/time-texts';
import { administrator, openScreen } from '@/testing/open-screen';
import type { MenuItem } from '@/records/home/menu';
import { failOnce, outOfReach, sentTo } from '@/testing/servers';
import { atRest } from '@/testing/tour';
import { homeFooter, homeTiles } from '@sandbox/company/access/menus';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';

const position = { fix: async () => ({ latitude: 16.8, longitude: 96.1 }), watch: () => () => undefined };
const providers = [{ provide: Position, useValue: position }];

/** Sets the servers' clock to an hour of today. */
const at = (hour: number) => (server: Sandbox) => {
  server.now = () => new Date(new Date().setHours(hour, 30));
};
/** Sets the phone's clock to a time of today, and with it those of the servers. */
const setPhone = (hour: number, minute: number) =>
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(hour, minute) });
const saved = (server: Sandbox) => sentTo(server, 'serviceAttendance/saveInOut');

function leaveAndReturn(): void {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  hidden.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
}

describe('the home screen', () => {
  it('shows the stored menus until the server answers, and records no times before', async () => {
    const store = (key: string, value: unknown) =>
      localStorage.setItem(`CapacitorStorage.${key}`, JSON.stringify(value));
    store('menulistdata', [{ data: homeTiles(false).slice(0, 1) }]);
    store('footerMenuList', { data1: homeFooter().slice(0, 1), data2: [] });
    store('inoutStatus', 'in');
    let down = true;
    const { page } = await openScreen(
      'HomePage',
      {},
      {
        prepare: (server) => {
          const homeData = server.answerTo('serviceLogin/loginservices');
          server.on('serviceLogin/loginservices', (body, asked) => {
            if (down) throw new Unreachable();
            return homeData(body, asked);
          });
        },
      },
    );
    await expect.element(page.getByText('No connection to the server')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'My Team' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeDisabled();

    // It asks again by itself.
    down = false;
    await expect.element(page.getByRole('button', { name: /^My Office/ })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeEnabled();
  });

  it('shows the first footer row as it asks the server, and leaves its user at the second with the answer', async () => {
    const { page, server } = await openScreen('HomePage');
    const more = page.getByRole('button', { name: 'More' });
    const health = page.getByRole('button', { name: 'Health' });
    await more.click();
    await expect.element(health).toBeVisible();
    const release = server.hold('serviceLogin/loginservices');
    leaveAndReturn();
    await expect.element(health).not.toBeInTheDocument();
    await more.click();
    release();
    await atRest(server);
    await expect.element(health).toBeVisible();
  });

  it.each([
    [null, 'No connection to the server'],
    [{ error: 'Down' }, 'No connection to the server'],
    [{ state: true }, 'Your day could not be read'],
  ])('stays signed in on the reply %j, and says when another try has failed too', async (reply, told) => {
    const prepare = (server: Sandbox) => server.on('serviceLogin/loginservices', () => reply as object);
    const { page } = await openScreen('HomePage', {}, { prepare });
    await expect.element(page.getByText(told)).toBeVisible();
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText(/^It did not work this time either/)).toBeVisible();
  });

  it.each([{}, { lastrecord: null }])('misses no times where nobody can record any (%j)', async (more) => {
    const { page } = await openScreen(
      'HomePage',
      {},
      {
        prepare: (server) => {
          const homeData = server.answerTo('serviceLogin/loginservices');
          server.on('serviceLogin/loginservices', (...asking) => ({
            ...(homeData(...asking) as object),
            footer: [],
            ...more,
          }));
        },
      },
    );
    await expect.element(page.getByText('No times recorded today')).toBeVisible();
  });

  it('adds up counts that come as texts, on a tile that comes bare', async () => {
    const reply = {
      state: 1,
      menudata: { t1: 'My Office', t7: 'ios-briefcase-outline', t4: null },
      approvalnoticount: { state: 'true', totalCount: '02' },
      requestnoticount: { totalcount: '3' },
    };
    const prepare = (server: Sandbox) => server.on('serviceLogin/loginservices', () => reply);
    const { page } = await openScreen('HomePage', {}, { prepare });
    await expect.element(page.getByRole('button', { name: /^My Office 5$/ })).toBeVisible();
  });

  it('does not take yesterday for today', async () => {
    const { page, server } = await openScreen('HomePage', {}, { providers });
    const resume = () => document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('Not timed in yet')).toBeVisible();
    server.attendance.push({ ...server.attendance[0], t1: '1003', t3: format(new Date(), 'yyyyMMdd') });
    resume();
    await expect.element(page.getByText('Timed in')).toBeVisible();

    server.on('serviceLogin/loginservices', outOfReach);
    vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) });
    resume();
    await expect.element(page.getByText('Timed in')).not.toBeInTheDocument();
    await expect.element(page.getByText('No connection to the server')).toBeVisible();
  });

  it('opens what its tiles and its second footer row lead to', async () => {
    const { page, server } = await openScreen('HomePage', {}, { as: administrator });
    await page.getByRole('button', { name: 'More' }).click();
    await expect.element(page.getByRole('button', { name: 'Health' })).toBeVisible();
    expect(TestBed.inject(HomeData).isAdmin()).toBe(true);
    await page.getByRole('button', { name: /^My Office/ }).click();
    await expect.element(page.getByRole('button', { name: 'Requests' })).toBeVisible();
    await expect
      .poll(() => server.requests.map(({ operation }) => operation))
      .toContain('serviceAttendance/checkvalidUser1');
  });

  it('ends a session that the server no longer knows', async () => {
    const { page } = await openScreen(
      'HomePage',
      {},
      { prepare: (server) => server.on('serviceLogin/loginservices', () => ({ state: false })) },
    );
    await expect.element(page.getByText('Please log in again.')).toBeVisible();
  });

  it('reminds of a missing time in, after a notice at any hour until the user has answered', async () => {
    const { page, server } = await openScreen(
      'HomePage',
      {},
      {
        providers,
        prepare: (server) => {
          at(20)(server);
          server.rules.reminderflag = true;
        },
      },
    );
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeEnabled();
    const reminder = page.getByText('Time In Remind');
    TestBed.inject(Events).publish('noti-resume');
    await expect.element(reminder).toBeVisible();
    await TestBed.inject(Navigation).show('NotiListPage');
    await expect.element(reminder).not.toBeInTheDocument();
    await TestBed.inject(Navigation).pop();
    await expect.element(reminder).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();

    leaveAndReturn();
    await atRest(server);
    await expect.element(reminder).not.toBeInTheDocument();
    TestBed.inject(Events).publish('noti-resume');
    await expect.element(reminder).toBeVisible();
  });

  it.each([
    [
      'was recorded',
      (server: Sandbox) => server.attendance.push({ ...server.attendance[0], t1: '1003', t3: recordToday() }),
    ],
    ['is another day’s', () => vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) })],
  ])('does not remind at any hour of what a notice has asked for once that %s', async (_, pass) => {
    const { page, server } = await openScreen('HomePage', {}, { providers, prepare: at(8) });
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeEnabled();
    TestBed.inject(Events).publish('noti-resume');
    await atRest(server);
    server.rules.reminderflag = true;
    pass(server);
    leaveAndReturn();
    await atRest(server);
    await expect.element(page.getByText(/Remind$/)).not.toBeInTheDocument();
  });

  it('reminds once on a visit to the app', async () => {
    const prepare = (server: Sandbox) => {
      at(10)(server);
      server.rules.reminderflag = true;
    };
    const { page } = await openScreen('HomePage', {}, { providers, prepare });
    const reminder = page.getByText('Time In Remind');
    await expect.element(reminder).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect.element(reminder).not.toBeInTheDocument();

    await page.getByRole('button', { name: 'eID' }).click();
    await expect.element(page.getByRole('button', { name: 'back' })).toBeVisible();
    await TestBed.inject(Navigation).backTo('HomePage');
    await page.getByRole('button', { name: 'Time In' }).click();
    await expect.element(page.getByRole('heading', { name: /^Time In$/ })).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();

    leaveAndReturn();
    await expect.element(reminder).toBeVisible();
  });

  it.each([
    ['reminderflag', 'Time In Remind'],
    ['autoTimeIn', 'Auto Time In?'],
  ] as const)('asks again (%s) when a push has closed the question', async (rule, question) => {
    const prepare = (server: Sandbox) => {
      at(10)(server);
      server.rules[rule] = true;
    };
    const { page } = await openScreen('HomePage', {}, { providers, prepare });
    await expect.element(page.getByText(question)).toBeVisible();
    await TestBed.inject(Navigation).show('NotiListPage');
    await expect.element(page.getByText(question)).not.toBeInTheDocument();
    await TestBed.inject(Navigation).pop();
    await expect.element(page.getByText(question)).toBeVisible();
  });

  it('does not remind of a time that the user is just scanning a code for', async () => {
    const scanner = { provide: QrScanner, useValue: { scan: () => new Promise(() => undefined) } };
    const { page, server } = await openScreen('HomePage', {}, { providers: [...providers, scanner], prepare: at(10) });
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeEnabled();
    server.rules.reminderflag = true;
    await page.getByRole('button', { name: 'QR' }).click();
    document.dispatchEvent(new Event('visibilitychange'));

    await page.getByRole('button', { name: 'Time In' }).click();
    await expect.element(page.getByRole('heading', { name: /^Time In$/ })).toBeVisible();
  });

  it('begins the time in that a tapped notice asks for, once', async () => {
    localStorage.setItem('CapacitorStorage.checkinoutnoti', '"checkinoutnoti"');
    const { page } = await openScreen('HomePage', {}, { providers });
    await expect.element(page.getByRole('heading', { name: 'Time In' })).toBeVisible();
    expect(await TestBed.inject(KeyValueStore).get('checkinoutnoti')).toBeUndefined();
  });

  it.each([
    ['records it without further questions', {}, 'Timed in'],
    ['says that it failed', { msgDesc: 'Wrong time format.', state: false }, 'Wrong time format.'],
  ])('offers an automatic time in and %s', async (_, answer, shown) => {
    setPhone(10, 30);
    const { page, server } = await openScreen(
      'HomePage',
      {},
      {
        providers,
        prepare: (sandbox) => {
          at(10)(sandbox);
          sandbox.rules.autoTimeIn = true;
          const save = sandbox.answerTo('serviceAttendance/saveInOut');
          sandbox.on('serviceAttendance/saveInOut', (body, asked) => ({ ...(save(body, asked) as object), ...answer }));
        },
      },
    );
    await expect.element(page.getByText('Auto Time In?')).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText(shown)).toBeVisible();
    expect(saved(server)).toEqual([expect.objectContaining({ t5: 'In', t8: '', locationSK: '0' })]);
  });

  it('offers an automatic time in again that a lost answer has kept from being recorded', async () => {
    setPhone(10, 30);
    const prepare = (server: Sandbox) => {
      server.rules.autoTimeIn = true;
      failOnce(server, 'serviceAttendance/checkAutoTimeIn');
    };
    const { page, server } = await openScreen('HomePage', {}, { providers, prepare });
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText("Can't connect right now. [005-379]")).toBeVisible();
    await TestBed.inject(Navigation).show('NotiListPage');
    await TestBed.inject(Navigation).pop();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    expect(saved(server)).toHaveLength(1);
  });

  it('asks whether an automatic time in is to go by a phone’s clock that is wrong, until that is answered', async () => {
    setPhone(10, 0);
    const prepare = (server: Sandbox) => {
      server.now = () => addMinutes(new Date(), 30);
      server.rules.autoTimeIn = true;
    };
    const { page, server } = await openScreen('HomePage', {}, { providers, prepare });
    const question = page.getByText(/Recorded by your phone’s clock: .* 10:00 AM/);
    server.on('serviceAttendance/getServerTimeIn', outOfReach);
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(question).toBeVisible();
    server.on('serviceAttendance/getServerTimeIn', () => ({ state: false }));
    await TestBed.inject(Navigation).show('NotiListPage');
    await TestBed.inject(Navigation).pop();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(question).toBeVisible();
    expect(saved(server)).toEqual([]);
    await page.getByRole('button', { name: 'Time In' }).last().click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
  });

  it('takes no wait for a wrong clock where the network goes after an automatic time in was agreed to', async () => {
    setPhone(10, 0);
    const prepare = (server: Sandbox) => {
      server.rules.autoTimeIn = true;
      const mayRecord = server.answerTo('serviceAttendance/checkAutoTimeIn');
      server.on('serviceAttendance/checkAutoTimeIn', (body, asked) => {
        for (const name of ['readLasttRecord', 'getServerTimeIn', 'saveInOut'])
          server.on(`serviceAttendance/${name}`, outOfReach);
        return mayRecord(body, asked);
      });
    };
    const { page } = await openScreen('HomePage', {}, { providers, prepare });
    await expect.element(page.getByText('Auto Time In?')).toBeVisible();
    setPhone(10, 7);
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();
  });

  it('makes no time out of an automatic time in that the user has overtaken by hand', async () => {
    const prepare = (server: Sandbox) => {
      at(10)(server);
      server.rules.autoTimeIn = true;
    };
    const { page, server } = await openScreen('HomePage', {}, { providers, prepare });
    let answer!: (reply: object) => void;
    vi.spyOn(TestBed.inject(TenantServer), 'read').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    await page.getByRole('button', { name: 'Yes' }).click();
    await page.getByRole('button', { name: 'Time In' }).click();
    await expect.element(page.getByRole('heading', { name: 'Time In' })).toBeVisible();
    await page.getByRole('button', { name: 'Time In' }).last().click();
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeEnabled();

    answer({ checkflag: false });
    await page.getByRole('button', { name: 'Time Out' }).click();
    await expect.element(page.getByRole('heading', { name: 'Time Out' })).toBeVisible();
    expect(saved(server)).toMatchObject([{ t5: 'In' }]);
  });
});

describe('the footer', () => {
  const names = (items: MenuItem[]) => items.map(({ t1 }) => t1);

  it('keeps up to four entries in one row', () => {
    const items = homeFooter().slice(1, 5);
    expect(footerRows(items, 'ios')).toEqual({ data1: items, data2: [] });
  });

  it('parts more entries into two rows, without the voice on an iPhone', () => {
    const items = homeFooter().slice(2, 7);
    expect(names(footerRows(items, 'ios').data1)).toEqual(['QR', 'eID', 'Map', 'More']);
    expect(names(footerRows(items, 'android').data1)).toEqual(['QR', 'eID', 'Voice', 'Map', 'More']);
    expect(names(footerRows(items, 'android').data2)).toEqual(['Emotion', 'More']);
  });
});
