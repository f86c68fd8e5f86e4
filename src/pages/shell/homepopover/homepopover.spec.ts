import { TestBed } from '@angular/core/testing';
import { Attendance } from '@/providers/attendance/attendance';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import type { InOutRecord } from '@/records/attendance/attendance';
import { employee, openScreen } from '@/testing/open-screen';
import { failsWith, sentTo } from '@/testing/servers';
import { HomepopoverPage } from './homepopover';

const unsent = /^Not sent yet: 1\./;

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
    await expect.element(page.getByText('Logout?')).toBeVisible();
    expect(page.getByText(unsent).query()).toBeNull();
    await page.getByRole('button', { name: 'No' }).click();
    expect(session.user()).toBeDefined();

    await session.update({ msg: 1 });
    open();
    await page.getByText('Deregister').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.poll(() => document.querySelector('page-register')).not.toBeNull();
    expect(session.user()).toBeUndefined();
  });

  it('sign out the older way only when the server answers', async () => {
    const { page, server } = await openScreen('HomePage');
    const settings = TestBed.createComponent(HomepopoverPage).componentInstance;
    for (const [answer, said] of [
      [() => null, 'Log out failed'],
      [failsWith(404), 'No such method!'],
      [failsWith(502), 'Unknown error!'],
    ] as const) {
      server.on('serviceLogin/logout', answer);
      await settings.logout();
      await expect.element(page.getByText(said)).toBeVisible();
    }
    server.restore('serviceLogin/logout');
    await settings.logout();
    expect(sentTo(server, 'serviceLogin/logout').at(-1)).toMatchObject({ userid: 'V-003' });
    expect(TestBed.inject(Session).user()).toBeUndefined();
  });

  it.each(['Logout demo', 'Deregister'])('say before %s that a time is still unsent', async (entry) => {
    const { page, session } = await openSettings();
    await session.update({ msg: 1 });
    const time = { t1: `${employee}`, t3: '20250106', t4: '09:00', t5: 'In' } as InOutRecord;
    await TestBed.inject(Attendance).times.add({ lane: 'times', body: time });
    await page.getByText(entry).click();
    await expect.element(page.getByText(unsent)).toBeVisible();
  });
});
