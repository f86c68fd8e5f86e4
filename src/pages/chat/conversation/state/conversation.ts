import { computed, DestroyRef, effect, inject, Service, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AppLife } from '@/platform/app-life';
import { breath } from '@/platform/breath';
import { LiveEvents } from '@/platform/network/live-events';
import { NetworkProvider } from '@/platform/network/network';
import { scattered } from '@/platform/scattered';
import { conversationQuery } from '@/providers/chat/message-kind';
import { OwnMessages, type Unsent } from '@/providers/chat/own-messages';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { Readings } from '@/providers/lists/readings';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { refusable, Refusal } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { recordDayOf, shownTimeOf } from '@/providers/texts/time-texts';
import { type ChatMessage, chatMessage, chatMessages, chatRows } from '@/records/chat/chat';
import { held, type HeldMessage, inOrder, unsentAsHeld } from '@/pages/chat/conversation/rules/held-message';
import { Channel } from './channel';
import { MediaAddresses } from './media-addresses';
import { OfflineCopy } from './offline-copy';
import { Receipts } from './receipts';

const pageSize = 20;
const messagePage = refusable(chatRows(chatMessage));

/** How long what nobody waits for gives way to the next frame, in milliseconds. */
const moment = 50;
/** How long it takes until what may be missing is asked for again, in milliseconds. */
const rhythm = 30_000;

/** The messages of the open conversation, in one list: from its copy, its pages, its live events and the user. */
@Service({ autoProvided: false })
export class Conversation {
  private readonly addresses = inject(MediaAddresses);
  private readonly appLife = inject(AppLife);
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly copy = inject(OfflineCopy);
  private readonly live = inject(LiveEvents);
  private readonly network = inject(NetworkProvider);
  private readonly own = inject(OwnMessages);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly receipts = inject(Receipts);
  private readonly isUserThere = inject(Session).asker();
  private readonly user = inject(Session).user()!;

  private readonly stored = signal<HeldMessage[]>([]);
  private readonly unsent = computed(() =>
    this.own
      .unsent()
      .filter(({ body }) => this.channel.isAddressee(body.fields))
      .flatMap(unsentAsHeld),
  );
  /** Failed messages that others have come behind, by their ids: they stand before the one with that key. */
  private readonly overtaken = signal<ReadonlyMap<number, number>>(new Map());
  private readonly outcome = signal<'none' | 'answered' | 'failed'>('none');
  private readonly words = signal('');
  private readonly hasCopy = signal(false);
  private readonly goesBack = signal(false);

  /** The key of the first message that the server has told. Of older ones, the copy alone tells for the time being. */
  private reach = Infinity;
  private hasAnswer = false;
  /** When messages have come or were changed, counted by `moves`: a page that was asked for before may not know. */
  private readonly changed = new Map<number, number>();
  private moves = 0;
  private readonly deleted = new Set<number>();
  private latestQuestion = 0;
  private older?: Promise<void>;
  private readonly readings = new Readings(() => this.readAnew());
  private again?: ReturnType<typeof setTimeout>;

  private readonly keepCopy = this.later(() => this.owner.destroyed || this.writeCopy());
  private readonly readByPerson = this.later((latest: HeldMessage) => this.receipts.readByPerson(latest));
  private readonly destroyNotiCount = this.later(() => this.clearCount());
  /** True while the server may still count what the user has read. */
  private isCounted = false;

  /** Oldest first; what the server has not stored stands last, until something comes behind it. */
  readonly messages = computed(() =>
    this.unsent().reduce((messages, message) => {
      const next = this.overtaken().get(message.id) ?? Infinity;
      const place = messages.findIndex(({ syskey }) => syskey >= next);
      return messages.toSpliced(place < 0 ? messages.length : place, 0, message);
    }, this.stored()),
  );
  /** True until the server has answered, or failed to, for the first time. */
  readonly isLoading = computed(() => this.outcome() === 'none');
  /** True when the latest messages could not be read, and those that show may be older. */
  readonly failed = computed(() => this.outcome() === 'failed');
  /** When the server told those that show. */
  readonly asOf = signal<Date | undefined>(undefined);
  /** What the server said in their place. */
  readonly refusal = this.words.asReadonly();
  readonly hasOlder = this.goesBack.asReadonly();
  /** False while something may have been missed, such as a message or a reaction: only a whole reading tells. */
  isWhole = false;
  /** False while another screen covers the conversation: what arrives then is not read. */
  isInFront = true;
  /** Whether the reader is at the latest messages. What else they look at stays until it is read as well. */
  isAtEnd = () => true;

