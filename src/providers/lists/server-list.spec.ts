import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type Asking, type Expecting, Refusal } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';
import { flag } from '@/records/reader';
import { leaveRow } from '@/records/requests/leave';
import { rowsIn, serverList } from './server-list';

const storeKey = 'searchLeavetaken';
const rows = (...keys: number[]) => keys.map((syskey) => leaveRow({ syskey, n8: 1, n4: 2 }));

/** A list whose server answers when the test says so; without a reply it fails. */
async function open(copy?: number[]) {
  const asked: (Asking & Expecting<unknown> & { answer(reply?: object): void; refuse(words: string): void })[] = [];
  const readRows = (_: string, __: object, asking: Asking & Expecting<unknown>) =>
    new Promise((resolve, reject) =>
      asked.push({
        ...asking,
        answer: (reply) => resolve(reply && asking.reply!(reply)),
        refuse: (words) => reject(new Refusal(words)),
      }),
    );
  TestBed.configureTestingModule({ providers: [{ provide: TenantServer, useValue: { readRows } }] });
  const store = TestBed.inject(KeyValueStore);
  await TestBed.inject(Session).signIn({ empSK: 1, sessionID: 'one' } as UserData);
  if (copy) await store.keep(storeKey, rows(...copy));
  const searched = signal(false);
  const list = TestBed.runInInjectionContext(() =>
    serverList(() => ({
      operation: 'search',
      query: { page: 1 },
      reply: rowsIn('dataList', leaveRow, { admin: flag }),
      storeKey: searched() ? undefined : storeKey,
    })),
  );
  const question = (index: number) => vi.waitUntil(() => asked[index]);
  return { list, question, searched, store };
}

describe('server list', () => {
  it('shows the stored copy until the server answers, and never an older answer after a newer one', async () => {
    const { list, question, searched, store } = await open([1]);
    const first = await question(0);
    expect(first.query).toEqual({ page: 1 });
    expect(list.rows()).toEqual(rows(1));
    expect(list.asOf()).toBeInstanceOf(Date);

    searched.set(true);
    await question(1);
    searched.set(false);
    (await question(2)).answer({ dataList: { syskey: '2', n8: 1, n4: 2 }, admin: 1 });
    await expect.poll(list.rows).toEqual(rows(2));
    first.answer({ dataList: rows(3, 4) });

    list.reload();
    (await question(3)).answer();
    await expect.poll(list.failed).toBe(true);
    list.reload();
    (await question(4)).refuse('Session expired');
    await expect.poll(list.refusal).toBe('Session expired');
    expect(list.failed()).toBe(true);
    expect(list.rows()).toEqual(rows(2));
    expect(list.says()?.admin).toBe(true);
    expect(await store.get(storeKey)).toEqual(rows(2));
  });

  it('shows a slow answer however often it is asked again meanwhile, and then asks once more', async () => {
    const { list, question } = await open();
    const first = await question(0);
    for (let pull = 0; pull < 3; pull++) list.reload();
    first.answer({ dataList: rows(1) });
    await expect.poll(list.rows).toEqual(rows(1));
    expect(list.isLoading()).toBe(true);
    (await question(1)).answer({ dataList: rows(1, 2) });
    await expect.poll(list.isLoading).toBe(false);
    expect(list.rows()).toEqual(rows(1, 2));
  });

  it.each([undefined, '2026-03-05T09:30:00Z'])('reads a copy that an older version has kept, of %s', async (time) => {
    const copy = [{ syskey: '1', n8: 1, n4: 2, t1: null }, null];
    localStorage.setItem(`CapacitorStorage.${storeKey}`, JSON.stringify(copy));
    if (time) localStorage.setItem(`CapacitorStorage.${storeKey}.time`, time);
    const { list, question } = await open();
    await question(0);
    expect([list.rows(), list.asOf()?.toISOString()]).toEqual([rows(1), time && new Date(time).toISOString()]);
  });

  it('takes an empty copy for no answer', async () => {
    const { list, question } = await open([]);
    (await question(0)).answer();
    await expect.poll(list.failed).toBe(true);
    list.reload();
    (await question(1)).answer({ dataList: '' });
    await expect.poll(list.isLoading).toBe(false);
    expect(list.failed()).toBe(false);
  });

  it('is silent about a failure only while the rows are those that were asked for', async () => {
    const { list, question, searched } = await open();
    (await question(0)).answer({ dataList: rows(1, 2) });
    await expect.poll(list.rows).toEqual(rows(1, 2));
    searched.set(true);
    (await question(1)).answer({ dataList: rows(2) });
    await expect.poll(list.rows).toEqual(rows(2));
    searched.set(false);
    await expect.poll(list.rows).toEqual(rows(1, 2));
    const asked = await Promise.all([0, 1, 2].map(question));
    expect(asked.map(({ quietOffline }) => quietOffline)).toEqual([false, false, true]);
  });

  it('stores nothing for a user who has gone', async () => {
    const { list, question, store } = await open();
    const { answer } = await question(0);
    await TestBed.inject(Session).end();
    answer({ dataList: rows(1) });
    await expect.poll(list.isLoading).toBe(false);
    expect(await store.get(storeKey)).toBeUndefined();
  });
});
