import { bubbles, openChat, sendText } from '@/testing/open-chat';

const withZawMin = 505;

describe('what a screen reader tells of a conversation', () => {
  it('is what others write meanwhile, and nothing that is read again or was written here', async () => {
    const { server, write, reopen } = await openChat(withZawMin);
    const told = () => document.querySelector('[role=log]')!.textContent.trim();
    await sendText('Are you there?');
    await expect.poll(() => bubbles().at(-1)).toBe('Are you there?');
    expect(told()).toBe('');
    write(withZawMin, 7002, 'Yes');
    await expect.poll(told).toBe('U Zaw Min: Yes');

    // One that the live channel has missed.
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'What is it?');
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(told).toBe('U Zaw Min: What is it?');

    await reopen();
    await expect.poll(() => bubbles().at(-1)).toBe('What is it?');
    expect(told()).toBe('');
  });
});
