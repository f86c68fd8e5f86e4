import { TestBed } from '@angular/core/testing';
import { show } from '@/testing/away';
import { LiveEvents } from './live-events';

describe('the live channel', () => {
  const breakNetwork = () => {
    for (const event of ['offline', 'online']) {
      window.dispatchEvent(new Event(event));
      TestBed.tick();
    }
  };

  /** What a server says to the first request for news. */
  const opening = '67:0{"sid":"a","upgrades":[],"pingInterval":25000,"pingTimeout":20000}2:40';
  const answer = (request: XMLHttpRequest, responseText: string) => {
    for (const [name, value] of Object.entries({ readyState: 4, status: 200, responseText }))
      Object.defineProperty(request, name, { value });
    request.onreadystatechange?.(new Event('readystatechange'));
  };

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

    const live = TestBed.inject(LiveEvents);
    live.connect('https://live.test');
    await isTried();
    expect(await triesIn(2)).toBeGreaterThan(4);
    const steady = await triesIn(60);
    expect(steady).toBeGreaterThan(30);
    expect(steady).toBeLessThan(130);

    trying.mockClear();
    breakNetwork();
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

  it('is opened anew after a minute away and a break of the network, though the phone still takes it for open', async () => {
    // Once a link is open, there are no news.
    let isNew = true;
    vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, sent) {
      if (!sent && !isNew) return;
      isNew &&= !!sent;
      queueMicrotask(() => answer(this, sent ? 'ok' : opening));
    });
    const live = TestBed.inject(LiveEvents);
    const heard: string[] = [];
    for (const event of ['connect', 'reconnect']) live.on(event, () => heard.push(event));
    live.connect('https://live.test');
    await expect.poll(() => heard).toEqual(['connect']);

    const sleep = (seconds: number) => {
      show(false);
      vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000 * seconds);
      isNew = true;
      show(true);
    };
    sleep(50);
    await new Promise((after) => setTimeout(after, 100));
    expect(heard).toEqual(['connect']);
    sleep(70);
    await expect.poll(() => heard).toEqual(['connect', 'reconnect']);

    isNew = true;
    breakNetwork();
    await expect.poll(() => heard).toEqual(['connect', 'reconnect', 'reconnect']);
    live.close();
  });

  it('tells nothing more once it is closed, though its goodbye hangs', async () => {
    const asked: XMLHttpRequest[] = [];
    vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
      asked.push(this);
    });
    const live = TestBed.inject(LiveEvents);
    const heard: string[] = [];
    for (const event of ['connect', 'news']) live.on(event, () => heard.push(event));
    live.connect('https://live.test');
    await expect.poll(() => asked).toHaveLength(1);
    answer(asked[0]!, opening);
    answer(asked[1]!, '10:42["news"]');
    expect(heard).toEqual(['connect', 'news']);

    live.close();
    await expect.poll(() => asked).toHaveLength(4);
    answer(asked[2]!, '10:42["news"]');
    expect(heard).toEqual(['connect', 'news']);
  });
});
