import { inject, signal } from '@angular/core';
import { log } from '@/providers/log';
import { type Answer, isAnswer, isWithoutNetwork, type Key, refusalIn, wordsIn } from '@/providers/servers/answers';
import { Session, SessionEnded } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { within } from '@/providers/within';
import { anew, isEqual, isHeld, type Item, matchRows } from './item';
import { hasArrived, type Kind } from './kind';
import { OutboxFiles } from './outbox-files';
import { Shelf } from './shelf';
import { isHopeless, oneMoreHour } from './tries';

/** How long a failure waits to hear whether the server answers at all, or has the item all the same. */
const patience = 5000;

/** Takes one item to its server, step by step. In which order they leave is not its business. */
export class Carrier<B, R> {
  private readonly files = inject(OutboxFiles);
  private readonly sessionCheck = inject(SessionCheck);
  private readonly shelf = inject(Shelf);

  private readonly underWay = signal<ReadonlySet<number>>(new Set());
  /** Those that are on their way. */
  readonly leaving = this.underWay.asReadonly();
  /** Of these it is known how they stand on the server: they were just made, looked for, or answered. */
  private readonly known = new Set<number>();
  /** What an older version has left tells nothing of its past: it leaves without a look, unless it may have left before. */
  private older: ReadonlySet<number> = new Set();
  /** How often something has left in this run of the app. */
  departures = 0;
  /** The requests that have ended are counted. This tells up to which one each item was on its way: endless while it is. */
  private readonly ended = new Map<number, number>();
  private ends = 0;
  /** Of the keys of what was deleted, up to which request they were there. */
  private readonly deleted = new Map<string, number>();
  /** Whether the server answers at all, while that is being asked. */
  private readonly check = inject(Session).single<boolean | undefined>();

  constructor(private readonly kind: Kind<B, R>) {}

  takeOver(older: ReadonlySet<number>): void {
    this.older = older;
    for (const id of older) if (!this.find(id)?.sent) this.known.add(id);
  }

  /** Nobody needs to look before an item leaves: it is not on the server, or its user wants it there in any case. */
  trust(id: number): void {
    this.known.add(id);
  }

  /** Something may stand on the server that matters to an item: it does not leave before somebody has looked. */
  doubt(id: number): void {
    this.known.delete(id);
  }

  /** Its server has deleted what has a key: a look that was asked for before may still tell of it. */
  forget(key: Key): void {
    this.deleted.set(String(key), ++this.ends);
  }

  /** Brings an item whose user waits for the answer. `looksAfter`: without one, whether it is there is looked for at once. */
  bring(id: number, looksAfter: boolean): Promise<Answer> {
    return this.carry(id, false, looksAfter);
  }

  /** Brings an item for which nobody waits. Its user is told what has become of it. */
  async bringLate(item: Item<B>): Promise<void> {
    const { id, removed } = item;
    // Much may have changed since it was made.
    if (!this.older.has(id)) this.doubt(id);
    const answer = await this.carry(id, true);
    if (!removed && this.find(id)) this.kind.tell?.(item, answer);
  }

  /**
   * Looks what has come in the way of an item that is about to leave for the first time. The item waits for a clear answer
   * only where `othersLeft` just now: that may be what stands in its way.
   */
  async lookAround(id: number, othersLeft: boolean): Promise<void> {
    const item = this.find(id);
    if (!item || !this.known.has(id) || item.insisted) return;
    try {
      await this.look(item);
    } catch (failure) {
      if (othersLeft || isWithoutNetwork(await this.blamed(failure))) throw failure;
      log.info('Nobody knows what else is there', failure);
    }
  }

  /**
   * Takes up what the server is seen to hold, by whatever way that has become known: which row stands for which item.
   * What `isTold` leaves out is too new for that: a row that looks like it may be another one's, which is gone by now.
   * `heldSince` tells when it was asked for, unless it was for a list that shows.
   */
  async settle(
    rows: readonly R[],
    isTold: (item: Pick<Item, 'id'>) => boolean = () => true,
    heldSince?: number,
  ): Promise<Map<number, R>> {
    const items = this.shelf.ownOf<B>(this.kind.name);
    // The row of what is on its way may show before its answer: an equal one that never arrived must not take it.
    const isOnItsWay = ({ id }: Item) => this.ended.get(id) === Infinity;
    const likely = items.filter((item) => item.held !== undefined || isOnItsWay(item));
    const found = matchRows([...likely, ...items.filter((item) => !likely.includes(item))], rows, this.kind);
    // Of equal ones that are on their way at once nobody knows whose row it is, until each has one or its answer.
    const isOpen = (item: Item, row: R) => {
      const others = likely.filter(({ id, key }) => !found.has(id) && key === undefined);
      return isOnItsWay(item) && matchRows(others, [row], this.kind).size > 0;
    };
    for (const [id, row] of found) {
      const item = this.find(id);
      if (!item || item.key !== undefined || !isTold(item) || isOpen(item, row)) continue;
      const key = this.kind.keyOf(row);
      const isNews = item.sent !== undefined || key !== undefined;
      const there = { ...item, key, held: item.sent ?? item.held, heldSince, sent: undefined };
      // A refusal is about a later change.
      if (isNews) await this.shelf.put(item.tries ? { ...there, ...anew } : there);
      this.tellOfArrival(item, row);
    }
    return found;
  }

