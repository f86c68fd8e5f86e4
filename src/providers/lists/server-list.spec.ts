import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { LeaveRow } from '@/records/leave';
import { serverList } from './server-list';

const rows = (...keys: number[]) => keys.map((syskey) => ({ syskey }) as LeaveRow);

describe('server list', () => {
  it('shows the stored copy until the server answers, and never an older answer after a newer one', async () => {
    const answers: ((reply: unknown) => void)[] = [];
    const read = () => new Promise((answer) => answers.push(answer));
    TestBed.configureTestingModule({ providers: [{ provide: TenantServer, useValue: { read } }] });
    const store = TestBed.inject(KeyValueStore);
    await store.set('searchLeavetaken', rows(1));

    const list = TestBed.runInInjectionContext(() =>
      serverList<LeaveRow>(() => ({ operation: 'search', fields: {}, callSite: 1, storeKey: 'searchLeavetaken' })),
    );
    await expect.poll(() => answers.length).toBe(1);
    expect(list.records()).toEqual(rows(1));

    list.reload();
    await expect.poll(() => answers.length).toBe(2);
    answers[1]({ dataList: rows(2)[0], admin: true });
    await expect.poll(list.records).toEqual(rows(2));
    answers[0]({ dataList: rows(3, 4) });

    list.reload();
    await expect.poll(() => answers.length).toBe(3);
    answers[2](undefined);
    await expect.poll(list.isLoading).toBe(false);
    expect(list.records()).toEqual(rows(2));
    expect(list.reply()).toMatchObject({ admin: true });
    expect(await store.get('searchLeavetaken')).toEqual(rows(2));
  });

  it('is silent about a failure only while the records are those that were asked for', async () => {
    const read = vi
      .fn()
      .mockResolvedValueOnce({ dataList: rows(1, 2) })
      .mockResolvedValueOnce({ dataList: rows(2) });
    TestBed.configureTestingModule({ providers: [{ provide: TenantServer, useValue: { read } }] });
    const searched = signal(false);
    const list = TestBed.runInInjectionContext(() =>
      serverList<LeaveRow>(() => ({
        operation: 'search',
        fields: {},
        callSite: 1,
        storeKey: searched() ? undefined : 'searchLeavetaken',
      })),
    );
    await expect.poll(list.records).toEqual(rows(1, 2));
    searched.set(true);
    await expect.poll(list.records).toEqual(rows(2));
    searched.set(false);
    await expect.poll(list.records).toEqual(rows(1, 2));
    await expect
      .poll(() => read.mock.calls.map(([, , { quietOffline }]) => quietOffline))
      .toEqual([false, false, true]);
  });
});
