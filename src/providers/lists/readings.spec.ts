import { createEnvironmentInjector, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Session } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';
import { Readings } from './readings';

/** Readings that end when the test says so. */
async function open() {
  await TestBed.inject(Session).signIn({ empSK: 1, sessionID: 'one' } as UserData);
  const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const begun: { resolve(): void; reject(): void }[] = [];
  const read = () => new Promise<void>((resolve, reject) => begun.push({ resolve, reject }));
  const readings: Readings = runInInjectionContext(
    screen,
    () => new Readings(() => readings.begin(read).catch(() => undefined)),
  );
  return { begun, read, readings, screen };
}

const settled = () => new Promise((resolve) => setTimeout(resolve));

describe('readings', () => {
  it.each(['resolve', 'reject'] as const)('end first, then one follows for all who asked: %s', async (end) => {
    const { begun, readings } = await open();
    for (let asker = 0; asker < 3; asker++) readings.readInTurn();
    expect([begun.length, readings.hasMissed]).toEqual([1, true]);
    begun[0][end]();
    await settled();
    expect([begun.length, readings.hasMissed]).toEqual([2, false]);
    begun[1][end]();
    await settled();
    expect(begun).toHaveLength(2);
    readings.readInTurn();
    expect(begun).toHaveLength(3);
  });

  it('wait for the latest alone', async () => {
    const { begun, read, readings } = await open();
    readings.readInTurn();
    void readings.begin(read);
    readings.readInTurn();
    begun[0].resolve();
    await settled();
    expect(begun).toHaveLength(2);
    begun[1].resolve();
    await settled();
    expect(begun).toHaveLength(3);
  });

  it.each([
    ['screen', ({ screen }: Awaited<ReturnType<typeof open>>) => screen.destroy()],
    ['user', () => TestBed.inject(Session).end()],
  ])('begin no more for a %s that has gone', async (_, leave) => {
    const opened = await open();
    for (let asker = 0; asker < 2; asker++) opened.readings.readInTurn();
    await leave(opened);
    opened.begun[0].resolve();
    await settled();
    expect(opened.begun).toHaveLength(1);
  });
});
