import { TestBed } from '@angular/core/testing';
import { Speech } from '@/platform/media/speech';
import { Navigation } from '@/providers/screens/navigation';
import { administrator, employee, openScreen } from '@/testing/open-screen';

/** Says something on the home screen, and answers what the app says and which screens it opens. */
async function say(guesses: string[], as = employee) {
  const spoken: string[] = [];
  const speech = { listen: async () => guesses, speak: async (text: string) => void spoken.push(text) };
  const { page } = await openScreen('HomePage', {}, { as, providers: [{ provide: Speech, useValue: speech }] });
  const open = vi.spyOn(TestBed.inject(Navigation), 'push');
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByRole('button', { name: 'Voice' }).click();
  return { page, answers: () => [...spoken, ...open.mock.calls.map(([screen]) => screen)] };
}

describe('a voice command', () => {
  it.each([
    [employee, ['what', 'my team', 'approval'], 'MyteamorgPage'],
    [employee, ['leave summary'], 'LeavesummaryPage'],
    [employee, ['time out'], 'Already time out'],
    [employee, ['admin'], "You can't go to admin page because you are not admin"],
    [employee, ['check in summary'], "Only Admin can access employees' check in summary"],
    [employee, ['dashboard sales pipelines'], "There's no dashboard"],
    [employee, ['dashboard salary', 'constructor'], 'constructor is not recognized'],
    [administrator, ['admin'], 'AdminPage'],
    [administrator, ['attendance'], 'CheckSummaryPage'],
    [administrator, ['dashboard max ot hours by cost center'], 'InfographicPage'],
  ])('of %s, %s, is answered by "%s"', async (as, guesses, answer) => {
    const { answers } = await say(guesses, as);
    await expect.poll(answers).toEqual([answer]);
  });

  it('begins a request', async () => {
    const { page } = await say(['request travel']);
    await expect.element(page.getByLabelText('Purpose')).toBeVisible();
  });

  it('checks in', async () => {
    const { page } = await say(['check in']);
    await expect.element(page.getByPlaceholder('Write details here...')).toBeVisible();
  });
});
