import { openScreen } from '@/testing/open-screen';

it('marks a class plan as requested, and takes the mark back', async () => {
  const { page } = await openScreen('TrainingPage');
  for (const [name, marks] of [
    ['Request', 1],
    ['Cancel', 0],
  ] as const) {
    await page.getByText(/Customer Care/).click();
    await page.getByRole('button', { name, exact: true }).click();
    await expect.poll(() => document.querySelectorAll('.requested').length).toBe(marks);
  }
});
