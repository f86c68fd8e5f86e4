import { TestBed } from '@angular/core/testing';
import { userEvent } from 'vitest/browser';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { SignIn } from '@/providers/session/sign-in';
import { SignOut } from '@/providers/session/sign-out';
import { TenantServer } from '@/providers/servers/tenant-server';
import { employee, openScreen, startApp } from '@/testing/open-screen';
import { signedIn } from '@sandbox/company/access/sign-in';
import { type Sandbox } from '@sandbox/sandbox';
import { faultIn, signInId } from '@/providers/session/sign-in-id';
import { outOfReach } from '@/testing/servers';
import { TenantLookup } from './tenant-lookup';

const signIn = async ({ page }: Awaited<ReturnType<typeof startApp>>, id: string) => {
  await page.getByLabelText('Enter Email/Mobile').fill(id);
  await page.getByRole('button', { name: 'Sign in' }).click();
};
const homeShows = () => expect.poll(() => document.querySelector('page-home')).not.toBeNull();
const requestsTo = (server: Sandbox, name: string) => server.requests.filter(({ operation }) => operation === name);
const checkRegister = 'serviceRegistrationAPI/checkRegister';
const noLookup = (server: Sandbox) => server.on('serviceDomain/checkFlagAutoDomain', () => ({ autoDomain: false }));

describe('sign-in ids', () => {
  it.each([
    ['', 'Invalid. Please try again!'],
    ['12ab', 'Invalid. Please try again!'],
    ['09 700', 'Invalid. Please try again!'],
    ['may@demo', 'Invalid Email Address!'],
    ['may.@demo.example', 'Invalid Email Address!'],
    ['may.thu@mail.demo.example', ''],
    ['"may thu"@[10.0.0.1]', ''],
    ['+66812345678', ''],
    ['၀၉၇၀၀၀၀၀၀၀၃', ''],
  ])('tells what is wrong with "%s"', (typed, fault) => expect(faultIn(typed)).toBe(fault));

  it.each([
    ['09700000003', '+959700000003'],
    ['959700000003', '+959700000003'],
    ['၀၉၇၀၀၀၀၀၀၀၃', '+959700000003'],
    ['+66812345678', '+66812345678'],
    ['700000003', '+959700000003'],
    ['May@Demo.example', 'May@Demo.example'],
  ])('sends "%s" as "%s"', (typed, id) => expect(signInId(typed)).toBe(id));
});

/** Accepts somebody who has no account on the chat server yet. */
const acceptNewcomer = (server: Sandbox) =>
  server.on(checkRegister, () => ({ ...signedIn(server, server.company.person(employee)!), n7: 0 }));

