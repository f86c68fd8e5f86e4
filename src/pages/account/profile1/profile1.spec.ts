import { openScreen } from '@/testing/open-screen';

describe('registration profile', () => {
  it('saves another address only when it is free and its code came back', async () => {
    const { page, server } = await openScreen('Profile1Page', { param_ph: 'ayechan@demo.example' });
    const save = async (phone: string) => {
      await page.getByLabelText('Phone').fill(phone);
      await page.getByText('Save').click();
    };
    await save('');
    await expect.element(page.getByText('Please fill  name.')).toBeVisible();
    await page.getByLabelText('Name').fill('Ma Aye Chan');
    await save('09700000002');
    await expect.element(page.getByText('Mobile number already exists!')).toBeVisible();

    await save('09711111111');
    await expect.element(page.getByText('+959711111111')).toBeVisible();
    await expect.element(page.getByLabelText('Input 1 of 6')).toHaveFocus();
    await page.getByLabelText('Input 1 of 6').fill('111111');
    await page.getByRole('button', { name: 'Confirm' }).click();
    await expect
      .poll(() => server.requests.find(({ operation }) => operation === 'serviceLogin/updateProfile')?.body)
      .toMatchObject({ empname: 'Ma Aye Chan', t1: 'ayechan@demo.example', t20: '+959711111111' });
  });
});
