import { computed, inject, signal } from '@angular/core';
import { type Copy, KeyValueStore, type StoredKey, type StoredValues } from '@/platform/storage/key-value-store';
import { copyFirst } from '@/providers/lists/copy-first';
import { Readings } from '@/providers/lists/readings';
import { resource } from '@/providers/resource';
import { type CallSite, type Query, Refusal, refused } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { anything, type Fields, list, type Read, type Reader, reader, record } from '@/records/reader';

/** The stored keys that hold rows of one type. */
export type ListKey<R> = { [K in StoredKey]: StoredValues[K] extends R[] ? K : never }[StoredKey];

/** Reads the reply of a list: its rows, and what else it says. */
export interface ListReader<R, Says = unknown> extends Reader<{ rows: R[]; says: Says }> {
  /** Reads rows that were stored, perhaps by an older version. */
  stored: Reader<R[]>;
}

/** For the usual reply: a record with the rows in one field, and perhaps more fields that matter. */
export function rowsIn<R, F extends Fields = Record<never, never>>(
  field: string,
  row: Reader<R>,
  more = {} as F,
): ListReader<R, Read<F>> {
  const reply = record({ ...more, [field]: list(row) }) as unknown as Reader<Read<F>>;
  return rowsOf(reply, (says) => (says as Record<string, R[]>)[field], row);
}

/** For every other reply, such as a bare list or one whose rows count only with a true `state`. */
export function rowsOf<R, Says>(
  reply: Reader<Says>,
  rows: (reply: Says) => R[],
  row = anything as Reader<R>,
): ListReader<R, Says> {
  const read = reader(
    (value) => {
      const says = reply(value);
      return { rows: rows(says), says };
    },
    reply.fits,
    reply.bringsList,
  );
  return Object.assign(read, { stored: list(row) });
}

/** What is asked for the rows of a list. */
export interface ListQuestion<R, Says = unknown> {
  operation: string;
  fields?: object;
  query?: Query;
  reply: ListReader<R, Says>;
  /** The number of this request in the network-failure toast; without one, there is no toast. */
  callSite?: CallSite;
  /** No toast without a network. Unless given, that holds while the stored copy shows. */
  quietOffline?: boolean;
  /** True for rows that are only counted, as for a look: words in their place are none while the session holds. */
  isLook?: boolean;
  /** Where the rows are kept for the next time. */
  storeKey?: ListKey<NoInfer<R>>;
  /** Hears what the server answers, as it comes. A stored copy is no answer: much may have changed since. */
  hear?(rows: NoInfer<R>[]): unknown;
}

export type ServerList<R, Says = unknown> = ReturnType<typeof serverList<R, Says>>;

/**
 * The rows of a list: the stored copy until the server answers, then the answer to the latest question. Only rows replace
 * rows: a refusal and a failure keep those that are there, and the stored copy. Rows that answer another question go at a
 * refusal. Without a question nothing is asked. `ListStatus` shows how the list stands.
 */
export function serverList<R, Says>(question: () => ListQuestion<R, Says> | undefined) {
  const server = inject(TenantServer);
  const session = inject(Session);
  const store = inject(KeyValueStore);

  const rows = signal<R[]>([]);
  const says = signal<Says | undefined>(undefined);
  const refusal = signal('');
  const asOf = signal<Date | undefined>(undefined);
  const reloads = signal(0);
  /** Where the rows that show are kept; those that answer a passing question are not. */
  let shownKey: StoredKey | undefined;
  /** What the rows that show were asked for. */
  let answered = '';
  /** Whether nobody waits for the next answer. */
  let isQuiet = false;
  const clear = () => {
    rows.set([]);
    shownKey = undefined;
  };
  const readings = new Readings(() => reloads.update((count) => count + 1));

  const ask = async (
    { operation, fields = {}, storeKey, hear, ...asking }: ListQuestion<R, Says>,
    isWanted: () => boolean,
  ): Promise<'dropped' | 'failed' | 'answered'> => {
    // What is made while the answer is on its way may be missing there.
    let asked = new Date();
    const wanted = JSON.stringify([operation, fields, asking.query]);
    const callSite = isQuiet ? undefined : asking.callSite;
    isQuiet = false;
    const reply = await copyFirst({
      stored: () =>
        storeKey && storeKey !== shownKey ? (store.copy(storeKey) as Promise<Copy<R[]> | undefined>) : undefined,
      show: (copy) => {
        rows.set(rowsOfCopy(copy, asking.reply.stored));
        asOf.set(copy.asOf);
        shownKey = storeKey;
        answered = wanted;
      },
      ask: () => {
        const quietOffline = asking.quietOffline ?? (!!storeKey && storeKey === shownKey);
        const mayRepeat = () => {
          asked = new Date();
          return isWanted() && readings.repeats();
        };
        return server.readRows(operation, fields, { ...asking, callSite, quietOffline, mayRepeat });
      },
      keep: (fresh) => storeKey && store.keep(storeKey, fresh.rows as StoredValues[ListKey<R>]),
      isWanted,
    }).catch(refused);
    if (!isWanted()) return 'dropped';
    refusal.set(reply instanceof Refusal ? reply.message : '');
    // Beside what the server says of some days, the rows of others would pass for theirs.
    if (refusal() && answered !== wanted) clear();
    if (!reply || reply instanceof Refusal) return 'failed';
    rows.set(reply.rows);
    asOf.set(asked);
    says.set(reply.says);
    shownKey = storeKey;
    answered = wanted;
    hear?.(reply.rows);
    return 'answered';
  };

  const outcome = resource({
    params: () => {
      const asked = question();
      return asked && { ...asked, reload: reloads() };
    },
    loader: ({ params, abortSignal }) => {
      const isThere = session.asker();
      return readings.begin(() => ask(params, () => isThere() && !abortSignal.aborted));
    },
  });

  return {
    rows: rows.asReadonly(),
    /** What else the latest answer says; missing until there is one. */
    says: says.asReadonly(),
    isLoading: outcome.isLoading,
    /** "idle" while nothing is asked. */
    status: outcome.status,
    /** True when the latest question got no answer: the rows, if there are any, are older. */
    failed: computed(() => outcome.value() === 'failed'),
    /** What the server said in place of rows; empty when it said nothing. */
    refusal: refusal.asReadonly(),
    /** When the server said what shows. */
    asOf: asOf.asReadonly(),
    /** Drops the rows at once, for a next question that they would answer wrongly. */
    clear,
    /** Asks again. A slow answer that is on its way shows first. */
    reload: () => readings.readInTurn(),
    /** Asks again where nobody waits for it: a failure shows in the list alone. */
    catchUp: () => {
      isQuiet = !!question();
      readings.readInTurn();
    },
  };
}

/** The rows of a copy. Thousands are not read twice: those of an older version tell no time, or lack a field. */
function rowsOfCopy<R>({ value, asOf }: Copy<R[]>, read: Reader<R[]>): R[] {
  if (!asOf) return read(value);
  const [first] = read(value.slice(0, 1));
  const isRead = Object.keys(first ?? {}).every((field) => field in (value[0] as object));
  return isRead ? value : read(value);
}
