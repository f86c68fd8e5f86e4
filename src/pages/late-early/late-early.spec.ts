import type { Sandbox } from '@sandbox/sandbox';
import { press, says } from '@/testing/controls';
import { employee, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { failOnce, sentTo } from '@/testing/servers';

const underPolicy = 1005;

describe('late arrival and early out', () => {
  beforeEach(() => vi.setSystemTime('2026-05-08T09:00'));

  it.each([
    ['RequestlatearrivalPage', 5],
    ['RequestearlyoutPage', 6],
  ] as const)('%s refuses equal times on any days, and lists what it saves', async (list, n1) => {
    const { page, server } = await openScreen(list);
    await press('New request');
    await page.getByLabelText(/^Reason/).fill('Dentist');
    await pick('End Date', '2026-05-09');
    await press('Save');
    await expect.element(page.getByText('Start time and end time could not be same!')).toBeVisible();
    await pick('End Time', '08:30');
    await press('Save');
    await expect.element(page.getByText('08/05/2026 - 23.50 Hrs submitted')).toBeVisible();
    expect(sentTo(server, 'serviceOvertime/saveOvertime')).toMatchObject([{ n1, n8: 540, n9: 510, ekey: employee }]);
  });

  it('keeps an early out to today under the policy', async () => {
    const { page } = await openScreen('RequestearlyoutnewPage', {}, { as: underPolicy });
    await expect.element(page.getByLabelText('Start Date')).toBeDisabled();
    await page.getByLabelText('End Time').click();
    await expect.poll(() => document.querySelector('ion-datetime')?.min).toBe('2026-05-08T09:00');
  });

  it('sends no time that has passed under a policy that was told late', async () => {
    const prepare = (server: Sandbox) => failOnce(server, 'serviceOvertime/getearlyoutpolicyFlag');
    const { page, server } = await openScreen('RequestearlyoutnewPage', {}, { as: underPolicy, prepare });
    await page.getByLabelText(/^Reason/).fill('Dentist');
    await pick('Start Time', '08:00');
    await press('Save');
    await says('No time before the current one can be chosen.');
    await pick('Start Time', '16:00');
    await pick('End Time', '17:30');
    await press('Save');
    await expect
      .poll(() => sentTo(server, 'serviceOvertime/saveOvertime'))
      .toMatchObject([{ t8: '16:00', t9: '17:30' }]);
  });

  it('takes no refusal for the policy', async () => {
    const prepare = (server: Sandbox) =>
      server.on('serviceOvertime/getearlyoutpolicyFlag', () => ({ state: false, msgDesc: 'Session expired' }));
    const { page } = await openScreen('RequestearlyoutnewPage', {}, { prepare });
    await expect.element(page.getByText('Session expired')).toBeVisible();
    await expect.element(page.getByLabelText('Start Date')).toBeEnabled();
  });

  it('drops the chosen days when the user comes back to the list', async () => {
    const { page, server } = await openScreen('RequestlatearrivalPage');
    await press('Filters');
    await pick('Start Date', '2026-01-02');
    await press('New request');
    await press('Cancel');
    await expect
      .poll(() => sentTo(server, 'serviceOvertime/SearchOvertime').map(({ fromdate }) => fromdate))
      .toEqual(['', '20260102', '']);
    await expect.element(page.getByLabelText('Start Date').first()).not.toHaveValue('02 Jan 2026');
  });

  it('closes the form also when its delete is refused', async () => {
    const { page, server } = await openScreen('RequestlatearrivalPage');
    server.on('serviceOvertime/deleteOvertime', () => ({ state: false }));
    await page.getByText(/Hrs submitted/).click();
    await expect.element(page.getByLabelText(/^Reason/)).toBeVisible();
    await press('Delete');
    await press('Yes');
    await expect.element(page.getByText('Delete fail!')).toBeVisible();
    await expect.element(page.getByLabelText(/^Reason/)).not.toBeInTheDocument();
  });
});
