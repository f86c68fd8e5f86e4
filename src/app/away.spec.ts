import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ScreenName } from '@/app/screens';
import { drawApp, employee, signIn } from '@/testing/open-screen';
import { outOfReach, sentTo } from '@/testing/servers';
import type { Row } from '@/tour/row';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

/** Lets a minute pass, with time for the answers in between. */
async function aMinute(): Promise<void> {
  for (let part = 0; part < 6; part++) {
    await vi.advanceTimersByTimeAsync(10_000);
    await new Promise(requestAnimationFrame);
  }
}

it.each<[ScreenName, operations: string[]]>([
  ['HomePage', ['loginservices']],
  ['ChatPage', ['getConversationForAll', 'searchChatList1']],
  ['ScanQrPage', ['saveQR']],
])('%s tries again by itself, but not while the app is away, and at once on its return', async (name, operations) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const { server } = await drawApp({});
  server.distort = outOfReach;
  const row: Row = rows[name];
  await signIn(server, Number(row.as ?? employee));
  await visit(name, row, server, TestBed.inject(Injector));

  const asked = () => operations.map((operation) => sentTo(server, operation).length);
  const hasAskedSince = (before: number[]) => asked().every((count, place) => count > before[place]);
  const show = (isShown: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(!isShown);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  await expect.poll(() => hasAskedSince(operations.map(() => 0))).toBe(true);
  const before = asked();
  await expect.poll(() => aMinute().then(() => hasAskedSince(before))).toBe(true);

  show(false);
  const [leaving, soFar] = [asked(), server.requests.length];
  for (const event of ['offline', 'online']) {
    window.dispatchEvent(new Event(event));
    await aMinute();
  }
  expect(server.requests.slice(soFar).map(({ operation }) => operation)).toEqual([]);

  show(true);
  await expect.poll(() => hasAskedSince(leaving)).toBe(true);
});
