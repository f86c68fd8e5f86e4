import type { Mark, Once } from '@/providers/forms/once';
import type { Change, Kept, Outcome } from '@/providers/forms/saving';
import { isEqual } from '@/providers/outbox/item';

/** The thing as the form was opened with it, and what is said when that is gone or has been decided on. */
interface Original<R, B> extends Pick<Change<R, B>, 'isDecided'> {
  stored: R;
  words: { gone: string; decided: string };
}

/** Changes things that a server keeps in rows, for one form: to a thing as it is now, whoever has changed it meanwhile. */
export class RowChanges {
  /** The latest change that has arrived without an answer. */
  private arrived?: object;
  /** The things as they were when changes were made to them. */
  private readonly madeTo = new WeakMap<object, object>();

  constructor(private readonly once: Once<object>) {}

  async make<R extends object, B extends object>(
    { rows, key, isSame, leaves, send }: Kept<R, B> & { key(row: R): Mark },
    fill: (now: R) => B,
    { stored, isDecided, words }: Original<R, B>,
    throwIfGone: () => void,
  ): Promise<Outcome<B>> {
    const found = (await this.once.settle())?.found;
    if (found) {
      this.arrived = found;
      const isAsTyped = isEqual(found, fill((this.madeTo.get(found) as R | undefined) ?? stored));
      if (isAsTyped) return { state: true, msgDesc: '' };
    }

    const read = async (sent?: B) => (await rows(sent)).find((row) => key(row) === key(stored));
    const now = await read(this.arrived as B | undefined);
    if (!now && found && leaves) return { state: true, msgDesc: '', isOlder: true };
    if (!now) return { state: false, msgDesc: words.gone };
    const body = fill(now);
    const own = this.arrived && isSame(now, this.arrived as B) ? (this.arrived as B) : undefined;
    if (isDecided?.(now, own)) return { state: false, msgDesc: words.decided, isDecided: true };

    this.madeTo.set(body, now);
    // A change that can't be told by what is compared shows by the whole row.
    const marksOf = (row: R | undefined, sent: B) =>
      (row ? isSame(row, sent) : leaves) ? [JSON.stringify(row ?? null)] : [];
    const look = async (sent: B) => marksOf(await read(sent), sent);
    const way = { send, look, before: async () => marksOf(now, body) };
    const answer = await this.once.deliver(body, way, throwIfGone);
    return 'found' in answer ? { state: true, msgDesc: '' } : answer;
  }
}