describe('sign-in', () => {
  it('lets an employee in by e-mail, keeps the whole record and opens their chat account', async () => {
    const app = await startApp({ prepare: acceptNewcomer });
    await signIn(app, 'may');
    await expect.element(app.page.getByRole('alert')).toHaveTextContent('Invalid. Please try again!');

    await signIn(app, ' ayechan@demo.example ');
    await homeShows();
    const session = TestBed.inject(Session);
    expect(session.user()).toMatchObject({ userId: 'V-003', email: 'ayechan@demo.example', domain: 'demo' });
    await expect.poll(() => session.user()?.n7).toBe(7003);
    expect(await TestBed.inject(KeyValueStore).get('userData')).toEqual(session.user());
  });

  it('lets somebody in whom the chat server does not take, and says so', async () => {
    const app = await startApp({
      prepare: (server) => {
        acceptNewcomer(server);
        server.on('chat/service001/registerUser', () => ({ syskey: 0 }));
      },
    });
    await signIn(app, 'ayechan@demo.example');
    await expect.element(app.page.getByText('Registration failed in Message Database!')).toBeVisible();
    await homeShows();
    expect(requestsTo(app.server, 'serviceReg/addSKfromChatToUser')).toEqual([]);
  });

  it('finds the tenant of a phone number once, and goes on with the one that the user chose', async () => {
    const app = await startApp();
    await signIn(app, '09700000003');
    await app.page.getByText('HARBOUR').click();
    await app.page.getByText('Cancel').click();
    expect(requestsTo(app.server, checkRegister)).toEqual([]);

    await signIn(app, '09700000003');
    await homeShows();
    expect(requestsTo(app.server, checkRegister)).toMatchObject([
      { server: 'demo', body: { t1: '+959700000003', domain: 'demo' } },
    ]);

    await TestBed.inject(SignOut).logOut();
    await signIn(app, '959700000002');
    await app.page.getByText('HARBOUR').click();
    await app.page.getByText('OK').click();
    await homeShows();
    expect(TestBed.inject(Session).user()).toMatchObject({ userId: 'V-002', domain: 'harbour' });
    expect(requestsTo(app.server, checkRegister).at(-1)?.server).toBe('harbour');
  });

  it.each([
    ['serviceDomain/checkFlagAutoDomain', "Can't connect right now. [005-251]"],
    ['serviceDomain/checkDomain', "Can't connect right now. [005-251]"],
    [checkRegister, "Can't connect right now. [005-252]"],
  ])('stays at the tenant and says so when %s cannot be reached', async (operation, message) => {
    const app = await startApp({ prepare: (server) => server.on(operation, outOfReach) });
    await signIn(app, '09700000003');
    if (operation !== 'serviceDomain/checkFlagAutoDomain') await app.page.getByText('OK').click();
    await expect.element(app.page.getByText(message)).toBeVisible();
    await expect.element(app.page.getByLabelText('Enter Email/Mobile')).toHaveValue('+959700000003');
    expect(TestBed.inject(Session).tenant().domain).toBe('demo');
  });

  it.each([
    ['out of reach', outOfReach],
    ['refused', () => ({ state: false })],
  ])('signs nobody in at the demo tenant while their own is unknown: %s', async (_, answer) => {
    const lookup = 'chat/serviceDoamin/getDamainName';
    const app = await startApp({ prepare: (server) => server.on(lookup, answer) });
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText(/^Can't connect right now/)).toBeVisible();
    expect(app.page.getByText('Choose Domain!').elements()).toEqual([]);
    app.server.restore(lookup);
    // Nor does the next try go to that tenant.
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText('HARBOUR')).toBeVisible();
    expect(requestsTo(app.server, checkRegister)).toEqual([]);
  });

  it('tells in its own words why a server does not say whether it looks up tenants, and signs nobody in', async () => {
    const reply = { state: false, msgDesc: 'Your app is too old.' };
    const app = await startApp({ prepare: (server) => server.on('serviceDomain/checkFlagAutoDomain', () => reply) });
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText(reply.msgDesc)).toBeVisible();
    expect(requestsTo(app.server, checkRegister)).toEqual([]);
  });

  it('signs in where a server without a lookup of tenants says no, and nothing else', async () => {
    const prepare = (server: Sandbox) => server.on('serviceDomain/checkFlagAutoDomain', () => ({ state: false }));
    await signIn(await startApp({ prepare }), '09700000003');
    await homeShows();
  });

  it('asks for the tenant again when the server of the chosen one was not found', async () => {
    const app = await startApp({ prepare: (server) => server.on('serviceDomain/checkDomain', outOfReach) });
    await signIn(app, '09700000003');
    await app.page.getByText('HARBOUR').click();
    await app.page.getByText('OK').click();
    await expect.element(app.page.getByText(/^Can't connect/)).toBeVisible();
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText('Choose Domain!')).toBeVisible();
    expect(requestsTo(app.server, checkRegister)).toEqual([]);
  });

  it('asks nothing over the screen where the user names a server by hand meanwhile, and does at the next try', async () => {
    const app = await startApp();
    const release = app.server.hold('chat/serviceDoamin/getDamainName');
    const lookup = vi.spyOn(TestBed.inject(TenantLookup), 'getDomain');
    await signIn(app, '09700000003');
    await expect.poll(() => lookup.mock.results).toHaveLength(1);
    await TestBed.inject(Navigation).push('UrlformPage');
    release();
    expect(await lookup.mock.results[0].value).toBe('not found');
    await TestBed.inject(Navigation).pop();
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText('Choose Domain!')).toBeVisible();
  });

  it('tells why somebody is refused, and looks for their tenant again at the next try', async () => {
    const app = await startApp();
    await signIn(app, '09123');
    await app.page.getByText('OK').click();
    await expect.element(app.page.getByText(/^You are not registered/)).toBeVisible();
    await signIn(app, '09700000003');
    await expect.element(app.page.getByText('HARBOUR')).toBeVisible();
  });

  it.each([
    [null, "Can't connect right now. [000-252]"],
    [{ state: 'false' }, 'That did not work. Please try again.'],
    [{ error: 'Down' }, 'That did not work. Please try again.'],
  ])('lets nobody in on the answer %o, and says so', async (reply, words) => {
    const app = await startApp({ prepare: (server) => server.on(checkRegister, () => reply) });
    await signIn(app, 'ayechan@demo.example');
    await expect.element(app.page.getByText(words)).toBeVisible();
    expect(TestBed.inject(Session).user()).toBeUndefined();
  });

  it('reads a user whose keys and codes come as texts', async () => {
    const app = await startApp();
    const accepted = signedIn(app.server, app.server.company.person(employee)!);
    app.server.on(checkRegister, () => ({ ...accepted, empSK: `${employee}`, photostatus: '2', ro: '0', t2: null }));
    await signIn(app, 'ayechan@demo.example');
    await homeShows();
    expect(TestBed.inject(Session).user()).toMatchObject({ empSK: employee, photostatus: 2, ro: false, t2: '' });
  });

  it('takes no session of one tenant to another that was chosen meanwhile', async () => {
    const app = await startApp();
    let answer!: (reply: object) => void;
    const reply = new Promise((resolve) => (answer = resolve));
    vi.spyOn(TestBed.inject(TenantServer), 'read').mockReturnValueOnce(reply);
    await signIn(app, 'ayechan@demo.example');
    const button = app.page.getByRole('button', { name: 'Sign in' });
    await expect.element(button).toBeDisabled();

    const session = TestBed.inject(Session);
    await session.chooseTenant({ ...session.demoTenant, urlname: 'https://elsewhere.test' });
    answer(signedIn(app.server, app.server.company.person(employee)!));
    await expect.element(button).toBeEnabled();
    expect(session.user()).toBeUndefined();
  });
});

