import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Badge } from '@/platform/network/badge';
import { Position } from '@/platform/position/position';
import { type DeliveredPush, PushNotifications } from '@/platform/network/push';
import { OpenSqlEngine } from '@/platform/storage/sql-database';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { LocalDatabase } from '@/providers/storage/local-database';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { StorePage } from '@/providers/store-page';
import { recordToday } from '@/providers/texts/time-texts';
import { StartUp } from './start-up';
import { showStatus } from '@/testing/approval-inbox';
import { databaseInMemory } from '@/testing/database-in-memory';
import { drawApp, employee, officer, startApp } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { signedIn } from '@sandbox/company/access/sign-in';
import { type Sandbox } from '@sandbox/sandbox';

const badge = vi.fn();
const subscribe = vi.fn();
const unsubscribe = vi.fn();

/** The record of somebody who has just signed in. */
function userOf(server: Sandbox, empSK = employee) {
  return { ...signedIn(server, server.company.person(empSK)!), email: '', domain: 'demo' };
}

function store(key: string, value: unknown) {
  localStorage.setItem(`CapacitorStorage.${key}`, JSON.stringify(value));
}

/** Starts the app on a phone whose user has signed in before. */
function startSignedIn(prepare?: (server: Sandbox) => void, providers: Provider[] = []) {
  return startApp({
    prepare: (server) => {
      store('firstlogin', true);
      store('ipaddress', { urlname: `${server.origin}/demo`, keyname: '111', domain: 'demo', name: 'demo' });
      store('userData', userOf(server));
      prepare?.(server);
    },
    providers: [{ provide: Badge, useValue: { set: badge } }, ...providers],
  });
}

function receive(push: DeliveredPush) {
  window.dispatchEvent(new CustomEvent('sandbox-push', { detail: push }));
}

function asked(server: Sandbox, operation: string) {
  return server.requests.filter((request) => request.operation === operation);
}

beforeEach(() => vi.clearAllMocks());

describe('the start of the app', () => {
  it('draws the home screen without a server, and leaves the badge as it is', async () => {
    const { page } = await startSignedIn((server) => {
      server.handle = outOfReach;
    });
    await expect.element(page.getByRole('heading', { name: 'Vantor Zelk' })).toBeVisible();
    expect(badge).not.toHaveBeenCalled();
  });

  it('reads the user that an older version has stored as the server sent them', async () => {
    await startSignedIn((server) => store('userData', { ...userOf(server), photostatus: '2', ro: 3, userName: null }));
    expect(TestBed.inject(Session).user()).toMatchObject({ photostatus: 2, ro: true, userName: '' });
  });

  it('offers an update once, and again when the app comes back', async () => {
    const { page, server } = await startApp({
      prepare: (server) =>
        server.on('serviceLogin/updateVersion1', () => ({
          state: true,
          keyResult: '1',
          msgCode: 'New version',
          msgDesc: 'Version 3 is there.',
        })),
    });
    await expect.element(page.getByText('Version 3 is there.')).toBeVisible();
    document.dispatchEvent(new Event('visibilitychange'));
    expect(asked(server, 'serviceLogin/updateVersion1')).toHaveLength(1);
    await page.getByRole('button', { name: 'CANCEL' }).click();
    await expect.element(page.getByText('Version 3 is there.')).not.toBeInTheDocument();
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('Version 3 is there.')).toBeVisible();
  });

  it('updates also for a user whose session has ended behind that question', async () => {
    const open = vi.spyOn(StorePage.prototype, 'open').mockReturnValue();
    const { page } = await startSignedIn((server) =>
      server.on('serviceLogin/updateVersion1', () => ({ state: true, keyResult: '99', msgCode: 'New version' })),
    );
    await expect.element(page.getByRole('button', { name: 'UPDATE' })).toBeVisible();
    await TestBed.inject(SignOut).leave();
    await page.getByRole('button', { name: 'UPDATE' }).click();
    await expect.poll(() => open.mock.calls).toHaveLength(1);
  });

  it('sends the unsent daily logs of the signed-in user, and nobody else’s', async () => {
    const { server } = await drawApp({});
    const database = TestBed.inject(LocalDatabase);
    const unsent = { state: 0, domain: 'demo', n6: 1 };
    await database.insert('dailyLog', [
      { ...unsent, t1: 'Own', n1: employee, domain: 'DEMO' },
      { ...unsent, t1: 'Other user', n1: officer },
      { ...unsent, t1: 'Other tenant', n1: employee, domain: 'other' },
      { ...unsent, t1: 'Sent', n1: employee, state: 1 },
    ]);
    await TestBed.inject(StartUp).run();
    await TestBed.inject(Session).signIn(userOf(server, employee));
    await expect.poll(() => database.rows('dailyLog')).toHaveLength(2);
    const [{ body }] = asked(server, 'serviceAttendance/saveDailyLogwithBatch');
    expect(body).toMatchObject({ n1: employee, datalist: [{ t1: 'Own' }] });
    expect((body['datalist'] as object[])[0]).not.toHaveProperty('n6');
  });

  it('tells a user whose session was ended elsewhere, and keeps what they have just made', async () => {
    const { page, server } = await startSignedIn();
    const save = 'serviceAttendance/saveDailyLog';
    server.on(save, () => ({ state: false, msgDesc: 'Unknown session.' }));
    server.company.closeSession(TestBed.inject(Session).user()!.sessionID);
    const logs = TestBed.inject(DailyLogs);
    void logs.checkIn({ t1: recordToday(), t3: '9:05 AM', t6: 'Here', t17: '', n1: employee }, 1);
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect
      .element(page.getByText('Not sent yet, and kept on this phone until you log in here again: 1'))
      .toBeVisible();
    expect(asked(server, save)).toHaveLength(1);
  });

  it('hears the topics of the chosen tenant only', async () => {
    await startApp({
      providers: [
        {
          provide: PushNotifications,
          useValue: { askPermission: vi.fn(), listen: vi.fn(), subscribe, token: vi.fn(), unsubscribe },
        },
      ],
    });
    const session = TestBed.inject(Session);
    await expect.poll(() => subscribe.mock.calls).toEqual([['ZereZireze'], ['demo']]);
    await session.chooseTenant({ ...session.tenant(), domain: 'ZEB001' });
    await expect.poll(() => subscribe.mock.lastCall).toEqual(['rezovu']);
    expect(subscribe).toHaveBeenCalledWith('zeb001');
    expect(unsubscribe.mock.calls).toEqual([['demo']]);
  });
});