  constructor() {
    const { owner, live } = this;
    live.connect(inject(Global).liveEvents);
    // Whatever was told while there was no link was missed.
    for (const event of ['connect', 'reconnect']) owner.onDestroy(live.on(event, () => this.catchUp()));
    owner.onDestroy(() => clearTimeout(this.again));
    this.appLife.onResume(() => this.catchUp(), owner);
    this.appLife.onPause(() => this.clearCount(), owner);
    effect(() => this.network.online() && untracked(() => !this.isLoading() && !this.isWhole && this.catchUp()));
    // Nobody tells of a first message but a push.
    inject(Events).on('change-message', () => !this.channel.key() && this.catchUp());
    effect((onCleanup) => {
      const key = this.channel.key();
      onCleanup(live.on(`channel-${key}-message`, (event) => this.hear(event)));
      // The conversation has just begun: until now nobody has listened.
      if (key) untracked(() => !this.isLoading() && this.catchUp());
    });
    this.own.stored.pipe(takeUntilDestroyed()).subscribe((messages) => {
      const first = this.stored().at(0)?.syskey ?? 0;
      for (const message of messages) if (message.syskey > first && this.belongsHere(message)) this.add(message);
    });
    effect(() => {
      this.channel.keys();
      untracked(() => void this.restore());
    });
    owner.onDestroy(() => this.writeCopy());
    // The copy follows the addresses of the files too.
    effect(() => void [this.hasCopy(), this.stored(), this.addresses.serving(), this.keepCopy()]);
    effect(() => this.addresses.showOwn(this.unsent()));
  }

  /** Reads again all that is held, and a page more: edits, deletions and reactions of others come no other way. */
  readonly loadNewest = (): Promise<void> => this.readAnew(437);

  /** Reads a page more, and before it what the copy alone tells. */
  readonly loadOlder = (): Promise<void> => (this.told().length === 0 ? this.loadNewest() : this.readOn(437));

  /** The key of the latest message; nothing while that is not certain. */
  latestKey(): number | undefined {
    return this.isWhole ? (this.stored().at(-1)?.syskey ?? 0) : undefined;
  }

  change(syskey: number, changes: (message: HeldMessage) => Partial<ChatMessage>): void {
    const message = this.find(syskey);
    if (message) this.put({ ...message, ...changes(message) });
  }

  /** A failed message leaves once more, and stands last again. False where it does already. */
  putLast({ id }: Unsent): boolean {
    const isOvertaken = this.overtaken().has(-id);
    this.overtaken.update((known) => new Map([...known].filter(([other]) => other !== -id)));
    return isOvertaken;
  }

  remove({ syskey }: HeldMessage): void {
    this.deleted.add(syskey);
    this.stored.update((messages) => messages.filter((message) => message.syskey !== syskey));
  }

  /** Another screen comes before the conversation. */
  turnAway(): void {
    this.isInFront = false;
    void this.clearCount();
  }

  /**
   * As `loadNewest`, but in its turn, and without a word to the user, who has not asked for it. An app that is away does so
   * on its return.
   */
  catchUp(): void {
    this.isWhole = false;
    if (this.appLife.isShown()) this.readings.readInTurn();
  }

  private readAnew(callSite?: number): Promise<void> {
    return this.readings.begin(() => this.readNewest(callSite));
  }

