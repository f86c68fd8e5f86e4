import { Position } from '@/platform/position';
import { openScreen } from '@/testing/open-screen';

const position = (fix: () => Promise<object>) => ({
  provide: Position,
  useValue: { fix, watch: () => () => undefined },
});
const somewhere = position(async () => ({ latitude: 16.8, longitude: 96.1 }));

describe('home', () => {
  it('records a time in once, however often the button is pressed', async () => {
    const { page, server } = await openScreen('HomePage', {}, { providers: [somewhere] });
    const timeIn = page.getByRole('button', { name: 'Time In' });
    await timeIn.dblClick();
    await page.getByLabelText('Place').fill('Client');
    await timeIn.last().click();

    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeEnabled();
    const records = server.requests.filter(({ operation }) => operation === 'serviceAttendance/saveInOut');
    expect(records).toHaveLength(1);
    expect(records[0].body).toMatchObject({
      t5: 'In',
      t8: 'Client',
      locationSK: '0',
      n7: '16.800000',
      n8: '96.100000',
    });
  });
});
