import { computed, inject, signal } from '@angular/core';
import { Queue } from '@/platform/queue';
import { log } from '@/providers/log';
import { Session, SessionEnded } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { within } from '@/providers/within';
import { type Answer, isDone, isEqual, type Item, rowsOf, type Standing } from './item';
import { type Kind, refusalIn } from './kind';
import { OutboxFiles } from './outbox-files';
import { Shelf } from './shelf';
import {
  isAnswer,
  isAway,
  isFileDue,
  isFileHopeless,
  isHopeless,
  isWithoutNetwork,
  oneMore,
  oneMoreHour,
  wordsIn,
} from './tries';

/** How long a user waits to hear whether what got no answer is there. */
const patience = 5000;

/** Of an item that has changed, or got a clear answer, no former one counts. */
const anew = { refusal: undefined, tries: undefined, insisted: undefined };

/** What an item is made of. With a key it changes what the server holds under that; without a lane it waits for none. */
export interface Draft<B> extends Pick<Item<B>, 'body' | 'key'> {
  lane?: string;
  files?: readonly File[];
}

/** The user's items of one kind, and their way to the server. */
export class Box<B, R = unknown> {
  private readonly files = inject(OutboxFiles);
  private readonly session = inject(Session);
  private readonly sessionCheck = inject(SessionCheck);
  private readonly shelf = inject(Shelf);

  private readonly own = computed(() => this.shelf.own().filter(({ kind }) => kind === this.kind.name) as Item<B>[]);
  /** What the server is not known to hold as its user wants it. A file that follows what is there is no part of that. */
  readonly items = computed(() => this.own().filter((item) => !item.removed && !this.hasArrived(item)));
  /** Those of them that are on their way; the others wait, or have been refused. */
  readonly leaving = signal<ReadonlySet<number>>(new Set());
  /** What its server has taken lately. */
  readonly arrived = computed(() => this.own().filter((item) => !item.removed && this.hasArrived(item)));
  /** Whether an item will outlive the app, with its files. */
  readonly isKept = (id: number) => !this.shelf.unkept().has(id) && this.files.areKept(this.find(id)?.files ?? []);
  /** Whether something is to be tried again. */
  readonly isWaiting = computed(() => this.own().some((item) => this.isDue(item)));

  /** Each user's own: what a former one has asked may hang for minutes. */
  private readonly lanes = new Map<string, Queue>();
  /** The run that is under way. One of a former user may hang for minutes, and holds up nobody else. */
  private readonly running = this.session.own<Promise<void> | undefined>(undefined);
  /** Of these it is known how they stand on the server: they were just made, looked for, or answered. */
  private readonly known = new Set<number>();
  /** Whether the server answers at all, while that is being asked. */
  private check?: Promise<boolean | undefined>;
  /** How much has left in this run of the app. */
  private departures = 0;
  /** Those that their user works on, or waits for; nobody does any more once the user has left. */
  readonly inHand = this.session.own<ReadonlySet<number>>(new Set());
  /** What an older version has left tells nothing of its past: it leaves without a look. */
  private older: ReadonlySet<number> = new Set();
  /** Ends once everything that waits on the phone is here. What changed before would come back from an older table. */
  readonly opened: Promise<void>;

  constructor(private readonly kind: Kind<B, R>) {
    this.opened = this.shelf.open(kind.name, kind.table).then((ids) => {
      this.older = new Set(ids);
      for (const id of ids) this.known.add(id);
      this.shelf.suspect(kind.name, this.older);
    });
  }

  standingOf({ id, refusal, tries }: Item<B>): Standing {
    if (refusal !== undefined) return tries ? 'unanswered' : 'refused';
    if (this.leaving().has(id)) return 'sending';
    return this.isKept(id) ? 'waiting' : 'notKept';
  }

  /** An item as it is known, also when it is done. */
  find(id: number): Item<B> | undefined {
    return this.shelf.find(id) as Item<B> | undefined;
  }