  private async readNewest(callSite?: number): Promise<void> {
    clearTimeout(this.again);
    this.again = undefined;
    const question = ++this.latestQuestion;
    const { moves } = this;
    const wanted = this.told().length + pageSize;
    const page = await this.read(0, wanted, callSite);
    if (question !== this.latestQuestion || this.owner.destroyed) return;
    this.isWhole = !!page && !this.readings.hasMissed;
    if (!page || !this.channel.key()) this.tryAgain();
    this.outcome.set(page ? 'answered' : 'failed');
    if (!page) return;
    // Of the page more nothing is kept. As many show as before, and to somebody who looks back all that showed.
    const keys = page.map(({ syskey }) => syskey).toSorted((one, other) => one - other);
    const asMany = (this.hasAnswer && keys.at(-Math.max(wanted - pageSize, pageSize))) || 0;
    const first = this.isAtEnd() ? asMany : Math.min(asMany, firstKey(this.stored()));
    const reach = (this.reach = Math.max(first, firstKey(page)));
    const last = this.hasAnswer ? this.stored().at(-1)?.syskey : undefined;
    const missed = last && page.find(({ syskey }) => syskey > last);
    if (missed) this.overtake(missed);
    this.hasAnswer = true;
    this.asOf.set(new Date());
    const stays = ({ syskey }: HeldMessage) => (syskey < reach ? !this.isAtEnd() : this.isNews(syskey, moves));
    const latest = page.filter(this.isThere).filter(({ syskey }) => syskey >= reach);
    this.stored.update((held) => inOrder([...latest, ...held.filter(stays)]));
    this.goesBack.set(page.length >= wanted || firstKey(page) < reach || this.hasRest());
    this.takeIn(this.told());
    this.markRead();
    void this.readRest(callSite);
  }

  private tryAgain(): void {
    clearTimeout(this.again);
    if (!this.owner.destroyed) this.again = setTimeout(() => this.catchUp(), scattered(rhythm));
  }

  /** One page at a time: whoever asks meanwhile gets that. */
  private readOn(callSite?: number): Promise<void> {
    return (this.older ??= this.readOlder(callSite).finally(() => (this.older = undefined)));
  }

  private async readOlder(callSite?: number, isSecond = false): Promise<void> {
    const { moves, reach } = this;
    const end = this.told().length;
    const page = (await this.read(end + 1, this.stored().length + pageSize, callSite))?.filter(this.isThere);
    if (this.words()) void this.overlays.refusal(this.words());
    // Who was at the latest messages may have been left with these alone.
    const isCut = this.reach > reach;
    if (!page || (isCut && (isSecond || this.isAtEnd()))) return;
    const older = page.filter(({ syskey }) => syskey < this.reach);
    // Where the older ones were looked for stand newer ones by now, of which nobody has told.
    const areElsewhere = older.length === 0 && page.length > this.told().length - end;
    if (!isSecond && (isCut || areElsewhere)) {
      if (!isCut) await this.readAnew();
      return this.readOlder(callSite, true);
    }
    // Servers count their rows in different ways: a short page need not be the last one.
    this.goesBack.set(page.some(({ syskey }) => !this.find(syskey)));
    const first = firstKey(older);
    const stays = ({ syskey }: HeldMessage) => syskey >= this.reach || syskey < first || this.isNews(syskey, moves);
    this.stored.update((held) => inOrder([...older, ...held.filter(stays)]));
    if (older.length > 0) this.reach = first;
    this.addresses.renew(older);
  }

  /** Reads what the copy alone tells for somebody who looks at it. Others ask for it when they come there. */
  private async readRest(callSite?: number): Promise<void> {
    while (this.hasRest() && !this.owner.destroyed) {
      const { reach } = this;
      if (!this.isAtEnd()) await this.readOn(callSite);
      if (this.isAtEnd()) this.stored.set(this.told());
      else if (reach === this.reach && this.hasRest()) return this.tryAgain();
    }
  }

  /** What the server has told of the conversation, without a hole. */
  private told(): HeldMessage[] {
    return this.stored().filter(({ syskey }) => syskey >= this.reach);
  }

  private hasRest(): boolean {
    return this.told().length < this.stored().length;
  }

  private isNews(syskey: number, since: number): boolean {
    return (this.changed.get(syskey) ?? 0) > since;
  }

  /** Shows the copy until the server answers. */
  private async restore(): Promise<void> {
    this.hasCopy.set(false);
    const { messages, asOf } = await this.copy.read();
    if (!this.hasAnswer) {
      this.stored.update((stored) => inOrder([...messages, ...stored]));
      this.asOf.update((known) => asOf ?? known);
    }
    this.hasCopy.set(true);
  }

  private writeCopy(): void {
    if (this.hasCopy()) void this.copy.write(this.hasAnswer ? this.told() : this.stored(), this.asOf());
  }

  /** False for what the user has deleted, which a page that was asked for before still holds. */
  private readonly isThere = ({ syskey }: ChatMessage): boolean => !this.deleted.has(syskey);

  private find(syskey: number): HeldMessage | undefined {
    return this.stored().findLast((message) => message.syskey === syskey);
  }

