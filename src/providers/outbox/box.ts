import { computed, inject } from '@angular/core';
import type { Queue } from '@/platform/queue';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { type Answer, isWithoutNetwork, type Key } from '@/providers/servers/answers';
import { Session, SessionEnded } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Carrier } from './carrier';
import { FollowingFiles } from './following-files';
import { anew, isDone, type Item, notKept, type Standing, type WithFiles } from './item';
import { hasArrived, type Kind } from './kind';
import { Lanes } from './lanes';
import { OutboxFiles } from './outbox-files';
import { Shelf } from './shelf';

/** What an item is made of. With a key it changes what the server holds under that; without a lane it waits for none. */
export interface NewItem<B> extends Pick<Item<B>, 'key'> {
  /** Its files stand in it, and get their names here. */
  body: B | WithFiles<B>;
  lane?: string;
  /** Files that the body names already, such as a photo that is yet to be taken. No other file may have such a name. */
  files?: readonly File[];
}

/** Somebody who has an item in hand; `isNew` where nobody has taken it up since it was made. */
interface Hold {
  id: number;
  isNew?: true;
}

/** The user's items of one kind: what is done with them, and in which order they leave. */
export class Box<B, R = unknown> {
  private readonly files = inject(OutboxFiles);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);
  private readonly shelf = inject(Shelf);

  private readonly textData = texts({
    notKept,
    waits: ['It waits on this phone and will be sent.', 'ဤဖုန်းတွင် သိမ်းထားပြီး ပေးပို့ပါမည်။'],
  });

  private readonly own = computed(() => this.shelf.ownOf<B>(this.kind.name));
  /** What the server is not known to hold as its user wants it. A file that follows what is there is no part of that. */
  readonly items = computed(() => this.own().filter((item) => !item.removed && !hasArrived(item, this.kind)));
  /** What its server has taken lately. */
  readonly arrived = computed(() => this.own().filter((item) => hasArrived(item, this.kind)));
  /** Who works on what, or waits for it; nobody does any more once the user has left. */
  private readonly holds = this.session.own<readonly Hold[]>([]);
  /** Those that their user works on, or waits for. */
  readonly inHand = computed<ReadonlySet<number>>(() => new Set(this.holds().map(({ id }) => id)));
  /** Whether something is to be tried again. */
  readonly isWaiting = computed(() => this.own().some((item) => this.isDue(item)));

  private readonly carrier: Carrier<B, R>;
  private readonly following: FollowingFiles<B, R>;
  private readonly lanes = new Lanes();
  private readonly runs = this.session.single<void>();
  /** Ends once everything that waits on the phone is here. What changed before would come back from an older table. */
  readonly opened: Promise<void>;

  constructor(private readonly kind: Kind<B, R>) {
    this.carrier = new Carrier(kind);
    this.following = new FollowingFiles(kind, this.inHand);
    this.opened = this.shelf.open(kind.name, kind.table).then((ids) => {
      const older = new Set(ids);
      this.carrier.takeOver(older);
      this.shelf.suspect(kind.name, older);
    });
  }

  /** An item as it is known, also when it is done. */
  find(id: number): Item<B> | undefined {
    return this.shelf.find(id);
  }

  /** Those of the items that are on their way; the others wait, or have been refused. */
  leaving(): ReadonlySet<number> {
    return this.carrier.leaving();
  }

  /** Whether an item will outlive the app, with its files. */
  isKept(id: number): boolean {
    return !this.shelf.unkept().has(id) && this.files.areKept(this.find(id)?.files ?? []);
  }

  standingOf({ id, refusal, tries }: Item<B>): Standing {
    if (refusal !== undefined) return tries ? 'unanswered' : 'refused';
    if (this.leaving().has(id)) return 'sending';
    return this.isKept(id) ? 'waiting' : 'notKept';
  }

  /** Says of an item that has got no answer what becomes of it: it leaves by itself, or the phone is too full to keep it. */
  async tellWaiting(id: number): Promise<void> {
    if (this.find(id)?.owner !== this.shelf.owner()) return;
    const { notKept, waits } = this.textData();
    if (!this.isKept(id)) await this.overlays.toast(notKept, 5000);
    else if (this.kind.resends === 'alone') await this.overlays.toast(waits, 5000);
  }

  /**
   * Lays an item with its files on the phone, and answers its id. It leaves with `deliver`, or by itself after `letGo` and
   * after a restart.
   */
  async add({ files = [], key, lane, ...draft }: NewItem<B>): Promise<number> {
    const owner = this.shelf.owner();
    if (!owner) throw new SessionEnded();
    await this.opened;
    const id = this.shelf.newId();
    // Somebody may have decided meanwhile on what the user changes.
    if (key === undefined || !this.kind.obstacle) this.carrier.trust(id);
    this.holds.update((holds) => [...holds, { id, isNew: true }]);
    const { body, names } = await this.files.take(id, draft.body, files, this.kind.files?.prefix);
    const repeats = this.items().find((waiting) => this.kind.isRepeat?.(body, waiting.body))?.id;
    const item = { id, kind: this.kind.name, owner, lane: lane ?? String(id), body, files: names, key, repeats };
    await this.shelf.put(item);
    return id;
  }

  /** The user has changed an item, wherever that is by now. */
  async change(id: number, draft: B | WithFiles<B>, files: readonly File[] = []): Promise<void> {
    await this.opened;
    const { body, names } = await this.files.take(id, draft, files, this.kind.files?.prefix);
    const item = this.find(id);
    if (!item) return;
    await this.shelf.put({ ...item, body, files: [...new Set([...item.files, ...names])], ...anew });
  }

  /**
   * The user gives up a change: the item is as it was before, or forgotten where there was none. Nothing is taken back from
   * its server, which may have the change.
   */
  async undo(id: number, former?: Item<B>): Promise<void> {
    await this.opened;
    const item = this.find(id);
    if (!item) return;
    if (!former) return this.shelf.drop(item);
    const { body, refusal, tries } = former;
    // What has arrived meanwhile is no longer on the phone.
    const files = former.files.filter((name) => item.files.includes(name));
    // What was there before waits for nothing: it would take back what is given up.
    const sent = hasArrived(former, this.kind) ? undefined : item.sent;
    await this.shelf.put({ ...item, body, files, sent, refusal, tries });
  }

  /** The user has taken an item back. What may have left is taken back from the server too, by `deliver` or later. */
  async remove(id: number): Promise<void> {
    await this.opened;
    const item = this.find(id);
    if (!item) return;
    const mayBeThere = item.sent ?? item.held ?? item.key ?? (this.leaving().has(id) || undefined);
    if (mayBeThere === undefined) await this.shelf.drop(item);
    else await this.shelf.put({ ...item, removed: true, ...anew });
  }

  /** Its server has deleted what has a key, by another way than `remove`. */
  async forget(key: Key): Promise<void> {
    this.carrier.forget(key);
    await this.opened;
    for (const item of this.own().filter((item) => String(item.key) === String(key))) await this.shelf.drop(item);
  }

  /**
   * Takes an item in hand: it leaves with `deliver` alone, until everybody who has it in hand has called what this answers.
   * What was just made is in hand until somebody takes it over.
   */
  keepBack(id: number): () => void {
    const hold = { id };
    this.holds.update((holds) => [...holds.filter((other) => other.id !== id || !other.isNew), hold]);
    return () => {
      this.holds.update((holds) => holds.filter((other) => other !== hold));
      void this.following.runFor(id);
    };
  }

  /** Lets what was just made leave by itself. */
  letGo(id: number): void {
    this.keepBack(id)();
  }

  /**
   * Brings an item to its server, after what waits before it in its lane. Fails without a clear answer: every later try
   * looks first whether it is there.
   */
  deliver(id: number): Promise<Answer> {
    return this.bring(id);
  }

  /**
   * Brings an item to its server for a user who waits to hear how it stands: without an answer it looks at once whether
   * the item has arrived all the same. Its kind tells of that like of everything that comes late. With `looksFirst` it looks
   * before that too, as something may have come in the item's way.
   */
  deliverAndLook(id: number, looksFirst = false): Promise<Answer> {
    return this.bring(id, { looksFirst, looksAfter: true });
  }

  /**
   * The user wants an item that rests to be sent: what was refused as it is, whatever stands in its way. What got no clear
   * answer may be there, is looked for like at every other try, and rests again if there still is none.
   */
  async insist(id: number): Promise<Answer> {
    await this.opened;
    const item = this.find(id);
    const isRefused = item?.refusal !== undefined && !item.tries;
    if (item) await this.shelf.put({ ...item, refusal: undefined, insisted: isRefused || item.insisted });
    if (isRefused) this.carrier.trust(id);
    return this.deliver(id);
  }

  /** Reads whether something without an answer is there after all, and sends nothing. Fails when nobody can tell. */
  async lookFor(id: number): Promise<void> {
    const item = this.find(id);
    if (item?.sent) await this.settle(await this.kind.look(item));
  }

  /** Tries all that waits. Fails at the first sign that there is no network. */
  run(): Promise<void> {
    return this.runs.run(async () => {
      await this.runItems();
      await this.runFiles();
    });
  }

  /** As `run`, without the files that follow what is there: a poor network takes minutes for a photo. */
  async runItems(): Promise<void> {
    await this.opened;
    const due = this.due();
    const lanes = new Set(due.map((item) => this.lanes.of(item)));
    const bring = (lane: Queue) => this.bringInOrder(due.filter((item) => this.lanes.of(item) === lane));
    await Promise.all([...lanes].map((lane) => lane.add(() => bring(lane))));
  }

  /** Tries those files alone. */
  runFiles(): Promise<void> {
    return this.following.run();
  }

  /**
   * Takes up what the server is seen to hold, by whatever way that has just become known. A stored copy is not for this:
   * what was deleted since still stands there, and an equal item that waits would be taken for it.
   */
  async settle(rows: readonly R[]): Promise<void> {
    await this.opened;
    await this.carrier.settle(rows);
  }

  private async bring(id: number, { looksFirst = false, looksAfter = false } = {}): Promise<Answer> {
    await this.opened;
    const item = this.find(id);
    if (!item) return {};
    // A former user's waits for them, and tells nothing of the session of the moment.
    if (item.owner !== this.shelf.owner()) throw new SessionEnded();
    const isThere = this.session.asker();
    const release = this.keepBack(id);
    const before = this.carrier.departures;
    const delivery = this.lanes.of(item).add(async () => {
      const earlier = this.due().filter(({ id: other, lane }) => lane === item.lane && other < id);
      if (looksFirst) this.carrier.doubt(id);
      await this.bringInOrder(earlier);
      if (earlier.length > 0) await this.carrier.lookAround(id, this.carrier.departures > before);
      return this.carrier.bring(id, looksAfter);
    });
    try {
      return await delivery;
    } catch (failure) {
      // Its user waits to hear why.
      if (failure instanceof SessionEnded && isThere()) this.session.hasExpired.set(true);
      throw failure;
    } finally {
      release();
    }
  }

  /** Whether an item may leave without its user. */
  private isDue(item: Item<B>): boolean {
    const mayLeave = this.kind.resends === 'alone' || !!item.removed;
    return mayLeave && !isDone(item) && item.refusal === undefined && !this.inHand().has(item.id);
  }

  /** What is to leave by itself; files that follow what is there do so in `following`. */
  private due(): Item<B>[] {
    return this.own().filter((item) => this.isDue(item) && !hasArrived(item, this.kind));
  }

  /** What gets no answer steps aside for what comes after it. */
  private async bringInOrder(items: readonly Item<B>[]): Promise<void> {
    for (const { id } of items) {
      const item = this.find(id);
      if (!item || !this.isDue(item)) continue;
      try {
        await this.carrier.bringLate(item);
      } catch (failure) {
        if (isWithoutNetwork(failure)) throw failure;
        log.info('Something waits for the next time', failure);
      }
    }
  }
}
