import { TestBed } from '@angular/core/testing';
import { Global } from '@/providers/global';
import { Session } from '@/providers/session/session';
import { startApp } from '@/testing/open-screen';
import { release } from '@/settings';

type Page = Awaited<ReturnType<typeof startApp>>['page'];

const open = async (page: Page, choice: string) => {
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByText('Cloud', { exact: true }).click();
  await page.getByText(choice, { exact: true }).click();
};

describe('choice of the tenant', () => {
  it('takes a code, and goes back to the demo tenant', async () => {
    const { page } = await startApp();
    const session = TestBed.inject(Session);
    await open(page, 'Domain');
    await page.getByLabelText('Domain').fill(' ');
    await page.getByText('OK').click();
    await expect.element(page.getByText('Please enter domain')).toBeVisible();
    await page.getByLabelText('Domain').fill('Harbour');
    await page.getByText('OK').click();
    const { urlname } = session.demoTenant;
    await expect.poll(session.tenant).toEqual({ urlname, keyname: '111', domain: 'Harbour', name: 'domain' });

    await open(page, 'Demo');
    await expect.poll(session.tenant).toEqual(session.demoTenant);
  });

  it('takes a server address, with a tenant code of its own when the user gives one', async () => {
    const { page } = await startApp();
    const session = TestBed.inject(Session);
    await open(page, 'URL');
    await page.getByText('Advance').click();
    await expect.element(page.getByLabelText('Domain')).toHaveValue('Zeb001');
    await page.getByLabelText('URL').fill('https://tenant.test/');
    await page.getByLabelText('Domain').fill('ABC');
    await page.getByText('OK').click();
    await expect
      .poll(session.tenant)
      .toEqual({ urlname: 'https://tenant.test', keyname: '111', domain: 'ABC', name: 'url' });

    await open(page, 'URL');
    await expect.element(page.getByLabelText('Domain')).toHaveValue('ABC');
    await page.getByText('Advance').click();
    await page.getByText('OK').click();
    await expect.poll(() => session.tenant().domain).toBe('Zeb001');
    await open(page, 'URL');
    await expect.element(page.getByRole('checkbox')).not.toBeChecked();
  });

  it('takes no address that others could listen to', async () => {
    const settings = { ...release, vantorLink: 'https://tenant.test', plainHttpAllowed: false };
    const { page } = await startApp({ providers: [{ provide: Global, useValue: settings }] });
    await open(page, 'URL');
    for (const address of ['http://tenant.test', 'tenant.test', 'https:tenant.test', 'javascript:alert(1)']) {
      await page.getByLabelText('URL').fill(address);
      await page.getByText('OK').click();
      await expect.element(page.getByText('The URL must begin with https://')).toBeVisible();
    }
    expect(TestBed.inject(Session).tenant().name).toBe('demo');
  });
});
