import { TestBed } from '@angular/core/testing';
import { Position } from '@/platform/position/position';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';

const operation = 'serviceLocationWTF/savelocation';

describe('the registration of a home', () => {
  it('sends the position once the box is ticked', async () => {
    const fix = async () => ({ latitude: 16.8, longitude: 96.123456789 });
    const { page, server } = await openScreen(
      'HomePage',
      {},
      { providers: [{ provide: Position, useValue: { fix } }] },
    );
    await TestBed.inject(Navigation).push('WorkFromHomePage');
    const save = page.getByRole('button', { name: 'Save' });
    await expect.element(page.getByLabelText('Latitude/Longitude')).toHaveValue('16.8,96.123457');
    await expect.element(page.getByText('Please click the check box')).toBeVisible();
    await save.click();
    expect(server.requests.map(({ operation }) => operation)).not.toContain(operation);

    await page.getByRole('checkbox', { name: 'Location Type' }).click();
    await page.getByLabelText('Latitude/Longitude').fill('16.80,96.15');
    server.on(operation, outOfReach);
    await save.click();
    await expect.element(page.getByText("Can't connect right now. [005-62]")).toBeVisible();

    server.on(operation, () => ({ state: true }));
    await save.click();
    await expect.element(save).not.toBeInTheDocument();
    expect(server.requests.findLast((request) => request.operation === operation)?.body).toMatchObject({
      t1: 'Ma Aye ChanHome',
      n1: 203652,
      n2: '16.80',
      n3: '96.15',
    });
  });
});
