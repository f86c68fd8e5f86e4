import { TestBed } from '@angular/core/testing';
import { screens } from '@/app/screens';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type Fix, Position } from '@/platform/position/position';
import { PushNotifications } from '@/platform/network/push';
import { CurrentPosition } from '@/providers/places/current-position';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { SignIn } from '@/providers/session/sign-in';
import { SignOut } from '@/providers/session/sign-out';
import { employee, openScreen } from '@/testing/open-screen';
import { LocalDatabase } from '@/providers/storage/local-database';
import { outOfReach } from '@/testing/servers';

async function openHome(circumstances: Parameters<typeof openScreen>[2] = {}) {
  const screen = await openScreen('HomePage', {}, circumstances);
  const session = TestBed.inject(Session);
  return { ...screen, session, signOut: TestBed.inject(SignOut) };
}

describe('signing out', () => {
  it.each<[string, (signOut: SignOut) => Promise<unknown>]>([
    ['on request', (signOut) => signOut.logOut()],
    ['by deregistration', (signOut) => signOut.deregister()],
    ['after a rejected session', (signOut) => signOut.checktologout()],
  ])('%s leaves the sign-in screen, the tenant, the looks and nothing of the user', async (name, leave) => {
    const { page, server, session, signOut } = await openHome();
    const tenant = { ...session.tenant(), name: 'url' };
    await session.chooseTenant(tenant);
    await TestBed.inject(KeyValueStore).set('menulistdata', []);
    await TestBed.inject(KeyValueStore).set('theme', 'metro-theme');
    await TestBed.inject(KeyValueStore).set('dashboardConfig', []);
    const forget = vi.spyOn(TestBed.inject(PushNotifications), 'forget');
    const question = TestBed.inject(Overlays)
      .confirm('Delete this?')
      .catch((failure) => failure);
    await expect.element(page.getByText('Delete this?')).toBeVisible();
    if (name === 'after a rejected session') server.company.closeSession(session.user()!.sessionID);

    await leave(signOut);

    await expect.element(page.getByText('Vantor Zelk')).toBeVisible();
    expect(await question).toBeInstanceOf(SessionEnded);
    expect(forget).toHaveBeenCalledOnce();
    expect(session.user()).toBeUndefined();
    expect(session.tenant()).toEqual(tenant);
    const stored = Object.keys(localStorage).filter((key) => key.startsWith('CapacitorStorage.'));
    const kept = ['dashboardConfig', 'firstlogin', 'ipaddress', 'theme'];
    expect(stored.sort()).toEqual(kept.map((key) => `CapacitorStorage.${key}`));
  });

  it('shows the next user nothing that was stored after the last one had left', async () => {
    const { session, signOut } = await openHome();
    const user = session.user()!;
    await signOut.logOut();
    const store = TestBed.inject(KeyValueStore);
    await store.set('searchLeavetaken', []);
    const database = TestBed.inject(LocalDatabase);
    await database.insert('MessageHeader', [{ allMessage: '[]' }]);
    await TestBed.inject(SignIn).gotohome(user.t1, user);
    expect(session.user()?.empSK).toBe(employee);
    expect(await store.get('searchLeavetaken')).toBeUndefined();
    expect(await database.rows('MessageHeader')).toEqual([]);
  });

  it('opens no screen whose code arrives after the user has left', async () => {
    const { signOut } = await openHome();
    const load = screens.ThemePage;
    vi.spyOn(screens, 'ThemePage').mockImplementationOnce(() => signOut.logOut().then(load));
    await expect(TestBed.inject(Navigation).push('ThemePage')).rejects.toBeInstanceOf(SessionEnded);
    expect(document.querySelector('page-register')).toBeVisible();
    expect(document.querySelector('page-theme')).toBeNull();
  });

  it('records nothing at a position that is found after the user has left', async () => {
    const fix = vi.fn<() => Promise<Fix>>();
    const { signOut } = await openHome({ providers: [{ provide: Position, useValue: { fix } }] });
    fix.mockImplementationOnce(() => signOut.logOut().then(() => ({ latitude: 16.8, longitude: 96.1, accuracy: 5 })));
    await expect(TestBed.inject(CurrentPosition).require()).rejects.toBeInstanceOf(SessionEnded);
  });

  it('lets a user out whose deregistration is still on its way', async () => {
    const { server, session, signOut } = await openHome();
    server.on('serviceReg/unregisterEmployee', outOfReach);
    await Promise.allSettled([signOut.deregister(), signOut.logOut()]);
    expect(session.user()).toBeUndefined();
  });

  it('lets the next user stay when its answer comes late', async () => {
    const { server, session, signOut } = await openHome();
    const next = { ...session.user()!, userId: 'V-009', sessionID: 'next' };
    const release = server.hold('serviceRegistrationAPI/logout');
    const leaving = signOut.logOut();
    await signOut.leave();
    await session.signIn(next);
    release();
    await leaving;
    expect(session.user()?.userId).toBe('V-009');
  });

  it('works without a server, which the user is told', async () => {
    const { page, session, signOut } = await openHome({
      prepare: (server) => server.on('serviceRegistrationAPI/logout', outOfReach),
    });
    await signOut.logOut();
    expect(session.user()).toBeUndefined();
    await expect.element(page.getByText("Can't connect right now. [005-400]")).toBeVisible();
  });

  it('needs the server to end a registration or to judge a session', async () => {
    const { server, session, signOut } = await openHome();
    server.on('serviceReg/unregisterEmployee', () => ({ state: false }));
    await signOut.deregister();
    server.on('serviceAttendance/checkvalidUser1', outOfReach);
    await expect(signOut.checktologout()).rejects.toMatchObject({ status: 0 });
    server.on('serviceAttendance/checkvalidUser1', () => ({}));
    server.on('serviceLogin/LoginOut', outOfReach);
    await expect(signOut.checktologout()).rejects.toThrow();
    expect(session.user()?.empSK).toBe(employee);
  });

  it('tells of an expired session once and then ends it', async () => {
    const { page, session, signOut } = await openHome();
    const told = Promise.all([signOut.sessionExpired(), signOut.sessionExpired()]);
    await page.getByRole('button', { name: 'Yes' }).click();
    await told;
    expect(session.user()).toBeUndefined();
  });

  it.each([
    ['logOut', 'serviceRegistrationAPI/logout'],
    ['deregister', 'serviceReg/unregisterEmployee'],
  ] as const)('tells nobody who is leaving by %s that the session has expired', async (road, operation) => {
    const { page, server, signOut } = await openHome();
    server.on(operation, () => {
      queueMicrotask(() => void signOut.sessionExpired());
      return { state: true };
    });
    await signOut[road]();
    await expect.element(page.getByText('Vantor Zelk')).toBeVisible();
    await expect.element(page.getByText('Session is Expired')).not.toBeInTheDocument();
  });
});
