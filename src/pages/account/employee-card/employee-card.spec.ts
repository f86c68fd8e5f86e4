import { TestBed } from '@angular/core/testing';
import { Session } from '@/providers/session/session';
import { openScreen } from '@/testing/open-screen';

describe('employee card', () => {
  it('shows what the server knows of the user, and the maker only to its own people', async () => {
    const { page } = await openScreen('EmployeeCardPage');
    const session = TestBed.inject(Session);
    await expect.element(page.getByText('Sales Executive')).toBeVisible();
    await expect.element(page.getByAltText('QR')).toBeVisible();
    await expect.element(page.getByText('Vantor')).not.toBeInTheDocument();

    await session.update({ department: '' });
    await session.chooseTenant({ ...session.demoTenant, domain: 'ZEB001' });
    await expect.element(page.getByText('Vantor')).toBeVisible();
    await expect.element(page.getByText('Department')).not.toBeInTheDocument();
  });
});
