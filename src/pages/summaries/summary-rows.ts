import { DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { type Copy, KeyValueStore, type StoredValues } from '@/platform/storage/key-value-store';
import { copyFirst } from '@/providers/lists/copy-first';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { onReopening } from '@/providers/screens/reopening';
import type { Asking } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordToday } from '@/providers/texts/time-texts';
import type { SummaryListKey } from '@/records/attendance/summaries';
import { having, type Reader, reader, record, type RecordReader, type Fields, text } from '@/records/reader';

type SummaryKey = SummaryListKey | 'checksummaryNS' | 'roSummary';

/** What is asked for counts, which are one row, or for the people behind one of them. */
export interface SummaryQuestion<Reply, Row> {
  operation: string;
  /** Pages count from 0. */
  fields: (page: number) => object;
  reply: Reader<Reply>;
  rows: (reply: Reply) => Row[];
  hasMore?: (reply: Reply, page: number) => boolean;
  callSite: number;
  /** Where the first page is kept: only what is about all organisations, or about the user's own team. */
  storeKey?: SummaryKey;
  /** The day that is kept with counts, so that their copy tells of when it is. */
  day?: ServerDay;
}

/** The stored copy until the server answers, then the answer. What answered another question never shows. */
export function summaryRows<Reply extends StoredValues[SummaryKey], Row>(
  question: () => SummaryQuestion<Reply, Row> | undefined,
): PagedList<Row> {
  const owner = inject(DestroyRef);
  const server = inject(TenantServer);
  const store = inject(KeyValueStore);
  let asked: SummaryQuestion<Reply, Row> | undefined;

  const list = new PagedList<Row>(
    async (page, callSite): Promise<Page<Row> | undefined> => {
      const current = asked;
      if (!current) return { rows: [], more: false };
      const { operation, fields, reply, storeKey, day } = current;
      day?.retry();
      const isWanted = () => current === asked && !owner.destroyed;
      const answer = await copyFirst({
        stored: () =>
          storeKey && list.rows().length === 0 ? (store.copy(storeKey) as Promise<Copy<Reply> | undefined>) : undefined,
        show: ({ value, asOf }) => list.show(current.rows(value), asOf),
        // Some servers say in words that nobody is behind a count; the counts themselves are always there.
        ask: () => server.readRows(operation, fields(page), { reply, callSite, isLook: !day }),
        keep: async (fresh) => {
          if (!storeKey || page > 0) return;
          const copy = day ? { ...fresh, day: (await day.told()) || recordToday() } : fresh;
          if (isWanted()) await store.keep(storeKey, copy);
        },
        isWanted,
      });
      if (!answer) return undefined;
      const rows = current.rows(answer);
      return { rows, more: rows.length > 0 && !!current.hasMore?.(answer, page) };
    },
    { callSite: () => asked?.callSite },
  );

  effect(() => {
    asked = question();
    list.show([]);
    untracked(() => void list.reload());
  });
  onReopening(() => {
    asked?.day?.catchUp();
    void list.catchUp();
  });
  return list;
}

/** Reads counts; a reply without any of them is a failure, and one with them no refusal. */
export function counted<F extends Fields>(counts: RecordReader<F>) {
  const { fits } = having(counts, (reply) => Object.keys(counts.fields).some((name) => name in reply));
  return reader(counts, fits, fits);
}

export type ServerDay = ReturnType<typeof serverDay>;

/** The day that the server counts, as it writes it: "yyyyMMdd" comes first. It stays while a later answer is missing. */
export function serverDay(callSite: number) {
  const server = inject(TenantServer);
  const reply = record({ t1: text });
  const day = signal('');
  let answer: Promise<unknown>;
  let isMissing = false;
  const ask = (asking: Asking) => {
    isMissing = false;
    answer = server.read('serviceAttendance/getserverdatetime', {}, { reply, ...asking }).then((told) => {
      isMissing = !told?.t1;
      if (told?.t1) day.set(told.t1);
    });
  };
  const reload = () => ask({ callSite });
  reload();
  return {
    value: day.asReadonly(),
    reload,
    /** As `reload`, where nobody waits for it. */
    catchUp: () => ask({}),
    /** Asks once more if the latest question got no answer. */
    retry: () => isMissing && reload(),
    told: () => answer.then(day),
  };
}
