import { TestBed } from '@angular/core/testing';
import { NetworkProvider } from '@/platform/network/network';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';

async function openOverAnother() {
  const { page, server } = await openScreen('CheckinQrPage');
  await TestBed.inject(Navigation).push('ChangePasswordPage');
  const update = async (old: string, next: string, again = next) => {
    await page.getByLabelText('Old Password').fill(old);
    await page.getByLabelText('New Password').fill(next);
    await page.getByLabelText('Confirm Password').fill(again);
    await page.getByText('Update').click();
  };
  const asked = () => server.requests.filter(({ operation }) => operation.startsWith('servicePassword/'));
  return { page, server, update, asked };
}

describe('change of password', () => {
  it.each([
    ['', '', '', ['Please Enter Old Password', 'Please Enter New Password', 'Please Enter Confirm Password']],
    ['old', '12345', '12345', ['Password must be at least six characters']],
    ['old', 'secret', 'Secret', ["Password doesn't match"]],
    ['old', 'စကားဝှက်', 'စကားဝှက်', ['Please use only English letters, numbers and signs']],
  ])('refuses "%s", "%s", "%s"', async (old, next, again, messages) => {
    const { page, update, asked } = await openOverAnother();
    await update(old, next, again);
    for (const message of messages) await expect.element(page.getByText(message)).toBeVisible();
    expect(asked()).toEqual([]);
  });

  it('keeps what was typed when the server refuses, and closes after a change', async () => {
    const { page, update, asked } = await openOverAnother();
    await update('wrong', 'secret');
    await expect.element(page.getByText('The old password is wrong.')).toBeVisible();
    await expect.element(page.getByLabelText('New Password')).toHaveValue('secret');

    await update('zelk123', 'sécret');
    await expect.element(page.getByText('Your password has been changed.')).toBeVisible();
    for (const name of ['Update', 'Reset Password'])
      await expect.element(page.getByRole('button', { name })).toBeDisabled();
    expect(asked().at(-1)?.body).toMatchObject({ oldPassword: btoa('zelk123'), newPassword: 'c+ljcmV0' });
    await expect.element(page.getByText('Employee QR'), { timeout: 10_000 }).toBeVisible();
  });

  it('sends a new password to the phone when the user agrees', async () => {
    const { page, asked } = await openOverAnother();
    await page.getByText('Reset Password').click();
    await page.getByRole('alertdialog').getByText('Cancel').click();
    await page.getByText('Reset Password').click();
    await page.getByText('Ok').click();
    await expect.element(page.getByText('Employee QR')).toBeVisible();
    expect(asked().map(({ operation }) => operation)).toEqual([
      'servicePassword/resetPassword',
      'servicePassword/resetPassword',
      'servicePassword/resetPasswordwithPhone',
    ]);
  });

  it('is reset once, however often that is pressed', async () => {
    const { page, server, asked } = await openOverAnother();
    server.on('servicePassword/resetPassword', () => ({ result: true, msg: 'Sent to your phone.' }));
    const button = page.getByText('Reset Password').element() as HTMLElement;
    for (let press = 0; press < 3; press++) button.click();
    await expect.element(page.getByText('Sent to your phone.')).toBeVisible();
    expect(document.querySelector('page-change-password')).toBeNull();
    expect(asked()).toHaveLength(1);
  });

  it.each([
    [null, "Can't connect right now. [000-44]"],
    [null, /may have been changed all the same/],
    [{ result: 'false', msg: null }, 'That did not work. Please try again.'],
    [{ result: 1 }, 'Your password has been changed.'],
  ])('says how it ended when the server answers %o', async (reply, words) => {
    const { page, server, update } = await openOverAnother();
    server.on('servicePassword/changePassword', () => reply);
    await update('zelk123', 'secret');
    await expect.element(page.getByText(words)).toBeVisible();
  });

  it.each([false, true])(
    'says what may have become of a change only once one can have left the phone (%s)',
    async (hasLeft) => {
      const { page, server, update } = await openOverAnother();
      const unclear = page.getByText(/may have been changed/);
      server.on('servicePassword/changePassword', outOfReach);
      if (hasLeft) {
        await update('zelk123', 'secret');
        await expect.element(unclear).toBeVisible();
        for (const toast of document.querySelectorAll('ion-toast')) await toast.dismiss();
      }
      await vi.waitFor(() => {
        window.dispatchEvent(new Event('offline'));
        expect(TestBed.inject(NetworkProvider).checkNetwork()).toBe(false);
      });
      await update('zelk123', 'secret');
      await expect.element(page.getByText("Can't connect right now. [005-44]")).toBeVisible();
      await expect.element(page.getByRole('button', { name: 'Update' })).toBeEnabled();
      await expect.poll(() => unclear.elements()).toHaveLength(hasLeft ? 1 : 0);
    },
  );
});