describe('one-time code', () => {
  it('lets nobody in who has gone back from it', async () => {
    const app = await startApp({ prepare: noLookup });
    await signIn(app, '09700000004');
    await expect.element(app.page.getByLabelText('Input 1 of 6')).toHaveFocus();
    await app.page.getByRole('textbox').fill('111111');
    const answers = vi.spyOn(TestBed.inject(TenantServer), 'read').mock.results;
    const enter = vi.spyOn(TestBed.inject(SignIn), 'gotohome');
    const release = app.server.hold('serviceRegistrationAPI/verifyOTP');
    await app.page.getByRole('button', { name: 'Confirm' }).click();
    await expect.poll(() => answers).toHaveLength(1);
    await TestBed.inject(Navigation).pop();
    release();
    expect(await answers[0].value).toMatchObject({ state: true });
    expect(enter).not.toHaveBeenCalled();
  });

  it('refuses a wrong code, keeps it, and lets the user in with the next one', async () => {
    const app = await startApp({ prepare: noLookup });
    await signIn(app, '09700000004');
    await expect.element(app.page.getByText('+959700000004')).toBeVisible();
    await expect.element(app.page.getByLabelText('Input 1 of 6')).toHaveFocus();
    await userEvent.keyboard('9x99999');
    await app.page.getByRole('button', { name: 'Confirm' }).dblClick();
    await expect.element(app.page.getByText('The code is wrong.')).toBeVisible();
    await expect.element(app.page.getByLabelText('Input 6 of 6')).toHaveValue('9');

    await app.page.getByLabelText('Input 1 of 6').click();
    await userEvent.keyboard('123456');
    await expect.element(app.page.getByLabelText('Input 6 of 6')).toHaveValue('6');
    await expect.element(app.page.getByLabelText('Input 1 of 6')).toHaveValue('1');

    await app.page.getByText('Resend').click();
    await expect.element(app.page.getByText('A new code has been sent.')).toBeVisible();
    await expect.element(app.page.getByLabelText('Input 1 of 6')).toHaveValue('');
    // A Myanmar keypad has digits of its own.
    await userEvent.keyboard('၂22၂22');
    await app.page.getByRole('button', { name: 'Confirm' }).click();
    await homeShows();
    expect(requestsTo(app.server, 'serviceRegistrationAPI/verifyOTP').map(({ body }) => body)).toMatchObject([
      { t1: '+959700000004', otpCode: '999999', msgCode: '1' },
      { t1: '+959700000004', otpCode: '222222', msgCode: '1' },
    ]);
  });

  it('needs no typed code for the demo account, at the demo tenant only', async () => {
    const app = await startApp();
    await signIn(app, 'guest@demo.example');
    await app.page.getByRole('button', { name: 'Confirm' }).click();
    await homeShows();

    await TestBed.inject(SignOut).logOut();
    const session = TestBed.inject(Session);
    for (const other of [{ domain: 'harbour' }, { urlname: `${app.server.origin}/elsewhere` }]) {
      await TestBed.inject(Navigation).setRoot('RegisterPage');
      await session.chooseTenant({ ...session.demoTenant, ...other });
      await signIn(app, 'guest@demo.example');
      await app.page.getByRole('button', { name: 'Confirm' }).click();
      await expect.element(app.page.getByText('The code is wrong.')).toBeVisible();
    }
    const codes = () => requestsTo(app.server, 'serviceRegistrationAPI/verifyOTP').map(({ body }) => body['otpCode']);
    await expect.poll(codes).toEqual(['12345', '', '']);
  });

  it('opens the payslips only when the server says that the code is right', async () => {
    const { page, server } = await openScreen('RegisterOtpPage', { fromPage: 'payslipotp' });
    server.on('serviceOTP/checkOTP', () => ({ error: 'Down' }));
    await page.getByRole('button', { name: 'Confirm' }).click();
    await expect.element(page.getByText('That did not work. Please try again.')).toBeVisible();
    expect(requestsTo(server, 'servicePaySlip/getPaySlipPeriod')).toEqual([]);
  });
});
