import { TestBed } from '@angular/core/testing';
import { payslipsOf } from '@sandbox/areas/payslip';
import { configListOf } from '@sandbox/company/access/configuration';
import { knownByEmail } from '@sandbox/company/people';
import type { Sandbox } from '@sandbox/sandbox';
import { page, userEvent } from 'vitest/browser';
import { Fingerprint } from '@/platform/fingerprint';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { sandbox } from '@/settings';
import { button } from '@/testing/controls';
import { employee, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { sentTo } from '@/testing/servers';

const list = () => page.getByRole('heading', { name: 'Pay Slip' });
const rows = () => page.getByRole('heading', { level: 2 });
const stack = () => [...document.querySelectorAll('ion-nav > .ion-page')].map(({ localName }) => localName);

interface Gate {
  as?: number;
  /** The tenant's factor. */
  factor?: 'sms' | 'password' | 'mail';
  finger?: Partial<Fingerprint>;
  prepare?: (server: Sandbox) => void;
}

/** Opens the gate above a first screen. */
async function openGate({
  as = employee,
  factor = 'password',
  finger = { available: async () => false },
  prepare,
}: Gate = {}) {
  const { server } = await openScreen(
    'HomePaperlessPage',
    {},
    { as, prepare, providers: [{ provide: Fingerprint, useValue: finger }] },
  );
  Object.assign(configListOf(server, 'demo')[0], { n1: Number(factor === 'sms'), n2: Number(factor === 'password') });
  await TestBed.inject(Navigation).push('PayslipotpPage');
  return server;
}

async function confirm(field: string, text: string) {
  await page.getByLabelText(field).fill(text);
  await button('Confirm').click();
}

describe('the roads to the payslips', () => {
  it('opens by the right password, goes back past the gate, and leaves nothing in the store or the log', async () => {
    const logged = vi.spyOn(console, 'info');
    const server = await openGate();
    await expect.element(page.getByLabelText('Password')).toHaveFocus();
    await button('Confirm').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent('Enter password');
    await confirm('Password', 'zelk123 ');
    await expect.element(page.getByText('The password is wrong.')).toBeVisible();
    await confirm('Password', 'zelk123');
    await page.getByText('Ma Aye Chan').first().click();
    await expect.element(page.getByText('အခြေခံလစာ (Basic pay)')).toBeVisible();
    expect(stack()).toEqual(['page-home-paperless', 'page-requestpayslip', 'page-payslipdetail']);

    const traces = JSON.stringify([logged.mock.calls, { ...localStorage }]);
    for (const secret of [
      'zelk123',
      sentTo(server, 'checkOTPpayslip')[1]['password'],
      'Basic pay',
      'payfrom',
      btoa('Ma Aye Chan'),
    ])
      expect(traces).not.toContain(secret);
  });

  it('opens by the code that was last sent by SMS', async () => {
    await openGate({ factor: 'sms' });
    await button('Request OTP').click();
    await expect.element(page.getByText('+959700000003')).toBeVisible();
    await button('Resend').click();
    await expect.element(page.getByText('A new code has been sent.')).toBeVisible();
    await button('Confirm').click();
    await expect.element(page.getByText('The code is wrong.')).toBeVisible();
    await page.getByRole('textbox').first().click();
    await userEvent.keyboard('222222');
    await button('Confirm').click();
    await expect.poll(stack).toEqual(['page-home-paperless', 'page-requestpayslip']);
  });

  it('takes an SMS for sent only by its status', async () => {
    const server = await openGate({ factor: 'sms' });
    server.on('serviceOTP/sendmsg', () => ({ state: true, status: 1 }));
    await button('Request OTP').click();
    await expect.element(page.getByText('Sent OTP fail!')).toBeVisible();
    expect(stack()).not.toContain('page-register-otp');
  });

  it('says that no password can be sent in a build without the key', async () => {
    const providers = [
      { provide: Global, useValue: { ...sandbox('localhost', 4300), payslipKey: '' } },
      { provide: Fingerprint, useValue: { available: async () => false } },
    ];
    const prepare = (server: Sandbox) => Object.assign(configListOf(server, 'demo')[0], { n1: 0, n2: 1 });
    await openScreen('PayslipotpPage', {}, { providers, prepare });
    await confirm('Password', 'zelk123');
    await expect.element(page.getByText('Contact to Administrator.')).toBeVisible();
  });

  it('opens by the e-mailed code, and only on a reply that says so', async () => {
    const server = await openGate({ as: knownByEmail, factor: 'mail' });
    await button('Request OTP').click();
    await confirm('Code', '11.111');
    await expect.element(page.getByText('Please enter 6 digits')).toBeVisible();
    await confirm('Code', ' ၀12 345 ');
    await expect.element(page.getByText('The code is wrong.')).toBeVisible();
    server.on('servicePaySlip/getPaySlipPeriod', () => ({ state: true }));
    await confirm('Code', '111111');
    await expect.element(page.getByText(/^That did not work/)).toBeVisible();
    server.restore('servicePaySlip/getPaySlipPeriod');
    await button('Confirm').click();
    await expect.poll(stack).toEqual(['page-home-paperless', 'page-requestpayslip']);
    expect(sentTo(server, 'checkOTPEmail').map(({ otpCode }) => otpCode)).toEqual(['012345', '111111', '111111']);
  });

  it('asks for the finger at once, and again by its button', async () => {
    const verify = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
    const server = await openGate({ finger: { available: async () => true, verify } });
    await expect.poll(() => verify).toHaveBeenCalledOnce();
    expect(sentTo(server, 'getPaySlipPeriod')).toEqual([]);
    await button('Fingerprint').click();
    await expect.element(list()).toBeVisible();
  });

  it('shows no button for a finger on a phone that knows none', async () => {
    await openGate();
    await expect.element(button('Confirm')).toBeVisible();
    expect(button('Fingerprint').query()).toBeNull();
  });

  const configured = (reply: object) => (server: Sandbox) =>
    server.on('serviceRegistrationAPI/getVantorConfigList', () => reply);

  it.each<[string, Gate, string]>([
    ['the wrong kind of id', { factor: 'mail' }, 'Contact to Administrator.'],
    ['an empty configuration', { prepare: configured({ dataList: [] }) }, 'Contact to Administrator.'],
    ['a missing configuration', { prepare: configured({ state: false }) }, 'Try again'],
  ])('offers no factor and no finger for %s', async (_, gate, shown) => {
    const available = vi.fn();
    await openGate({ ...gate, finger: { available } });
    await expect.element(page.getByText(shown)).toBeVisible();
    expect(button(/Confirm|Request OTP|Fingerprint/).query()).toBeNull();
    expect(available).not.toHaveBeenCalled();
  });

  it('sends a password once, and opens nothing on an answer that comes after the user has left', async () => {
    const server = await openGate();
    const release = server.hold('servicePaySlip/checkOTPpayslip');
    await confirm('Password', 'zelk123');
    await button('Confirm').click();
    await expect.poll(() => sentTo(server, 'checkOTPpayslip')).toHaveLength(1);
    const navigation = TestBed.inject(Navigation);
    const opens = vi.spyOn(navigation, 'pushAboveRoot');
    await navigation.pop();
    release();
    await navigation.push('PayslipotpPage');
    await expect.element(page.getByLabelText('Password')).toHaveValue('');
    expect(opens).not.toHaveBeenCalled();
  });
});

describe('the list of payslips', () => {
  const operation = 'servicePaySlip/getTempPayOutPutDatasetByempID';
  const openList = (payfrom: string, payto: string, prepare?: (server: Sandbox) => void) =>
    openScreen('RequestpayslipPage', { carryData: { result: true, msg: '', payfrom, payto } }, { prepare });

  it('asks for five more with each scroll, until it has them all', async () => {
    const { server } = await openList('20000101', '20991231');
    const all = payslipsOf(server, server.company.person(employee)!).length;
    await scrollToEnd(() => expect(rows().elements()).toHaveLength(all));
    await expect.element(page.getByText('No more data is available!')).toBeInTheDocument();
    expect(sentTo(server, 'getTempPayOutPutDatasetByempID').map(({ pager }) => pager)).toEqual(
      [10, 15, 20, 25].map((size) => ({ size })),
    );
  });

  it('keeps its rows when the server refuses more, and begins again by Refresh', async () => {
    const { server } = await openList('20000101', '20991231');
    await expect.poll(() => rows().elements()).toHaveLength(10);
    server.on(operation, () => ({ state: false, msgDesc: 'Session expired' }));
    await scrollToEnd(() => expect(page.getByText('Session expired').query()).not.toBeNull());
    expect(rows().elements()).toHaveLength(10);
    server.restore(operation);
    await button('Refresh').click();
    await expect.element(page.getByText('Session expired')).not.toBeInTheDocument();
  });

  it('asks nothing for a range that ends before it begins', async () => {
    const { server } = await openList('20260201', '20260131');
    await expect.element(page.getByText('Invalid Date')).toBeVisible();
    await expect.element(page.getByText('No result found')).toBeVisible();
    expect(server.requests).toEqual([]);
  });

  it('shows a payslip with damaged fields, and no damaged amount as a number', async () => {
    const lines = [
      { description: btoa('Tax'), amount: '!!!' },
      { description: null, amount: btoa('1500.50') },
    ];
    const dataList = [{ empName: btoa('Ma Aye Chan'), period: 'A', encodepayrollPreviewList: lines }];
    await openList('20260101', '20260131', (server) =>
      server.on(operation, () => ({ state: true, totalCount: 1, dataList })),
    );
    await page.getByText('Ma Aye Chan').click();
    await expect
      .poll(() => [...document.querySelectorAll('dd')].map(({ textContent }) => textContent))
      .toEqual(['?', '1,500.5']);
  });
});