  private async carry(id: number, late: boolean, looksAfter = false): Promise<Answer> {
    this.underWay.update((ids) => new Set([...ids, id]));
    try {
      return await this.steps(id, late);
    } catch (reason) {
      const failure = late ? await this.blamed(reason) : reason;
      if (looksAfter) await this.lookAfter(id);
      const item = this.find(id);
      // The server may have shown meanwhile that it has it.
      if (item && hasArrived(item, this.kind)) return { key: item.key };
      if (item && isAnswer(failure)) await this.count(item, failure);
      throw failure;
    } finally {
      this.underWay.update((ids) => new Set([...ids].filter((other) => other !== id)));
    }
  }

  /** Takes an item from wherever it stands to its end. Its user may change it or take it back between any two steps. */
  private async steps(id: number, late: boolean): Promise<Answer> {
    let said: string | undefined;
    for (;;) {
      const item = this.find(id);
      if (!item) return {};
      if (item.owner !== this.shelf.owner()) throw new SessionEnded();
      const { refusal, key } = item;
      if (refusal !== undefined) return { refusal };
      if (hasArrived(item, this.kind)) return { key, said };
      if (this.needsLook(item)) {
        await this.look(item);
        const found = this.find(id);
        // It was there all along. What comes late is told of where it is brought.
        if (!late && found && hasArrived(found, this.kind)) this.kind.tell?.(item, { key: found.key });
      } else if (item.removed) return this.takeBack(item);
      else {
        const file = await this.nextFile(item);
        // What its user has made of it meanwhile begins anew.
        if (this.find(id) !== item) continue;
        if (file === undefined) said = await this.send(item, late);
        else await this.sendFile(item, file);
      }
    }
  }

  /** Whether nobody knows if the server has an item, or under which key. */
  private needsLook(item: Item<B>): boolean {
    const { id, held, key, removed } = item;
    if (isHeld(item) && !removed) return false;
    return (held !== undefined && key === undefined) || !this.known.has(id);
  }

  private async look(item: Item<B>): Promise<void> {
    const asked = Date.now();
    const isTold = this.endedSoFar();
    const rows = await this.read(item);
    const found = await this.settle(rows, isTold, asked);
    const now = this.find(item.id);
    if (!now) return;
    const { sent } = now;
    const isThere = found.has(item.id);
    const isTaken = ([id, row]: [number, R]) => !isTold({ id }) && !!sent && this.kind.isSame(row, sent);
    if (!isThere && [...found].some(isTaken)) throw new Error('It may be the row of an equal one that is on its way');
    this.known.add(item.id);
    const looked = isThere || now.key !== undefined ? now : { ...now, sent: undefined, held: undefined };
    const isWanted = !looked.removed && !looked.insisted && !isHeld(looked);
    const refusal = isWanted ? this.kind.obstacle?.(looked, rows) : undefined;
    const first = looked.repeats === undefined ? undefined : this.find(looked.repeats);
    if (refusal !== undefined && first && hasArrived(first, this.kind)) await this.shelf.drop(looked);
    else await this.shelf.put({ ...looked, refusal, tries: refusal === undefined ? looked.tries : undefined });
  }

  /** Looks for what got no answer, while its user waits and nothing like it can leave: its row could be taken for this one. */
  private async lookAfter(id: number): Promise<void> {
    const item = this.find(id);
    if (!item?.sent || item.owner !== this.shelf.owner()) return;
    const asked = Date.now();
    const isTold = this.endedSoFar();
    const rows = await within(patience, this.read(item));
    if (!rows) return;
    await this.settle(rows, isTold, asked);
    const now = this.find(id);
    if (now && hasArrived(now, this.kind)) this.kind.tell?.(item, { key: now.key });
  }

  /** Reads what the server holds. Of what is deleted meanwhile the answer may still tell: an equal one must not take that. */
  private async read(item: Item<B>): Promise<readonly R[]> {
    const { ends } = this;
    const rows = await this.kind.look(item);
    return rows.filter((row) => (this.deleted.get(String(this.kind.keyOf(row))) ?? 0) <= ends);
  }