  /**
   * Lays an item with its files on the phone, and answers its id. It leaves with `deliver`, or by itself after `letGo` and
   * after a restart.
   */
  async add({ files = [], body, key, lane }: Draft<B>): Promise<number> {
    const owner = this.shelf.owner();
    if (!owner) throw new SessionEnded();
    await this.opened;
    const id = this.shelf.newId();
    // Somebody may have decided meanwhile on what the user changes.
    if (key === undefined || !this.kind.obstacle) this.known.add(id);
    this.keepBack(id);
    await this.files.keep(files);
    const names = files.map(({ name }) => name);
    const repeats = this.items().find((waiting) => this.kind.isRepeat?.(body, waiting.body))?.id;
    const item = { id, kind: this.kind.name, owner, lane: lane ?? String(id), body, files: names, key, repeats };
    await this.shelf.put(item);
    return id;
  }

  /** The user has changed an item, wherever that is by now. */
  async change(id: number, body: B, files: readonly File[] = []): Promise<void> {
    await this.opened;
    await this.files.keep(files);
    const item = this.find(id);
    if (!item) return;
    const names = new Set([...item.files, ...files.map(({ name }) => name)]);
    await this.shelf.put({ ...item, body, files: [...names], ...anew });
  }

  /** The user gives up a change: the item is as it was before, if there was one. Its server may have the change. */
  async undo(id: number, former?: Item<B>): Promise<void> {
    await this.opened;
    const item = this.find(id);
    if (!item) return;
    if (!former) return this.forget(item);
    const { body, files, refusal, tries } = former;
    await this.shelf.put({ ...item, body, files, refusal, tries });
  }

  /** The user has taken an item back. What may have left is taken back from the server too, by `deliver` or later. */
  async remove(id: number): Promise<void> {
    await this.opened;
    const item = this.find(id);
    if (!item) return;
    const mayBeThere = item.sent ?? item.held ?? item.key ?? (this.leaving().has(id) || undefined);
    if (mayBeThere === undefined) await this.forget(item);
    else await this.shelf.put({ ...item, removed: true, ...anew });
  }

  /** An item stays while its user works on it. */
  keepBack(id: number): void {
    this.inHand.update((ids) => new Set([...ids, id]));
  }

  letGo(id: number): void {
    this.inHand.update((ids) => without(ids, id));
    const hasFiles = this.due(true).some((item) => item.id === id);
    if (hasFiles) void this.runFiles().catch((failure) => log.info('A file waits for the next time', failure));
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
    if (isRefused) this.known.add(id);
    return this.deliver(id);
  }

  /**
   * Brings an item to its server, after what waits before it in its lane. Fails without a clear answer: every later try
   * looks first whether it is there. So does this one where something may have come in its way.
   */
  async deliver(id: number, looksFirst = false): Promise<Answer> {
    await this.opened;
    const item = this.find(id);
    if (!item) return {};
    const { lane, owner } = item;
    const isThere = this.session.asker();
    this.keepBack(id);
    const { departures } = this;
    const delivery = this.laneOf(lane, owner).add(async () => {
      const earlier = this.due().filter((item) => item.lane === lane && item.id < id);
      if (looksFirst) this.known.delete(id);
      await this.bringInOrder(earlier);
      if (earlier.length > 0) await this.lookAround(id, departures === this.departures);
      return this.bring(id, false);
    });
    try {
      return await delivery;
    } catch (failure) {
      // Its user waits to hear why.
      if (failure instanceof SessionEnded && isThere()) this.session.hasExpired.set(true);
      throw failure;
    } finally {
      this.letGo(id);
    }
  }

  /**
   * Brings an item to its server for a user who waits to hear how it stands: without an answer it looks at once whether
   * the item has arrived all the same. Its kind tells of that like of everything that comes late.
   */
  async deliverAndLook(id: number, looksFirst = false): Promise<Answer> {
    try {
      return await this.deliver(id, looksFirst);
    } catch (failure) {
      const item = this.own().find((one) => one.id === id);
      const rows = item?.sent && (await within(patience, this.kind.look(item)));
      if (rows) await this.settle(rows);
      const now = this.find(id);
      if (!now || !this.hasArrived(now)) throw failure;
      if (rows) this.kind.tell?.(item, { key: now.key });
      return { key: now.key };
    }
  }

