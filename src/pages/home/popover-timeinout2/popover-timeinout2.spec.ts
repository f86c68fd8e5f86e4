import { format } from 'date-fns';
import { openScreen } from '@/testing/open-screen';

it('refuses a time out that has not come yet', async () => {
  const previousdate = format(new Date(), 'yyyyMMdd');
  const { page } = await openScreen('PopoverTimeinout2Page', { previousdate, serverTime: '23:59', mylocdata: [] });
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.element(page.getByText(/^Invalid date or time/)).toBeVisible();
});
