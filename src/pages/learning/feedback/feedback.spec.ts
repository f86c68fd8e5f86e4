import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { openScreen } from '@/testing/open-screen';
import { loseReply, outOfReach } from '@/testing/servers';

const save = 'serviceFeedback/saveFeedbackAns';

async function answer(question: RegExp, option: string) {
  await page.getByRole('button', { name: question }).click();
  await page.getByRole('radio', { name: option }).click();
  await page.getByRole('button', { name: question }).click();
}

describe('feedback', () => {
  it('needs every answer, closes only once it is saved, and opens again as an update', async () => {
    const { server } = await openScreen('FeedbacklistPage');
    const button = page.getByRole('button', { name: 'Save' });
    await page.getByText('Customer Care').click();
    await answer(/useful/, 'Good');
    await button.click();
    await expect.element(page.getByText('Please answer all question')).toBeVisible();

    await answer(/trainer/, 'Fair');
    await answer(/သင်တန်းခန်းမ/, 'Poor');
    server.on(save, () => ({ state: false, msgDesc: 'Not now.' }));
    await button.click();
    await expect.element(page.getByText('Not now.')).toBeVisible();
    server.restore(save);
    loseReply(server, save);
    await button.click();
    await page.getByText('Customer Care').click();
    await answer(/trainer/, 'Excellent');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect
      .poll(() => server.requests.findLast(({ operation }) => operation === save)?.body)
      .toMatchObject({
        feedbackAns: [{ n1: 1003, n2: 702, n3: 7021, n4: 70210, t2: 'Excellent' }, { t2: 'Good' }, { t2: 'Poor' }],
      });
  });

  it('waits for nobody where the server answers a false state alone', async () => {
    const prepare = (server: Sandbox) =>
      server.on('serviceFeedback/getfeedbackList', () => ({ state: false, msgDesc: '' }));
    await openScreen('FeedbacklistPage', {}, { prepare });
    await expect.element(page.getByText('No Result Found')).toBeVisible();
  });

  it('shows the stored questions and answers offline, and sends nothing', async () => {
    const { server } = await openScreen('FeedbacklistPage');
    await expect.poll(() => TestBed.inject(KeyValueStore).get('requestfeedbackque')).toHaveLength(3);
    vi.spyOn(TestBed.inject(NetworkProvider), 'checkNetwork').mockReturnValue(false);
    server.distort = outOfReach;
    await page.getByText(/First Aid/).click();
    await expect.element(page.getByRole('button', { name: /trainer.*Good/ })).toBeVisible();
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText("Can't connect right now. [005]")).toBeVisible();
  });
});