  /** Reads whether something without an answer is there after all, and sends nothing. Fails when nobody can tell. */
  async lookFor(id: number): Promise<void> {
    const item = this.find(id);
    if (item?.sent) await this.settle(await this.kind.look(item));
  }

  /** Tries all that waits. Fails at the first sign that there is no network. */
  run(): Promise<void> {
    const underWay = this.running();
    if (underWay) return underWay;
    const run = this.runItems()
      .then(() => this.runFiles())
      .finally(() => this.running.update((latest) => (latest === run ? undefined : latest)));
    this.running.set(run);
    return run;
  }

  /** As `run`, without the files that follow what is there: a poor network takes minutes for a photo. */
  async runItems(): Promise<void> {
    await this.opened;
    await this.runLanes();
  }

  /** Tries those files alone. */
  runFiles(): Promise<void> {
    return this.runLanes(true);
  }

  /** Files that follow their items have lanes of their own, and hold up nothing. */
  private async runLanes(isForFiles = false): Promise<void> {
    const due = this.due(isForFiles);
    const lanes = new Set(due.map(({ lane }) => lane));
    const bring = (name: string) => () =>
      this.bringInOrder(
        due.filter(({ lane }) => lane === name),
        isForFiles,
      );
    await Promise.all([...lanes].map((lane) => this.laneOf(isForFiles ? `files of ${lane}` : lane).add(bring(lane))));
  }

  /** Takes up what the server is seen to hold, by whatever way that has become known: the ids of what is there. */
  async settle(rows: readonly R[]): Promise<Set<number>> {
    await this.opened;
    const found = rowsOf(this.own(), rows, this.kind);
    for (const [id, row] of found) {
      const item = this.find(id);
      if (!item || item.key !== undefined) continue;
      const key = this.kind.keyOf(row);
      const isNews = item.sent !== undefined || key !== undefined;
      const there = { ...item, key, held: item.sent ?? item.held, sent: undefined };
      // A refusal is about a later change.
      if (isNews) await this.shelf.put(item.tries ? { ...there, ...anew } : there);
      this.tellOfArrival(item);
    }
    return new Set(found.keys());
  }

  private laneOf(lane: string, owner = this.shelf.owner()): Queue {
    const name = `${owner} ${lane}`;
    const queue = this.lanes.get(name) ?? new Queue();
    this.lanes.set(name, queue);
    return queue;
  }

  /** Whether an item may leave without its user. */
  private isDue(item: Item<B>): boolean {
    const mayLeave = this.kind.resends === 'alone' || !!item.removed;
    return mayLeave && !isDone(item) && item.refusal === undefined && !this.inHand().has(item.id);
  }

  /** What may leave without its user, or has left and lacks only files that follow it. */
  private due(lacksOnlyFiles = false): Item<B>[] {
    const isNext = (item: Item<B>) =>
      this.hasArrived(item) === lacksOnlyFiles && (!lacksOnlyFiles || isFileDue(item.tries));
    return this.own().filter((item) => this.isDue(item) && isNext(item));
  }

  /** What gets no answer steps aside for what comes after it. */
  private async bringInOrder(items: readonly Item<B>[], isForFiles = false): Promise<void> {
    for (const { id } of items) {
      const item = this.find(id);
      if (!item || !this.isDue(item)) continue;
      // Much may have changed since it was made.
      if (!this.older.has(id)) this.known.delete(id);
      try {
        const answer = await this.bring(id, true, isForFiles);
        if (!item.removed && !isForFiles && this.find(id)) this.kind.tell?.(item, answer);
      } catch (failure) {
        if (isWithoutNetwork(failure)) throw failure;
        log.info('Something waits for the next time', failure);
      }
    }
  }

