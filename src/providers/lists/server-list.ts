import { inject, resource, signal } from '@angular/core';
import { KeyValueStore, type StoredKey, type StoredValues } from '@/platform/storage/key-value-store';
import { listOf } from '@/providers/lists/list-of';
import { TenantServer } from '@/providers/servers/tenant-server';

/** The stored keys that hold records of one type. */
export type ListKey<R> = { [K in StoredKey]: StoredValues[K] extends R[] ? K : never }[StoredKey];

/** What is asked for the records of a list. */
export interface ListQuestion<R> {
  operation: string;
  fields: object;
  /** The number of this request in the network-failure toast; without one, nothing is said. */
  callSite?: number;
  /** The reply's field that holds the records; "dataList" unless given. */
  list?: string;
  /** Where the records are kept for the next time. */
  storeKey?: ListKey<R>;
}

export type ServerList<R extends object> = ReturnType<typeof serverList<R>>;

/**
 * The records of a list: the stored copy until the server answers, then the answer to the latest question. A failure
 * keeps the records that are there; the user hears of it unless they are the copy. Without a question nothing is asked.
 */
export function serverList<R extends object>(question: () => ListQuestion<R> | undefined) {
  const server = inject(TenantServer);
  const store = inject(KeyValueStore);

  const records = signal<R[] | undefined>(undefined);
  const reply = signal<Record<string, unknown>>({});
  const reloads = signal(0);
  /** Where the records that show are kept; those that answer a passing question are not. */
  let shownKey: StoredKey | undefined;

  const answer = resource({
    params: () => {
      const asked = question();
      return asked && { ...asked, reload: reloads() };
    },
    loader: async ({ params: { operation, fields, callSite, list = 'dataList', storeKey }, abortSignal }) => {
      if (storeKey && storeKey !== shownKey) {
        const stored = (await store.get(storeKey)) as R[] | undefined;
        if (abortSignal.aborted) return;
        if (stored) {
          records.set(stored);
          shownKey = storeKey;
        }
      }
      const latest = await server.read<Record<string, unknown>>(operation, fields, {
        callSite,
        quietOffline: !!storeKey && storeKey === shownKey,
      });
      if (!latest || abortSignal.aborted) return;
      reply.set(latest);
      records.set(listOf(latest[list] as R[]));
      shownKey = storeKey;
      if (storeKey) await store.set(storeKey, records() as StoredValues[ListKey<R>]);
    },
  });

  return {
    /** Missing until there is a stored copy or an answer. */
    records: records.asReadonly(),
    /** What else the latest answer says. */
    reply: reply.asReadonly(),
    isLoading: answer.isLoading,
    reload: () => reloads.update((count) => count + 1),
  };
}
