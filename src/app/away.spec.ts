import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ScreenName } from '@/app/screens';
import { Position, PositionFailure } from '@/platform/position/position';
import { CurrentPosition } from '@/providers/places/current-position';
import { SignOut } from '@/providers/session/sign-out';
import { show } from '@/testing/away';
import { drawApp, employee, officer, openScreen, signIn } from '@/testing/open-screen';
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

it('No position is looked for while the app is away, nor for a user who has left', async () => {
  let giveUp!: () => void;
  const fix = () => new Promise((_, fail) => (giveUp = () => fail(new PositionFailure('timeout'))));
  const [end, watch] = [vi.fn(), vi.fn(() => end)];
  const providers = [{ provide: Position, useValue: { fix, watch } }];
  const { server } = await openScreen('ThemePage', {}, { providers });
  /** Finds none, and tells how often the phone has begun to look on, and ended that. */
  const search = async (meanwhile?: () => Promise<unknown>) => {
    const found = TestBed.inject(CurrentPosition).find();
    await meanwhile?.();
    giveUp();
    await expect(found).rejects.toThrow();
    return [watch.mock.calls.length, end.mock.calls.length];
  };
  expect(await search()).toEqual([1, 0]);
  show(false);
  expect(await search()).toEqual([1, 1]);
  show(true);
  expect(await search()).toEqual([2, 1]);
  expect(
    await search(() =>
      TestBed.inject(SignOut)
        .leave()
        .then(() => signIn(server, officer)),
    ),
  ).toEqual([2, 2]);
});

it.each<[ScreenName, operations: string[]]>([
  ['HomePage', ['loginservices']],
  ['ChatPage', ['getConversationForAll', 'searchChatList1']],
  ['MessagePage', ['searchChatList1']],
  ['ScanQrPage', ['saveQR']],
])('%s tries again by itself, but not while the app is away, and at once on its return', async (name, operations) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'], shouldAdvanceTime: true });
  const { server } = await drawApp({});
  server.distort = outOfReach;
  const row: Row = rows[name];
  await signIn(server, Number(row.as ?? employee));
  await visit(name, row, server, TestBed.inject(Injector));

  const asked = () => operations.map((operation) => sentTo(server, operation).length);
  const hasAskedSince = (before: number[]) => asked().every((count, place) => count > before[place]);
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
