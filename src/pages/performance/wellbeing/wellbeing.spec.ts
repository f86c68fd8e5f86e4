import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { loseReply, sentTo, serverError } from '@/testing/servers';

const mood = (name: string) => page.getByRole('button', { name });
const marked = () => page.getByRole('button', { pressed: true });
const pins = () => [...document.querySelectorAll('dd')].map(({ textContent }) => Number(textContent));

describe('moods', () => {
  it('counts a mood that was changed once', async () => {
    const { server } = await openScreen('EmotionGraphPage');
    await expect.element(page.getByText('Total: 44')).toBeVisible();
    const [sosad, ...others] = pins();

    await TestBed.inject(Navigation).setRoot('EmotionPage');
    await mood('Very happy').click();
    await mood('Very unhappy').click();
    await expect.poll(() => server.requests.filter(({ operation }) => operation.endsWith('saveEmoji'))).toHaveLength(2);
    await TestBed.inject(Navigation).setRoot('EmotionGraphPage');
    await expect.element(page.getByText('Total: 45')).toBeVisible();
    expect(pins()).toEqual([sosad + 1, ...others]);
  });

  it('takes a long press for one choice', async () => {
    const { server } = await openScreen('EmotionPage');
    await expect.element(mood('Neutral')).toBeVisible();
    const send = (type: string) =>
      mood('Neutral')
        .element()
        .dispatchEvent(new PointerEvent(type, { isPrimary: true }));
    send('pointerdown');
    await expect.element(marked()).toHaveAccessibleName('Neutral');
    send('contextmenu');
    await mood('Very happy').click();
    const saved = () => server.requests.filter(({ operation }) => operation.endsWith('saveEmoji'));
    await expect.poll(() => new Set(saved().map(({ body }) => body['n1'])).size).toBe(2);
    expect(saved()).toHaveLength(2);
  });

  it.each([
    ['refused', () => ({ state: false, msgDesc: 'Too late for today.' }), 'Too late for today.'],
    ['failed', serverError, "Can't connect right now. [002-]"],
  ])('keeps a choice over a late reading of today, and returns to it when the next has %s', async (_, answer, told) => {
    let release!: () => void;
    const { server } = await openScreen(
      'EmotionPage',
      {},
      { prepare: (server) => (release = server.hold('serviceDailyLog/readEmojiType')) },
    );
    await mood('Neutral').click();
    await expect.poll(() => server.requests.at(-1)?.operation).toBe('serviceDailyLog/saveEmoji');
    release();
    for (const name of ['saveEmoji', 'readEmojiType']) server.on(`serviceDailyLog/${name}`, answer);
    await mood('Very happy').click();
    await expect.element(page.getByText(told)).toBeVisible();
    await expect.element(marked()).toHaveAccessibleName('Neutral');
  });

  it('marks a choice that has arrived, though its answer was lost', async () => {
    const { server } = await openScreen('EmotionPage');
    await mood('Neutral').click();
    await expect.poll(() => sentTo(server, 'saveEmoji')).toHaveLength(1);
    loseReply(server, 'serviceDailyLog/saveEmoji');
    await mood('Very happy').click();
    await expect.element(page.getByText("Can't connect right now. [005-]")).toBeVisible();
    await expect.poll(() => sentTo(server, 'readEmojiType')).toHaveLength(2);
    await expect.element(marked()).toHaveAccessibleName('Very happy');
  });

  it('shows no zeros for counts that could not be read, and places each count by its key and period', async () => {
    const { server } = await openScreen(
      'EmotionGraphPage',
      {},
      { prepare: (server) => server.on('serviceDailyLog/readEmojiCount', serverError) },
    );
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    expect(pins()).toEqual([]);

    const rows = [
      ['sad', 2, 7],
      ['sohappy', 1, 6],
      ['bored', 1, 9],
      ['sosad', 1, 1],
      ['normal', 3, 9],
    ];
    server.on('serviceDailyLog/readEmojiCount', () => ({
      arr: rows.map(([t2, n3, t3]) => ({ t2, n3, t3: String(t3) })),
    }));
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.element(page.getByText('Total: 7')).toBeVisible();
    expect(pins()).toEqual([1, 0, 0, 0, 6]);
    await page.getByText('Monthly').click({ force: true });
    await expect.poll(pins).toEqual([0, 7, 0, 0, 0]);
  });
});