  /** Takes in a message that the server has just stored; one that is held already changes nothing. */
  private add(message: ChatMessage): void {
    if (this.find(message.syskey) || !this.isThere(message)) return;
    const arrived = held(message);
    this.overtake(arrived);
    this.put(arrived);
    this.takeIn([arrived]);
    this.markRead();
  }

  /** What has failed by now stays before a message that comes behind it. */
  private overtake({ syskey }: HeldMessage): void {
    const resting = this.unsent().filter(({ unsent }) => !unsent?.isSending);
    this.overtaken.update((known) => new Map([...resting.map(({ id }) => [id, syskey] as const), ...known]));
  }

  private put(message: HeldMessage): void {
    this.changed.set(message.syskey, ++this.moves);
    this.stored.update((stored) => inOrder([...stored, message]));
  }

  private async hear(event: unknown): Promise<void> {
    // Right after a frame there is time to draw the message before the next.
    await breath();
    if (this.owner.destroyed) return;
    const message = chatMessages(event).data.at(0);
    if (!message?.syskey) return;
    // Not every server repeats where and when.
    const now = new Date();
    const { channelKey, t7, t8 } = message;
    const whole = {
      ...message,
      channelKey: channelKey || this.channel.key(),
      t7: t7 || recordDayOf(now),
      t8: t8 || shownTimeOf(now),
    };
    if (this.belongsHere(whole)) {
      this.channel.meet(whole.t5);
      this.add(whole);
    }
    // The server is in reach again: what is missing need not wait.
    if (this.again) this.catchUp();
  }

  private belongsHere({ channelKey, t5, t6 }: ChatMessage): boolean {
    const { me, key, data } = this.channel;
    const other = data().syskey;
    return key() ? channelKey === key() : [`${me}>${other}`, `${other}>${me}`].includes(`${t5}>${t6}`);
  }

  private takeIn(messages: HeldMessage[]): void {
    this.channel.adopt(messages.at(0)?.channelKey ?? 0);
    void this.own.settle(messages);
    this.addresses.renew(messages);
  }

  /**
   * Does something once what has changed is drawn and the last time has ended, and once for all that changes until then: in a
   * lively group a slow server would be asked more and more at once.
   */
  private later<T = void>(work: (what: T) => unknown): (what: T) => void {
    let waiting: ReturnType<typeof setTimeout>;
    let latest = 0;
    let underWay: unknown;
    return (what) => {
      const turn = ++latest;
      const begin = async () => {
        await Promise.allSettled([underWay]);
        if (turn === latest && this.isUserThere()) underWay = work(what);
      };
      clearTimeout(waiting);
      waiting = setTimeout(() => void begin(), moment);
    };
  }

  /** Only what is before the user's eyes is read, and nothing while some of it may be missing. */
  private markRead(): void {
    const latest = this.stored().at(-1);
    if (!this.isInFront || !this.appLife.isShown() || !this.isWhole || !this.channel.key()) return;
    if (latest) this.readByPerson(latest);
    this.isCounted = true;
    this.destroyNotiCount();
  }

  /** Whoever turns away has this done at once: later, what they have not seen would leave the counts, too. */
  private async clearCount(): Promise<void> {
    const isDue = this.isCounted && this.isWhole && this.isUserThere();
    this.isCounted = false;
    if (isDue) await this.receipts.destroyNotiCount();
  }

  /** What changes meanwhile is kept by those who take the answer: it need not be asked for again. */
  private async read(start: number, end: number, callSite?: number): Promise<HeldMessage[] | undefined> {
    const query = conversationQuery(this.user, { ...this.channel.data(), channelkey: this.channel.key() });
    const { stored } = this;
    const asking = {
      reply: messagePage,
      query,
      callSite,
      /** Read once the answer is there: words in place of messages take nothing away that shows by then. */
      get isLook() {
        return start >= stored().length;
      },
    };
    this.words.set('');
    const page = await this.chat.read('serviceChat/getConversationForAll', { start, end }, asking).catch((failure) => {
      if (!(failure instanceof Refusal)) throw failure;
      this.words.set(failure.message);
      return undefined;
    });
    return page && inOrder(page.data.map(held));
  }
}

/** The lowest key: a message that was stored late stands under its own day, before others with lower ones. */
function firstKey(messages: HeldMessage[]): number {
  return messages.length > 0 ? Math.min(...messages.map(({ syskey }) => syskey)) : 0;
}
