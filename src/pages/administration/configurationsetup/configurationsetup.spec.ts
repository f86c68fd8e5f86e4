import { TestBed } from '@angular/core/testing';
import { type Sandbox } from '@sandbox/sandbox';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { configValue } from '@/records/administration/config-list';
import type { QrDisplaySettings } from '@/records/attendance/qr';
import { choose } from '@/testing/choose';
import { administrator, openScreen } from '@/testing/open-screen';
import { loseReply, serverError } from '@/testing/servers';

const update = 'serviceLogin/updateConfig';
const changes = (server: Sandbox) => server.requests.filter(({ operation }) => operation === update);
const qrData = () => TestBed.inject(KeyValueStore).get('qrData');

/** Opens the screen from the administrator's menu, which has stored the list by then. */
async function open(prepare?: (server: Sandbox) => void, stored?: QrDisplaySettings) {
  const screen = await openScreen('AdminPage', {}, { as: administrator, prepare });
  await expect.poll(() => TestBed.inject(TenantConfig).copy()).toBeDefined();
  if (stored) await TestBed.inject(KeyValueStore).set('qrData', stored);
  await TestBed.inject(Navigation).push('ConfigurationsetupPage');
  await expect.element(screen.page.getByRole('radio', { name: 'Password' })).toBeChecked();
  return screen;
}

describe('the configuration', () => {
  it('sends each change at once, and none for what it has loaded', async () => {
    const { page, server } = await open();
    await page.getByRole('radio', { name: 'Email' }).click();
    await page.getByRole('checkbox', { name: 'Customer/Sales/Project' }).click();
    const stored = async () => {
      const list = (await TestBed.inject(TenantConfig).copy())!;
      return [configValue(list, 'payslip'), configValue(list, 'crmChart')];
    };
    await expect.poll(stored).toEqual(['mail', true]);
    expect(changes(server)).toHaveLength(2);
  });

  it('puts a control back to what was last saved when its change is refused or fails', async () => {
    const { page, server } = await open();
    await page.getByRole('radio', { name: 'Email' }).click();
    await expect.poll(() => changes(server)).toHaveLength(1);
    server.on(update, () => ({ state: false, msgDesc: 'Not now' }));
    await page.getByRole('radio', { name: 'Phone number' }).click();
    await expect.element(page.getByText('Not now')).toBeVisible();
    await expect.element(page.getByRole('radio', { name: 'Email' })).toBeChecked();

    server.on(update, serverError);
    await page.getByRole('switch', { name: /Break Mode|Off/ }).click();
    await expect.element(page.getByText('[002-71]', { exact: false })).toBeVisible();
    await expect.element(page.getByRole('switch', { name: /Break Mode|Off/ })).not.toBeChecked();
  });

  it('keeps a change that has arrived though its answer was lost', async () => {
    const { page, server } = await open();
    loseReply(server, update);
    await page.getByRole('radio', { name: 'Email' }).click();
    await expect.element(page.getByText('[005-71]', { exact: false })).toBeVisible();
    const stored = async () => configValue((await TestBed.inject(TenantConfig).copy())!, 'payslip');
    await expect.poll(stored).toBe('mail');
    await expect.element(page.getByRole('radio', { name: 'Email' })).toBeChecked();
  });

  it('makes every change, also when the screen is left before its turn', async () => {
    const { page, server } = await open();
    const release = server.hold(update);
    await page.getByRole('radio', { name: 'Email' }).click();
    await page.getByRole('radio', { name: 'Phone number' }).click();
    await TestBed.inject(Navigation).pop();
    release();
    await expect.poll(() => changes(server).at(-1)?.body).toMatchObject({ n1: 1, n3: 0 });
  });

  it('shows the stored list when the server does not give it', async () => {
    const { page } = await open((server) => server.on('serviceRegistrationAPI/getVantorConfigList', serverError));
    await expect.element(page.getByText('[002-67]', { exact: false })).toBeVisible();
  });
});

describe("the settings of the office's QR code", () => {
  const stored = {
    ...{ t1: 'V-009', t2: 'Somebody', t6: 'Old Depot', t7: 'Office', domain: 'DEMO' },
    ...{ n1: 1009, n4: 16.1, n5: 96.1, n6: 4000, n7: 1, n8: 3, n9: 0, n10: 4 },
  };

  it("begin at the first place, also over another tenant's, and are stored with every change", async () => {
    const { page } = await open(undefined, { ...stored, domain: 'harbour' });
    await expect.poll(qrData).toEqual({
      ...{ t1: 'V-001', t2: 'Daw Khin Thiri', t3: '', t4: '', t5: '', t6: 'Head Office, Yangon', t7: 'Office' },
      ...{ n1: 1001, n4: 16.8253, n5: 96.1289, n6: 5001, n7: 0, n8: 3, n9: 1, n10: 1, domain: 'demo' },
    });
    await choose('Office', 'Mandalay Store');
    await page.getByRole('radio', { name: 'Check In' }).click();
    await page.getByRole('button', { name: 'Shorter' }).click();
    await page.getByRole('button', { name: 'Longer' }).click();
    await page.getByRole('switch', { name: 'Confirmation' }).click();
    await expect.poll(qrData).toMatchObject({ n6: 5004, n7: 1, n9: 0, n10: 2 });
  });

  it('are read and kept when the places cannot be', async () => {
    const { page } = await open((server) => server.on('serviceAttendance/getLocation', serverError), stored);
    await expect.element(page.getByRole('button', { name: /Old Depot/ })).toBeInTheDocument();
    await page.getByRole('button', { name: 'Longer' }).click();
    await expect.poll(qrData).toMatchObject({ ...stored, t1: 'V-001', t2: 'Daw Khin Thiri', domain: 'demo', n10: 5 });
  });

  it.each([1, 60])('follow a place that has moved once it is chosen again, of %i', async (count) => {
    const places = Array.from({ length: count }, (_, n) => ({ syskey: 4000 + n, t1: `Depot ${n}`, n2: 20, n3: 96 }));
    const { page } = await open(
      (server) => server.on('serviceAttendance/getLocation', () => ({ dataList: places })),
      stored,
    );
    await expect.poll(() => document.querySelector('app-qr-setup ion-select-option')?.textContent).toMatch('Depot 0');
    await expect.element(page.getByRole('button', { name: 'Office, Old Depot' })).toBeInTheDocument();
    await choose('Office', 'Depot 0');
    await expect.poll(qrData).toMatchObject({ n6: 4000, t6: 'Depot 0', n4: 20, n5: 96 });
    await expect.element(page.getByRole('button', { name: 'Office, Depot 0' })).toBeInTheDocument();
  });

  it('are not stored without a place', async () => {
    const { page } = await open((server) => server.on('serviceAttendance/getLocation', () => ({})));
    await page.getByRole('button', { name: 'Longer' }).click();
    await expect.element(page.getByText('2 seconds')).toBeVisible();
    expect(await qrData()).toBeUndefined();
  });
});
