import { TestBed } from '@angular/core/testing';
import { LiveEvents } from './live-events';

describe('the live channel', () => {
  it('is tried less and less often, at once on a return, and neither away from the app nor after its end', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const trying = vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(() => {
      throw new Error('Out of reach');
    });
    const isTried = () => expect.poll(() => trying.mock.calls).toHaveLength(1);
    const triesIn = async (minutes: number) => {
      trying.mockClear();
      await vi.advanceTimersByTimeAsync(60_000 * minutes);
      return trying.mock.calls.length;
    };
    const show = (isShown: boolean) => {
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(!isShown);
      document.dispatchEvent(new Event('visibilitychange'));
    };

    const live = TestBed.inject(LiveEvents);
    live.connect('https://live.test');
    await isTried();
    expect(await triesIn(2)).toBeGreaterThan(4);
    const steady = await triesIn(60);
    expect(steady).toBeGreaterThan(30);
    expect(steady).toBeLessThan(130);

    trying.mockClear();
    for (const event of ['offline', 'online']) {
      window.dispatchEvent(new Event(event));
      TestBed.tick();
    }
    await isTried();

    show(false);
    await triesIn(2);
    expect(await triesIn(60)).toBe(0);
    show(true);
    await isTried();

    live.close();
    expect(await triesIn(60)).toBe(0);
    show(false);
    show(true);
    expect(await triesIn(60)).toBe(0);
    live.connect('https://live.test');
    await isTried();
    live.close();
  });
});