  /** Of which items an answer can tell that is asked for now: it says nothing for sure of what is on its way until it comes. */
  private endedSoFar(): (item: Pick<Item, 'id'>) => boolean {
    const { ends } = this;
    return ({ id }) => (this.ended.get(id) ?? 0) <= ends;
  }

  private async takeBack(item: Item<B>): Promise<Answer> {
    const { key } = item;
    const answer = key === undefined ? {} : await this.kind.remove(key, item).catch(refusalIn);
    if (key !== undefined) this.forget(key);
    await this.shelf.drop(item);
    return answer;
  }

  /** The file that goes before an item. One that follows does so only to be named no more, where there is none. */
  private async nextFile({ id, files }: Item<B>): Promise<string | undefined> {
    if (!this.kind.files?.follow) return files.at(0);
    const sizes = await Promise.all(files.map(async (name) => (await this.files.read(name))?.size));
    // One that has arrived meanwhile is not missing.
    return files.find((name, index) => !sizes[index] && this.find(id)?.files.includes(name));
  }

  /** A file that can't be delivered is left out, and its item names it no more. */
  private async sendFile(sent: Item<B>, name: string): Promise<void> {
    const { files, upload } = this.kind;
    const stored = await this.files.send(name, upload ? (file) => upload(file, sent) : files!.form);
    const item = this.find(sent.id);
    if (!item) return;
    const body = withFile(item.body, name, stored);
    await this.shelf.put({ ...item, body, files: item.files.filter((other) => other !== name) });
    // Only now: an app that ends before would miss the file, and leave it out.
    await this.files.remove([name]);
  }

  /**
   * Sends an item and answers its server's words. They are about what was sent: the user may have changed the item or taken
   * it back meanwhile.
   */
  private async send(item: Item<B>, late: boolean): Promise<string | undefined> {
    const { id, body } = item;
    const leaving = { ...item, sent: body };
    this.known.delete(id);
    this.departures++;
    this.ended.set(id, Infinity);
    await this.shelf.put(leaving);
    let answer: Answer & { row?: R };
    try {
      answer = await this.kind.send(leaving, late).catch(refusalIn);
    } finally {
      // At once with what follows: in between, an equal one that never arrived could take its row.
      this.ended.set(id, ++this.ends);
    }
    if (answer.refusal !== undefined) await this.sessionCheck.blameFor(answer.refusal);
    this.known.add(id);
    const now = this.find(id);
    if (!now) return undefined;
    const { refusal, said, key: told } = { key: undefined, said: undefined, ...answer };
    const key = told === undefined || (item.key === undefined && this.isTaken(told, id)) ? now.key : told;
    const isWanted = isEqual(now.body, body) && !now.removed;
    if (refusal === undefined) {
      await this.shelf.put({ ...now, key, held: body, heldSince: Date.now(), sent: undefined, ...anew });
      this.tellOfArrival(now, answer.row);
    } else await this.shelf.put({ ...now, sent: undefined, ...anew, refusal: isWanted ? refusal : undefined });
    return said;
  }

  /** Whether a new row was taken for that of an equal item, before its own had the answer: the two have changed places. */
  private isTaken(key: Key, id: number): boolean {
    const isIt = (other: Item) => other.id !== id && String(other.key) === String(key);
    return this.deleted.has(String(key)) || this.shelf.ownOf(this.kind.name).some(isIt);
  }

  /** What the server had shown before has nothing left that was sent. */
  private tellOfArrival({ removed, sent }: Item<B>, row?: R): void {
    if (sent !== undefined && !removed) this.kind.arrived?.(sent, row);
  }

  /** A request that breaks its connection though its server answers others is to blame itself: nothing waits for it. */
  private async blamed(failure: unknown): Promise<unknown> {
    if (failure instanceof SessionEnded || !isWithoutNetwork(failure)) return failure;
    const answers = await this.check.run(() => within(patience, this.sessionCheck.holds()));
    return answers ? new Error('It breaks its connection', { cause: failure }) : failure;
  }

  /** After too many answers that were not clear an item rests. What its user has taken back already is given up. */
  private async count(item: Item<B>, failure: unknown): Promise<void> {
    const tries = oneMoreHour(item.tries);
    if (!isHopeless(tries)) return void (await this.shelf.put({ ...item, tries }));
    if (item.removed) await this.shelf.drop(item);
    // What has to wait for its user in any case does so already.
    else if (this.kind.resends === 'alone') await this.shelf.put({ ...item, tries, refusal: wordsIn(failure) });
  }

  private find(id: number): Item<B> | undefined {
    return this.shelf.find(id);
  }
}

/** Names a file as its store does: not at all where it has none. */
function withFile<B>(body: B, name: string, stored: string): B {
  return JSON.parse(JSON.stringify(body), (_, value: unknown) => (value === name ? stored : value)) as B;
}
