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
