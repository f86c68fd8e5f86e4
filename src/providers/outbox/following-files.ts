import { inject, type Signal } from '@angular/core';
import { isAway } from '@/providers/servers/answers';
import { SessionEnded } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { isDone, type Item } from './item';
import { hasArrived, type Kind } from './kind';
import { Lanes } from './lanes';
import { OutboxFiles } from './outbox-files';
import { Shelf } from './shelf';
import { isFileDue, isFileHopeless, oneMore } from './tries';

/**
 * Brings the files that follow what its server holds already. They hold up nothing, and are tried ever less often until
 * they are given up. Once its user changes an item, they wait until that has arrived too.
 */
export class FollowingFiles<B, R> {
  private readonly files = inject(OutboxFiles);
  private readonly sessionCheck = inject(SessionCheck);
  private readonly shelf = inject(Shelf);

  private readonly lanes = new Lanes();

  constructor(
    private readonly kind: Kind<B, R>,
    /** A file of what its user works on may still be in the making. */
    private readonly inHand: Signal<ReadonlySet<number>>,
  ) {}

  /** Tries all that are due, those of one lane in their order. */
  async run(): Promise<void> {
    await Promise.all(this.shelf.ownOf(this.kind.name).map(({ id }) => this.runFor(id)));
  }

  /** Tries those of one item. */
  async runFor(id: number): Promise<void> {
    const item = this.next(id);
    if (item) await this.lanes.of(item).add(() => this.bring(id));
  }

  private async bring(id: number): Promise<void> {
    for (let item = this.next(id); item; item = this.next(id)) {
      try {
        await this.send(item);
      } catch (failure) {
        return failure instanceof SessionEnded ? undefined : this.count(id, failure);
      }
    }
  }

  private async send({ id, files: [name] }: Item): Promise<void> {
    await this.files.send(name, this.kind.files!.form);
    const item = this.shelf.find(id);
    if (!item) return;
    await this.shelf.put({ ...item, files: item.files.filter((other) => other !== name) });
    // Only now: an app that ends before would miss the file.
    await this.files.remove([name]);
  }

  /** The item, if one of its files is to leave now. */
  private next(id: number): Item | undefined {
    const item = this.shelf.find(id);
    const isFree = item?.owner === this.shelf.owner() && !this.inHand().has(id);
    return item && isFree && this.lacksOnlyFiles(item) && isFileDue(item.tries) ? item : undefined;
  }

  private lacksOnlyFiles(item: Item): boolean {
    return hasArrived(item, this.kind) && !isDone(item);
  }

  /** A file that did not arrive though its server answers is to blame itself. Others of the same item come before it. */
  private async count(id: number, failure: unknown): Promise<void> {
    const isToBlame = await this.sessionCheck.holds().catch(() => false);
    const item = this.shelf.find(id);
    // The tries of what has changed meanwhile are about the change.
    if (!isToBlame || !item || !this.lacksOnlyFiles(item)) return;
    const tries = oneMore(item.tries);
    const [name, ...others] = item.files;
    if (!isFileHopeless(tries)) return void (await this.shelf.put({ ...item, tries, files: [...others, name] }));
    // A store may be away for days: its files are tried on, with the same pauses.
    if (isAway(failure)) return void (await this.shelf.put({ ...item, tries: undefined }));
    await this.shelf.put({ ...item, tries: undefined, files: others });
    await this.files.giveUp(name);
  }
}