  private async bring(id: number, late: boolean, isForFiles = false): Promise<Answer> {
    this.leaving.update((ids) => new Set([...ids, id]));
    try {
      return await this.steps(id, late, isForFiles);
    } catch (reason) {
      const failure = late && !isForFiles ? await this.blamed(reason) : reason;
      const item = this.find(id);
      // The server may have shown meanwhile that it has it. A file that follows it may come later.
      if (item && this.hasArrived(item)) {
        if (isForFiles && !(failure instanceof SessionEnded)) await this.countFile(item, failure);
        return { key: item.key };
      }
      if (item && isAnswer(failure)) await this.count(item, failure);
      throw failure;
    } finally {
      this.leaving.update((ids) => without(ids, id));
    }
  }

  /** A request that breaks its connection though its server answers others is to blame itself: nothing waits for it. */
  private async blamed(failure: unknown): Promise<unknown> {
    if (failure instanceof SessionEnded || !isWithoutNetwork(failure)) return failure;
    this.check ??= within(patience, this.sessionCheck.holds()).finally(() => (this.check = undefined));
    return (await this.check) ? new Error('It breaks its connection', { cause: failure }) : failure;
  }

  /** After too many answers that were not clear an item rests. What its user has taken back already is given up. */
  private async count(item: Item<B>, failure: unknown): Promise<void> {
    const tries = oneMoreHour(item.tries);
    if (!isHopeless(tries)) return void (await this.shelf.put({ ...item, tries }));
    if (item.removed) await this.forget(item);
    // What has to wait for its user in any case does so already.
    else if (this.kind.resends === 'alone') await this.shelf.put({ ...item, tries, refusal: wordsIn(failure) });
  }

  /** A file that did not arrive though its server answers is to blame itself. Others of the same item come before it. */
  private async countFile({ id }: Item<B>, failure: unknown): Promise<void> {
    const isToBlame = await this.sessionCheck.holds().catch(() => false);
    const item = this.find(id);
    if (!isToBlame || !item) return;
    const tries = oneMore(item.tries);
    const [name, ...others] = item.files;
    if (!isFileHopeless(tries)) return void (await this.shelf.put({ ...item, tries, files: [...others, name] }));
    // A store may be away for days: its files are tried on, with the same pauses.
    if (isAway(failure)) return void (await this.shelf.put({ ...item, tries: undefined }));
    await this.shelf.put({ ...item, tries: undefined, files: others });
    await this.files.giveUp(name);
  }

  /** Takes an item from wherever it stands to its end. Its user may change it or take it back between any two steps. */
  private async steps(id: number, late: boolean, isForFiles: boolean): Promise<Answer> {
    for (;;) {
      const item = this.find(id);
      if (!item) return {};
      if (item.owner !== this.shelf.owner()) throw new SessionEnded();
      const { refusal, key } = item;
      if (refusal !== undefined) return { refusal };
      // A file that follows may still be in the making.
      const mayFollow = isForFiles && !this.inHand().has(id);
      if (isDone(item) || (!mayFollow && this.hasArrived(item))) return { key };
      if (this.needsLook(item)) {
        await this.look(item);
        const found = this.find(id);
        // It was there all along. What comes late is told of where it is brought.
        if (!late && found && this.hasArrived(found)) this.kind.tell?.(item, { key: found.key });
      } else if (item.removed) return this.takeBack(item);
      else {
        const file = await this.nextFile(item);
        if (file === undefined) await this.send(item, late);
        else await this.sendFile(item, file);
      }
    }
  }

  /** The file that goes before an item. One that follows does so only to be named no more, where there is none. */
  private async nextFile({ files, held, body }: Item<B>): Promise<string | undefined> {
    if (!this.kind.files?.follow || isEqual(held, body)) return files.at(0);
    const sizes = await Promise.all(files.map(async (name) => (await this.files.read(name))?.size));
    return files.find((_, index) => !sizes[index]);
  }

  /** Whether the server holds an item as its user wants it, though a file that follows it may still be missing. */
  private hasArrived(item: Item<B>): boolean {
    return isDone(this.kind.files?.follow ? { ...item, files: [] } : item);
  }

