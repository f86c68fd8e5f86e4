import { administrator, openScreen } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';

const update = 'serviceLogin/UpdateDeviceid';

describe('change of device', () => {
  it('offers the bound device, takes another one but not none, and stays when the server refuses', async () => {
    const data = { syskey: 3, t1: '+959700000003', t2: 'V-003', t3: 'Ma Aye Chan', t4: '' };
    const { page, server } = await openScreen('ChangeDeviceidPage', { data }, { as: administrator });
    server.on(update, () => ({ state: false, msgDesc: 'Unknown device' }));
    await expect.element(page.getByText('first-phone-of-+959700000003').last()).toBeVisible();

    await page.getByText('New Device').click();
    const device = page.getByLabelText('New Device ID');
    const change = page.getByRole('button', { name: 'Change' });
    await device.fill(' ');
    await change.click();
    await expect.element(page.getByText('Please enter device ID')).toBeVisible();
    await device.fill('phone-2');
    await change.click();
    await expect.element(page.getByText('Unknown device')).toBeVisible();
    await expect.element(device).toHaveValue('phone-2');
    expect(sentTo(server, update)).toMatchObject([{ t1: '+959700000003', t2: 'phone-2', empSK: administrator }]);

    await page.getByText('New Device').first().click();
    await change.click();
    await expect.poll(() => sentTo(server, update).at(-1)).toMatchObject({ t2: 'first-phone-of-+959700000003' });
  });
});
