import { TestBed } from '@angular/core/testing';
import { Session } from '@/providers/session/session';
import { startApp } from '@/testing/open-screen';

it('begins also on a phone that is full, which its user is told, and is over at the next start', async () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  const { page } = await startApp();
  await page.getByLabelText('Enter Email/Mobile').fill('ayechan@demo.example');
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect.element(page.getByText(/^This phone has no room left/)).toBeVisible();
  await expect.poll(() => document.querySelector('page-home')).not.toBeNull();

  TestBed.resetTestingModule();
  await TestBed.inject(Session).restore();
  expect(TestBed.inject(Session).user()).toBeUndefined();
});

it('goes on as an older version has left it: at a tenant without a code, or with a blank in place of a user', async () => {
  const store = (key: string, value: unknown) => localStorage.setItem(`CapacitorStorage.${key}`, JSON.stringify(value));
  const restored = async () => {
    TestBed.resetTestingModule();
    const session = TestBed.inject(Session);
    await session.restore();
    return session;
  };
  store('firstlogin', true);
  store('ipaddress', { urlname: 'https://hr.example', keyname: '111', name: 'url' });
  store('userData', { empSK: 1003, sessionID: 'one' });
  const session = await restored();
  expect(session.user()).toMatchObject({ empSK: 1003 });
  expect(session.atDemoTenant()).toBe(false);

  store('userData', ' ');
  expect((await restored()).user()).toBeUndefined();
});