  /** Whether nobody knows if the server has an item, or under which key. */
  private needsLook({ id, body, held, key, removed }: Item<B>): boolean {
    if (isEqual(held, body) && !removed) return false;
    return (held !== undefined && key === undefined) || !this.known.has(id);
  }

  /**
   * Something may have come in the way of an item that is about to leave for the first time. Unless that has left only
   * now, the item waits for no look that gets no clear answer.
   */
  private async lookAround(id: number, mayFail: boolean): Promise<void> {
    const item = this.find(id);
    if (!item || !this.known.has(id) || item.insisted) return;
    try {
      await this.look(item);
    } catch (failure) {
      if (!mayFail || isWithoutNetwork(await this.blamed(failure))) throw failure;
      log.info('Nobody knows what else is there', failure);
    }
  }

  private async look(item: Item<B>): Promise<void> {
    const rows = await this.kind.look(item);
    const isThere = (await this.settle(rows)).has(item.id);
    const now = this.find(item.id);
    if (!now) return;
    this.known.add(item.id);
    const looked = isThere || now.key !== undefined ? now : { ...now, sent: undefined, held: undefined };
    const isWanted = !looked.removed && !looked.insisted && !isEqual(looked.held, looked.body);
    const refusal = isWanted ? this.kind.obstacle?.(looked, rows) : undefined;
    const first = looked.repeats === undefined ? undefined : this.find(looked.repeats);
    if (refusal !== undefined && first && this.hasArrived(first)) await this.forget(looked);
    else await this.shelf.put({ ...looked, refusal, tries: refusal === undefined ? looked.tries : undefined });
  }

  /** An answer is about what was sent: the user may have changed the item or taken it back meanwhile. */
  private async send(item: Item<B>, late: boolean): Promise<void> {
    const { id, body } = item;
    const leaving = { ...item, sent: body };
    this.known.delete(id);
    this.departures++;
    await this.shelf.put(leaving);
    const answer = await this.kind.send(leaving, late).catch(refusalIn);
    if (answer.refusal !== undefined) await this.sessionCheck.blameFor(answer.refusal);
    this.known.add(id);
    const now = this.find(id);
    if (!now) return;
    const { refusal, key = now.key } = { key: undefined, ...answer };
    const isWanted = isEqual(now.body, body) && !now.removed;
    if (refusal === undefined) {
      await this.shelf.put({ ...now, key, held: body, sent: undefined, ...anew });
      this.tellOfArrival(now);
    } else await this.shelf.put({ ...now, sent: undefined, ...anew, refusal: isWanted ? refusal : undefined });
  }

  /** What the server had shown before has nothing left that was sent. */
  private tellOfArrival({ removed, sent }: Item<B>): void {
    if (sent !== undefined && !removed) this.kind.arrived?.(sent);
  }

  /** A file that can't be delivered is left out, and named no more where the item has not left yet. */
  private async sendFile(sent: Item<B>, name: string): Promise<void> {
    const { files, upload } = this.kind;
    const stored = await this.files.send(name, upload ? (file) => upload(file, sent) : files!.form);
    const item = this.find(sent.id);
    if (!item) return;
    const body = item.held === undefined ? withFile(item.body, name, stored) : item.body;
    await this.shelf.put({ ...item, body, files: item.files.filter((other) => other !== name) });
    // Only now: an app that ends before would miss the file, and leave it out.
    await this.files.remove([name]);
  }

  private async takeBack(item: Item<B>): Promise<Answer> {
    const answer = item.key === undefined ? {} : await this.kind.remove!(item.key, item).catch(refusalIn);
    await this.forget(item);
    return answer;
  }

  private async forget(item: Item<B>): Promise<void> {
    await this.shelf.drop(item);
    await this.files.remove(item.files);
  }
}

function without(ids: ReadonlySet<number>, id: number): ReadonlySet<number> {
  return new Set([...ids].filter((other) => other !== id));
}

/** Names a file as its store does: not at all where it has none. */
function withFile<B>(body: B, name: string, stored: string): B {
  return JSON.parse(JSON.stringify(body), (_, value: unknown) => (value === name ? stored : value)) as B;
}
