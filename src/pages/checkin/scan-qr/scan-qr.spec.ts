import { TestBed } from '@angular/core/testing';
import { toString as draw } from 'qrcode';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import type { QrDisplaySettings } from '@/records/attendance/qr';
import { administrator, openScreen } from '@/testing/open-screen';

const settings = {
  ...{ t1: 'V-001', t2: 'Daw Khin Thiri', t6: 'Head Office', t7: 'Office', domain: 'demo' },
  ...{ n1: 1001, n4: 16.8253, n5: 96.1289, n6: 5001, n7: 0, n8: 3, n9: 0, n10: 1 },
};
const response = {
  ...{ flag: true, t1: '', t2: 'A1003', t3: 'Ma Aye Chan', t4: 'Sales Executive', t6: 'V-001', t9: 'ayechan.svg' },
  ...{ t12: 'In', t13: '20261226', t14: '8:58 AM', n7: 0 },
};

/** Opens the display; `replies` are what the server first answers when it registers a code. */
async function openDisplay(stored: QrDisplaySettings | undefined, ...replies: object[]) {
  const screen = await openScreen('HomePage', {}, { as: administrator });
  let syskey = 100;
  screen.server.on('serviceQR/saveQR', () => replies.shift() ?? { state: true, syskey: ++syskey });
  if (stored) await TestBed.inject(KeyValueStore).set('qrData', stored);
  await TestBed.inject(Navigation).push('ScanQrPage');

  /** Waits for the code of the given record. */
  const seeCode = async (syskey: number) => {
    const text = JSON.stringify({ syskey, type: 4, domain: 'demo', t3: '001', locname: 'Head Office' });
    const picture = `data:image/svg+xml,${encodeURIComponent(await draw(text, { type: 'svg' }))}`;
    await expect.element(screen.page.getByAltText('QR')).toHaveAttribute('src', picture);
  };
  return { ...screen, seeCode };
}

describe('the office QR display', () => {
  it('shows whom the server has recorded with its code, and then a new code', async () => {
    const { page, server, seeCode } = await openDisplay({ ...settings, n10: 99 });
    await seeCode(101);

    server.live.tell('QR-Response', { ...response, t3: 'Somebody else', t6: 'V-002' });
    server.live.tell('QR-Response', { ...response, t3: 'Somebody elsewhere', domain: 'harbour' });
    server.live.tell('QR-Response', { ...response, domain: 'DEMO' });
    server.live.tell('QR-Response', { ...response, t2: 'A1004', t3: 'Ko Htet Naing' });
    server.live.tell('QR-Response', { ...response, flag: false, t1: 'You are on leave.' });
    await expect.element(page.getByText('Ma Aye Chan')).toBeVisible();
    await expect.element(page.getByText('8:58 AM')).toBeVisible();
    await page.getByRole('button', { name: 'Next' }).click();
    await expect.element(page.getByText('Ko Htet Naing')).toBeVisible();
    await page.getByRole('button', { name: 'Next' }).click();
    await expect.element(page.getByText('You are on leave.')).toBeVisible();
    await seeCode(102);
  });

  it('shows its code again after a while', async () => {
    const { page, server, seeCode } = await openDisplay(settings);
    await seeCode(101);
    server.live.tell('QR-Response', response);
    await expect.element(page.getByText('Ma Aye Chan')).toBeVisible();
    await expect.element(page.getByText('Ma Aye Chan')).not.toBeInTheDocument();
    await seeCode(102);
  });

  it('shows a new code when it may have missed that the last one was used', async () => {
    const { server, seeCode } = await openDisplay(settings);
    await seeCode(101);
    server.live.tell('reconnect', undefined);
    await seeCode(102);
  });

  it('tries again by itself when the server refuses a code', async () => {
    const { page, seeCode } = await openDisplay(settings, { state: false });
    await expect.element(page.getByText('QR generating error!')).toBeVisible();
    await seeCode(101);
  });

  it.each([
    ['was never set up', undefined],
    ['was set up for another tenant', { ...settings, domain: 'harbour' }],
  ])('closes when it %s', async (_, stored) => {
    const { page } = await openDisplay(stored);
    await expect.element(page.getByText('Setup configuartion for QR.')).toBeVisible();
    await expect.element(page.getByRole('heading', { name: 'Admin QR' })).not.toBeInTheDocument();
  });
});
