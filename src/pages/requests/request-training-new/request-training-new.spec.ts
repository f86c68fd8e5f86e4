import { press } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';

describe('training requests', () => {
  it('asks for a course, changes it and withdraws it', async () => {
    const { page } = await openScreen('RequestTrainingPage');
    const course = page.getByLabelText(/^Course/);
    await press('New request');
    await course.fill('  ');
    await press('Save');
    await expect.element(page.getByText('Please fill course field!')).toBeVisible();
    await course.fill('Bookkeeping');
    await press('Save');
    await expect.element(course).not.toBeInTheDocument();

    await page.getByText('Bookkeeping').click();
    await course.fill('Accounting');
    await press('Update');
    await expect.element(course).not.toBeInTheDocument();
    await page.getByText('Accounting').click();
    await expect.element(course).toBeVisible();
    await press('Delete');
    await press('Yes');
    await expect.element(page.getByText(/Accounting|Bookkeeping/)).not.toBeInTheDocument();
  });
});
