import { TestBed } from '@angular/core/testing';
import { conversation, postMessage } from '@sandbox/company/chat/conversations';
import { sampleFiles } from '@sandbox/company/chat/sample-files';
import type { Body } from '@sandbox/engine/exchange';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { LocalDatabase } from '@/providers/storage/local-database';
import { addressLifetime } from '@/providers/storage/stored-files';
import { button } from '@/testing/controls';
import { openChat } from '@/testing/open-chat';
import { outOfReach, serverError } from '@/testing/servers';

const [salesTeam, lunch] = [504, 511];
const askFor = 'chat/file/downloadFile';
const photos = () => [...document.querySelectorAll<HTMLImageElement>('page-chat .photo img')];
const shown = () => photos().filter(({ src, naturalWidth }) => /\.svg/.test(src) && naturalWidth > 0);
const missing = () =>
  photos().filter((photo) => photo.src.includes('imgErr') && getComputedStyle(photo).visibility === 'visible');

/** Signs the addresses that a server gives, each time in another way. Up to `spent` they have run out. */
function signing(server: Sandbox) {
  const signatures = { given: 0, spent: 0 };
  const [answer, at] = [server.answerTo(askFor), server.files.at.bind(server.files)];
  server.on(askFor, (...asked) => {
    const { data } = answer(...asked) as { data: { url: string }[] };
    signatures.given++;
    return { data: data.map(({ url }) => ({ url: `${url}?${signatures.given}` })) };
  });
  server.files.at = (url) => (url.search && Number(url.search.slice(1)) <= signatures.spent ? undefined : at(url));
  return signatures;
}

