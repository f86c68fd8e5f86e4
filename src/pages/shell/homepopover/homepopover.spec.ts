import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { openScreen } from '@/testing/open-screen';

async function openSettings() {
  const screen = await openScreen('HomePage');
  const open = () => void TestBed.inject(Navigation).menu('HomepopoverPage', new MouseEvent('click'));
  open();
  return { ...screen, open, session: TestBed.inject(Session) };
}

describe('settings', () => {
  it('change the language and the theme of everything at once', async () => {
    const { page, open } = await openSettings();
    await page.getByText('Language').click();
    await page.getByRole('radio', { name: 'Myanmar' }).click();
    open();
    await expect.element(page.getByText('ဘာသာစကား')).toBeVisible();
    await page.getByText('Theme').click();
    await page.getByRole('button', { name: 'Gray Theme' }).click();
    await expect.element(page.getByRole('button', { name: 'Gray Theme' })).toHaveAttribute('aria-pressed', 'true');
    expect(document.querySelector('ion-app')).toHaveClass('light-theme');
  });

  it('keep the language whose row is tapped again, and go back', async () => {
    const { page } = await openSettings();
    await page.getByText('Language').click();
    await page.getByRole('radio', { name: 'English' }).click();
    await expect.element(page.getByRole('button', { name: 'Settings' })).toBeVisible();
  });

  it('sign out after a question, and deregister only those who may', async () => {
    const { page, open, session } = await openSettings();
    await expect.element(page.getByText('Logout demo')).toBeVisible();
    await expect.element(page.getByText('Deregister')).not.toBeInTheDocument();
    await page.getByText('Logout demo').click();
    await page.getByRole('button', { name: 'No' }).click();
    expect(session.user()).toBeDefined();

    await session.update({ msg: 1 });
    open();
    await page.getByText('Deregister').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.poll(session.user).toBeUndefined();
  });
});
