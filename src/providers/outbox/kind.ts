import type { Answer, Key } from '@/providers/servers/answers';
import type { FileForm, NamePrefix } from '@/providers/storage/stored-files';
import { type Comparison, isDone, type Item } from './item';
import type { OtherTable } from './shelf';

/** The kinds that there are, as items on phones name them. `app/background.ts` has who opens the place of each. */
export type KindName = 'dailyLog' | 'message' | 'time';

/** What differs between the things that users make. */
export interface Kind<B, R = unknown> extends Comparison<B, R> {
  name: KindName;
  /** Whether an item without an answer leaves again by itself, or when its user says so. */
  resends: 'alone' | 'asked';
  /** Where its files go: before the item, unless they follow it. */
  files?: { form: FileForm; follow?: boolean; prefix?: NamePrefix };
  /** Brings a file to a store of the kind's own, and answers its name there: the item takes that on. */
  upload?(file: File, item: Item<B>): Promise<string>;
  table?: OtherTable<B>;

  /** Reads what the server holds, as far back as the item could stand. */
  look(item: Item<B>): Promise<readonly R[]>;
  /** Whether an item only says again what waits already. Once that is there, nobody needs the repeat. */
  isRepeat?(body: B, waiting: B): boolean;
  /** What stands in the way of an item that is not there yet, or of a change to one that is. Its user decides then. */
  obstacle?(item: Item<B>, rows: readonly R[]): string | undefined;
  /**
   * Sends an item, as a new one or in the place of what has its key. Some servers answer its row. `late`: nobody waits for
   * the answer.
   */
  send(item: Item<B>, late: boolean): Promise<Answer & { row?: R }>;
  /** Hears of everything that its server has taken, once, however that has become known, with its row if that is told. */
  arrived?(sent: B, row?: R): unknown;
  /** Takes back what is there, by the key that `keyOf` or an answer has told. */
  remove(key: Key, item: Item<B>): Promise<Answer>;
  /** Tells the user what has become of an item for which nobody waits. */
  tell?(item: Item<B>, answer: Answer): unknown;
}

/** Whether the server holds an item as its user wants it, though a file that follows it may still be missing. */
export function hasArrived(item: Item, { files }: Pick<Kind<unknown>, 'files'>): boolean {
  return isDone(files?.follow ? { ...item, files: [] } : item);
}