describe('a push', () => {
  it('changes the counts and the badge', async () => {
    const { server } = await startSignedIn();
    await expect.poll(() => badge.mock.lastCall).toEqual([1]);
    expect(asked(server, 'serviceLogin/allnotification')).toHaveLength(1);
    receive({ notitype: '4', wasTapped: false });
    receive({ notitype: '4', wasTapped: false });
    await expect.poll(() => badge.mock.lastCall).toEqual([3]);
    server.on('serviceLogin/allnotification', () => ({
      state: true,
      noticount: '9',
      chatnoticount: '5',
      wfhflag: true,
    }));
    receive({ notitype: '2', wasTapped: false });
    await expect.poll(() => badge.mock.lastCall).toEqual([7]);
    server.on('serviceLogin/allnotification', () => ({ state: false, msgDesc: 'No data found' }));
    receive({ notitype: '2', wasTapped: false });
    await expect.poll(() => badge.mock.lastCall).toEqual([2]);
    await TestBed.inject(SignOut).logOut();
    expect(badge).toHaveBeenLastCalledWith(0);
  });

  it('has a slow server count once for all messages that come meanwhile', async () => {
    const { server } = await startSignedIn();
    await expect.poll(() => badge.mock.lastCall).toEqual([1]);
    const counts = () => asked(server, 'serviceLogin/allnotification').length;
    const [before, release] = [counts(), server.hold('serviceLogin/allnotification')];
    for (let message = 0; message < 5; message++) receive({ notitype: '2', wasTapped: false });
    await expect.poll(counts).toBe(before + 1);
    release();
    await expect.poll(counts).toBe(before + 2);
    await new Promise((counted) => setTimeout(counted, 100));
    expect(counts()).toBe(before + 2);
  });

  it('opens what it is about when it is tapped, for a signed-in user only', async () => {
    const { server } = await startSignedIn();
    const opened = vi.spyOn(TestBed.inject(Navigation), 'show').mockResolvedValue();
    const message = { notitype: '2', wasTapped: true, title: 'U Zaw Min', t1: '77', t3: '7002', t4: 'Sales team' };

    receive({ notitype: '3', wasTapped: false });
    receive({ notitype: '3', wasTapped: true });
    receive({ ...message, t6: '7002,7003,', t7: 'U Zaw Min,Ma Aye Chan,' });
    receive({ ...message, t6: '7002,7003,7004,', t7: 'U Zaw Min,Ma Aye Chan,Ko Htet Naing,' });
    receive({ notitype: '2', wasTapped: true, title: 'Nobody knows where' });
    await expect
      .poll(() => opened.mock.calls.map(([name, params]) => [name, params ?? {}]))
      .toMatchObject([
        ['PendingmainPage', {}],
        ['ChatPage', { data: { t2: 'U Zaw Min', channelkey: 77, person: [{ syskey: 7002 }, { t2: 'Ma Aye Chan' }] } }],
        ['ChatPage', { data: { t2: 'Sales team', person: [{}, {}, { syskey: 7004, t2: 'Ko Htet Naing' }] } }],
        ['SupertabsPage', {}],
      ]);

    await TestBed.inject(SignOut).logOut();
    receive({ ...message, id: 'signed out' });
    await TestBed.inject(Session).signIn(userOf(server, officer));
    receive({ ...message, id: 'signed out' });
    receive({ ...message, id: 'for the former user', t6: '7003,7004,', t7: ',,' });
    receive({ notitype: '3', wasTapped: true });
    await expect.poll(() => opened.mock.calls.slice(4)).toEqual([['PendingmainPage']]);
  });

  it('turns an inbox that was left on other requests to those that wait', async () => {
    const { page } = await startSignedIn();
    receive({ notitype: '3', wasTapped: true });
    await showStatus('Approved');
    receive({ notitype: '3', wasTapped: true });
    await expect.element(page.getByRole('heading', { name: 'Approval', exact: true })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Status, Submitted' })).toBeInTheDocument();
  });

  it('opens its conversation when its tap starts the app, before the database is open', async () => {
    const { page } = await startSignedIn(undefined, [
      { provide: OpenSqlEngine, useValue: () => new Promise(() => undefined) },
    ]);
    receive({
      notitype: '2',
      wasTapped: true,
      title: 'Ko Htet Naing',
      t1: '506',
      t3: '7004',
      t6: '7004,7003,',
      t7: ',,',
    });
    await expect.element(page.getByText('See you at the gate at nine.')).toBeVisible();
  });

  it('shows the message that it is about, though its conversation is open further up', async () => {
    const { page } = await startSignedIn();
    const message = { notitype: '2', wasTapped: true, title: 'U Zaw Min', t1: '504', t3: '7002', t4: 'Sales Team' };
    receive({ ...message, t6: '7002,7003,7004,', t7: ',,,' });
    await expect.element(page.getByText('The new shelf at Hledan')).toBeVisible();
    const view = await document.querySelector<HTMLIonContentElement>('page-chat ion-content')!.getScrollElement();
    const rest = () => view.scrollHeight - view.clientHeight - view.scrollTop;
    await expect.poll(rest).toBeLessThan(2);
    view.scrollTop = 0;
    await expect.element(page.getByRole('button', { name: 'Earlier messages' })).toBeVisible();
    await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
    expect(rest()).toBeGreaterThan(100);
    receive({ ...message, t6: '7002,7003,7004,', t7: ',,,' });
    await expect.poll(rest).toBeLessThan(2);
  });

  it('begins the time in that it asks for when its tap starts the app, before the database is open', async () => {
    let open!: () => void;
    const opening = new Promise<void>((resolve) => (open = resolve));
    const { page, server } = await startSignedIn(undefined, [
      { provide: OpenSqlEngine, useValue: () => opening.then(databaseInMemory.useValue) },
      { provide: Position, useValue: { fix: async () => ({ latitude: 16.8, longitude: 96.1, accuracy: 5 }) } },
    ]);
    receive({ notitype: '4', wasTapped: true });
    await expect.poll(() => asked(server, 'serviceLogin/loginservices')).toHaveLength(2);
    await expect.poll(() => badge.mock.lastCall).toEqual([2]);
    open();
    await expect.element(page.getByRole('heading', { name: 'Time In' })).toBeVisible();
    expect(badge).toHaveBeenLastCalledWith(1);
  });

  it('is opened once, though the phone hands its tap over at the next start, too', async () => {
    const { page } = await startSignedIn(() => store('tappedPush', 'first'));
    const opened = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    void TestBed.inject(Overlays).confirm('Delete this?');
    await expect.element(page.getByText('Delete this?')).toBeVisible();
    receive({ id: 'first', notitype: '2', wasTapped: true });
    receive({ id: 'second', notitype: '3', wasTapped: true });
    receive({ id: 'second', notitype: '3', wasTapped: true });
    receive({ id: 'third', notitype: '3', wasTapped: true });
    receive({ id: 'first', notitype: '2', wasTapped: true });
    receive({ id: 'second', notitype: '3', wasTapped: true });
    await expect.poll(() => opened.mock.calls.map(([name]) => name)).toEqual(['PendingmainPage', 'PendingmainPage']);
    await expect.element(page.getByText('Delete this?')).not.toBeInTheDocument();
  });
});
