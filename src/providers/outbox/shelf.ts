import { computed, inject, Service, signal } from '@angular/core';
import type { SqlStatement } from '@/platform/storage/sql-database';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { insertion, LocalDatabase, removal, type Row, type Values } from '@/providers/storage/local-database';
import { isDone, type Item } from './item';
import { OutboxFiles } from './outbox-files';

const day = 24 * 60 * 60 * 1000;
/** How long a delivered item is remembered: an equal one that is made meanwhile is another one. */
const memory = 2 * day;
/** The same where something waits, which could be taken for an equal one that has arrived since. It may wait for good. */
const longMemory = 14 * day;

/** A table of older versions of the app, in which the waiting items of a kind stand too. */
export interface OtherTable<B, T extends 'checkin_data1' | 'dailyLog' = 'checkin_data1' | 'dailyLog'> {
  name: T;
  toRow(item: Item<B>): Values<T>;
  /** Takes over a row that an older version has left. */
  toItem(row: Row<T>): Older<B> | Promise<Older<B>>;
}

type Older<B> = Omit<Item<B>, 'id' | 'kind'>;

/** Where the items lie on the phone: everybody's, of every kind, in the order in which they were made. */
@Service()
export class Shelf {
  private readonly database = inject(LocalDatabase);
  private readonly files = inject(OutboxFiles);
  private readonly session = inject(Session);
  private readonly tables = new Map<string, OtherTable<unknown>>();
  private readonly held = signal<readonly Item[]>([]);
  private lastId = 0;

  readonly items = this.held.asReadonly();
  private readonly notWritten = signal<ReadonlySet<number>>(new Set());
  /** Those that will not outlive the app: a full phone takes nothing more. */
  readonly unkept = this.notWritten.asReadonly();
  readonly owner = computed(() => {
    const user = this.session.user();
    return user && ownerOf(this.session.tenant().domain, user.empSK);
  });
  /** The signed-in user's. */
  readonly own = computed(() => this.items().filter(({ owner }) => owner === this.owner()));
  /** False when what lies on the phone could not be read. */
  readonly restored = this.restore();

  /** Waits until the items of a kind are there. Answers the ids of those that an older version has left. */
  async open(kind: string, table?: OtherTable<unknown>): Promise<number[]> {
    const isRestored = await this.restored;
    if (!table) return [];
    this.tables.set(kind, table);
    // Nobody can tell an older version's rows from those that stand in the outbox too.
    if (!isRestored) return [];
    const rows = await this.database.rows(table.name).catch(() => []);
    const older = rows.filter(({ id }) => !this.find(id));
    const items = await Promise.all(
      older.map(async (row) => ({ ...(await table.toItem(row)), kind, id: this.newId() })),
    );
    for (const [index, item] of items.entries()) await this.put(item, removal(table.name, { id: older[index].id }));
    return items.map(({ id }) => id);
  }

  /**
   * Takes what leaves by itself for sent, though nothing says so: a phone that was full then has kept no trace of it. What
   * is refused, or has a key, does no harm.
   */
  suspect(kind: string, older: ReadonlySet<number>): void {
    const isSuspect = ({ id, kind: its, sent, held, key, refusal }: Item) =>
      its === kind && !older.has(id) && [sent, held, key, refusal].every((known) => known === undefined);
    this.held.update((items) => items.map((item) => (isSuspect(item) ? { ...item, sent: item.body } : item)));
  }

  find<B>(id: number): Item<B> | undefined {
    return this.held().find((item) => item.id === id) as Item<B> | undefined;
  }

  /** The signed-in user's items of one kind. */
  ownOf<B>(name: string): Item<B>[] {
    return this.own().filter(({ kind }) => kind === name) as Item<B>[];
  }

  newId(): number {
    return (this.lastId = Math.max(Date.now(), this.lastId + 1));
  }

  /** Puts an item in the place of what was known of it. False when it will not outlive the app. */
  async put(item: Item, ...meanwhile: SqlStatement[]): Promise<boolean> {
    const isKnown = this.find(item.id);
    this.held.update((items) => (isKnown ? items.map((one) => (one.id === item.id ? item : one)) : [...items, item]));
    const row = { id: item.id, item: JSON.stringify(item) };
    const isKept = await this.write([...meanwhile, ...insertion('outbox', [row]), ...this.inOtherTable(item)]);
    this.notWritten.update((ids) => new Set([...ids].filter((id) => id !== item.id).concat(isKept ? [] : item.id)));
    return isKept;
  }

  /** Forgets an item, with its files. */
  async drop({ id, kind, files }: Item): Promise<void> {
    this.held.update((items) => items.filter((item) => item.id !== id));
    const table = this.tables.get(kind);
    await this.write([removal('outbox', { id }), ...(table ? [removal(table.name, { id })] : [])]);
    await this.files.remove(files);
  }

  /** An older version would send whatever stands in its table. */
  private inOtherTable(item: Item): SqlStatement[] {
    const table = this.tables.get(item.kind);
    if (!table) return [];
    const waits = !item.held && !item.removed;
    return waits
      ? insertion(table.name, [{ ...table.toRow(item), id: item.id }])
      : [removal(table.name, { id: item.id })];
  }

  private async restore(): Promise<boolean> {
    try {
      // The database may open at the second attempt.
      const rows = await this.database.rows('outbox').catch(() => this.database.rows('outbox'));
      const items = rows.map(({ item }) => JSON.parse(item!) as Item);
      const waiting = new Set(items.filter((item) => !isDone(item)).map(({ kind }) => kind));
      const old = items.filter((item) => isOld(item, waiting.has(item.kind) ? longMemory : memory));
      const known = items.filter((item) => !old.includes(item));
      this.lastId = known.at(-1)?.id ?? 0;
      this.held.update((made) => [...known, ...made]);
      await this.write(old.map(({ id }) => removal('outbox', { id })));
      return true;
    } catch (failure) {
      log.info('What waited to be sent', failure);
      return false;
    }
  }

  /** Without its database the phone still sends what its user makes; it only can't keep it. */
  private write(statements: SqlStatement[]): Promise<boolean> {
    return this.database.run(statements).then(
      () => true,
      (failure) => {
        log.info('The phone keeps nothing of what waits to be sent', failure);
        return false;
      },
    );
  }
}

/** An item of the time to come was made while the phone's clock was wrong. */
function isOld(item: Item, lifetime: number): boolean {
  return isDone(item) && Math.abs(item.id - Date.now()) > lifetime;
}

/** Names a user of a tenant, whose code is the same in any case. */
export function ownerOf(domain: string, empSK: number | string): string {
  return `${domain.toLowerCase()}/${empSK}`;
}
