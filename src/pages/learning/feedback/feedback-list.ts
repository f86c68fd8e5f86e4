import { computed, inject } from '@angular/core';
import { NetworkProvider } from '@/platform/network/network';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import type { Query } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { list, type Reader } from '@/records/reader';

interface FeedbackSource<R> {
  operation: string;
  query?: () => Query;
  entry: Reader<R>;
  /** The key of an entry. A false `state` that says no more, in place of an empty list, reads as an entry without one. */
  key: (entry: R) => number;
  callSite: number;
  stored: () => Promise<R[] | undefined>;
}

/** A list of the feedback service; its stored copy stands in when the request fails for want of a network. */
export function feedbackList<R>({ operation, query, entry, key, callSite, stored }: FeedbackSource<R>) {
  const { empSK } = inject(Session).user()!;
  const network = inject(NetworkProvider);
  const reply = rowsOf(list(entry), (rows) => rows.filter(key));

  const served = serverList(() => ({ operation, query: { empSK, ...query?.() }, reply, callSite, quietOffline: true }));
  const copy = resource({
    params: () => served.failed() || undefined,
    loader: async () => (network.checkNetwork() ? undefined : stored()),
  });
  return {
    rows: computed(() => (served.says() ? served.rows() : (copy.value() ?? []))),
    isLoading: computed(() => served.isLoading() || copy.isLoading()),
    failed: computed(() => served.failed() && !copy.value()),
    refusal: served.refusal,
    reload: served.reload,
  };
}