describe('a file of a conversation', () => {
  it.each([
    ['another address', signing],
    ['the same address', () => undefined],
  ])('that has broken off is asked for by each reading alone, and shows at %s', async (_, prepare) => {
    const isGone = vi.fn(() => true);
    const { server, asked } = await openChat(salesTeam, {
      prepare: (server) => {
        prepare(server);
        const at = server.files.at.bind(server.files);
        server.files.at = (url) => (url.pathname.endsWith('shelf.svg') && isGone() ? undefined : at(url));
      },
    });
    const questions = () => asked('downloadFile').filter(({ body }) => body['type'] === 2);
    for (const readings of [1, 2]) {
      await expect.poll(questions).toHaveLength(readings);
      await expect.poll(() => isGone.mock.calls.length).toBeGreaterThanOrEqual(readings);
      await expect.poll(missing).toHaveLength(1);
      for (let drawn = 0; drawn < 3; drawn++) photos()[0].dispatchEvent(new Event('error'));
      expect(questions()).toHaveLength(readings);
      if (readings === 2) isGone.mockReturnValue(false);
      server.live.tell('reconnect', undefined);
    }
    await expect.poll(shown).toHaveLength(1);
    expect(questions()).toHaveLength(3);
  });

  it('for whose address nobody has answered is asked for again by a tap, or with the next messages', async () => {
    const prepare = (server: Sandbox) => server.on(askFor, outOfReach);
    const { server, asked, write } = await openChat(salesTeam, { prepare });
    await expect.element(page.getByText("Can't connect right now. [005-214]")).toBeVisible();
    const hasAskedAgain = async () => {
      await button('View photo').click();
      return asked('downloadFile').length > 3;
    };
    await expect.poll(hasAskedAgain).toBe(true);
    server.restore(askFor);
    const next = () =>
      write(salesTeam, 7002, 'News') && shown().length > 0 && document.querySelector('page-chat video');
    await expect.poll(next, { interval: 500 }).toBeTruthy();
    await expect.element(button('Play')).toBeVisible();
    const { length } = asked('downloadFile');
    write(salesTeam, 7002, 'More');
    await new Promise((taken) => setTimeout(taken, 100));
    expect(asked('downloadFile')).toHaveLength(length);
  });

  it('shows though its server breaks down each time on the name of an earlier one', async () => {
    const { server } = await openChat(salesTeam, {
      prepare: (server) => {
        const answer = server.answerTo(askFor);
        const isBroken = ({ data }: Body) => (data as { url: string }[]).some(({ url }) => url === 'shelf.svg');
        server.on(askFor, (body, how) => (isBroken(body) ? serverError() : answer(body, how)));
        server.files.at = () => sampleFiles()[0][1];
      },
    });
    await expect.element(page.getByText(/-214\]$/)).toBeVisible();
    postMessage(server, conversation(server, salesTeam)!, { t5: 7002, t3: 'new.svg' });
    await expect.poll(shown).toHaveLength(1);
  });

  it('shares the question for a new address with all that were stored on another day', async () => {
    let signatures!: ReturnType<typeof signing>;
    const { server, asked, reopen } = await openChat(lunch, {
      prepare: (server) => {
        signatures = signing(server);
        const [[, photo]] = sampleFiles();
        for (const t3 of ['a.svg', 'b.svg', 'c.svg']) {
          server.files.set(`chat/upload/image/${t3}`, photo);
          postMessage(server, conversation(server, lunch)!, { t5: 7004, t3 });
        }
      },
    });
    await expect.poll(shown).toHaveLength(3);
    const copy = async () => JSON.stringify(await TestBed.inject(LocalDatabase).rows('MessageDetail'));
    await expect.poll(copy).toContain('c.svg?');
    signatures.spent = signatures.given;
    const release = server.hold('chat/serviceChat/getConversationForAll');
    const tell = server.hold(askFor);
    await reopen();
    await expect.poll(() => photos().filter(({ src }) => src.includes('imgErr'))).toHaveLength(3);
    await expect.poll(missing).toEqual([]);
    tell();
    await expect.poll(shown).toHaveLength(3);
    release();
    await new Promise((taken) => setTimeout(taken, 100));
    expect(asked('downloadFile').map(({ body }) => (body['data'] as object[]).length)).toEqual([3, 3]);
  });

  it('is had from one address, however often its conversation is opened', async () => {
    let signatures!: ReturnType<typeof signing>;
    const { reopen } = await openChat(salesTeam, { prepare: (server) => void (signatures = signing(server)) });
    const sources = new Set<string>();
    vi.spyOn(HTMLAudioElement.prototype, 'play').mockImplementation(async function (this: HTMLAudioElement) {
      this.onerror = null;
      sources.add(this.src);
    });
    for (let opening = 1; opening <= 4; opening++) {
      if (opening > 1) await reopen();
      await expect.poll(() => signatures.given).toBe(3 * opening);
      await expect.poll(shown).toHaveLength(1);
      await new Promise((taken) => setTimeout(taken, 100));
      sources.add(shown()[0].src);
      await button('Play').click();
    }
    expect([...sources]).toEqual([expect.stringContaining('shelf.svg?'), expect.stringContaining('greeting.m4a?')]);
  });

  it('opens large from where it shows already when its newest address fails', async () => {
    let signatures!: ReturnType<typeof signing>;
    const { server } = await openChat(salesTeam, { prepare: (server) => void (signatures = signing(server)) });
    await expect.poll(shown).toHaveLength(1);
    const [{ src }] = shown();
    const { given } = signatures;
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * addressLifetime);
    server.live.tell('reconnect', undefined);
    await expect.poll(() => signatures.given).toBeGreaterThan(given);
    await new Promise((taken) => setTimeout(taken, 100));
    const at = server.files.at.bind(server.files);
    server.files.at = (url) => (url.href === src ? at(url) : undefined);
    await button('View photo').click();
    await expect.poll(() => document.querySelector<HTMLImageElement>('app-zoom-photo img')?.src).toBe(src);
  });

  it.each([
    ['an Android phone', (tell: () => void) => tell()],
    ['an iPhone, which tells late that an address fails', (tell: () => void) => void setTimeout(tell)],
  ])('plays at the first press after a return, though it has failed before, on %s', async (_, inItsTime) => {
    let signatures!: ReturnType<typeof signing>;
    const { server } = await openChat(salesTeam, { prepare: (server) => void (signatures = signing(server)) });
    vi.spyOn(HTMLAudioElement.prototype, 'play').mockImplementation(async function (this: HTMLAudioElement) {
      const { onerror } = this;
      this.onerror = null;
      if (await server.files.at(new URL(this.src))?.text()) return;
      Object.defineProperty(this, 'error', { value: {} });
      inItsTime(() => onerror!.call(this, new Event('error')));
      throw new Error('It does not play');
    });
    signatures.spent = signatures.given;
    await button('Play').click();
    await expect.element(button('Stop')).not.toBeInTheDocument();
    for (let returns = 1; returns <= 2; returns++) {
      signatures.spent = signatures.given;
      const now = Date.now();
      vi.spyOn(Date, 'now').mockReturnValue(now + 2 * addressLifetime);
      server.live.tell('reconnect', undefined);
      await expect.poll(() => signatures.given).toBeGreaterThanOrEqual(signatures.spent + 3);
      await new Promise((taken) => setTimeout(taken, 100));
      await button('Play').click();
      await expect.element(button('Stop')).toBeVisible();
      await button('Stop').click();
    }
  });
});
