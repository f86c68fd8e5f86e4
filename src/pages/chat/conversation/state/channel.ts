import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { scattered } from '@/platform/scattered';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { ConversationList } from '@/providers/chat/conversation-list';
import type { MessageFields } from '@/providers/chat/message-kind';
import { Overlays } from '@/providers/screens/overlays';
import { refused } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { type ChatChannel, chatChannel, isGroup, mayManage } from '@/records/chat/chat';
import { list } from '@/records/reader';
import { followGroup } from '@/pages/chat/shared/follow-group';
import { shortName } from '@/pages/chat/shared/short-name';

/** How many conversations are asked for first while one is looked for. Each brings its members, and an open one is recent. */
const latest = 10;
/** How many are asked for at once where it is not among them. */
const listPage = 50;
/** How long it takes until the members that could not be read are asked for again, at first and at most, in milliseconds. */
const [firstPause, longestPause] = [10_000, 30_000];

/** Which conversation is open: its name, its members and the user's role in it. */
@Service({ autoProvided: false })
export class Channel {
  private readonly appLife = inject(AppLife);
  private readonly list = inject(ConversationList);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly store = inject(KeyValueStore);

  /** The user's chat key. */
  readonly me = inject(Session).user()?.n7 ?? 0;

  private readonly entry = signal(chatChannel({}));
  private readonly hasAll = signal(true);
  private readonly isSearched = signal(false);
  /** True while the list is asked for what a push has opened: its members come with that. */
  private isAsking = false;
  /** What the user has changed here, in its order: an answer from before does not know it. */
  private readonly changes: Partial<ChatChannel>[] = [];
  /** Questions about the conversation are counted: of their answers, the one to the latest holds. */
  private asked = 0;
  private answered = 0;
  private again?: ReturnType<typeof setTimeout>;
  private pause = firstPause;
  /** Who has written here while the list did not know them. */
  private readonly strangers = new Set<number>();

  readonly data = this.entry.asReadonly();
  /**
   * False until the user's list tells of what a push or an unsent message has opened: neither knows roles and classes, nor
   * who is there by now.
   */
  readonly isComplete = this.hasAll.asReadonly();
  /** True while it is being found out what that is: a message for a group is another one. */
  readonly isUnclear = this.isSearched.asReadonly();
  /** 0 until the first message of a new conversation tells it. */
  readonly key = computed(() => this.data().channelkey);
  readonly isGroup = computed(() => isGroup(this.data()));
  /** The other person's chat key; 0 in a group, and in what a push has opened, which may yet turn out to be one. */
  readonly peer = computed(() => (this.isComplete() && !this.isGroup() ? this.data().syskey : 0));
  readonly isClass = computed(() => this.isGroup() && this.data().isClassGroup > 0);
  readonly isAdmin = computed(() => mayManage(this.data(), this.me));
  readonly isInstructor = computed(() => this.data().instructor.includes(this.me));

  /** The first names of a group's other members. */
  readonly memberNames = computed(() => {
    const others = this.isGroup() ? this.data().person!.filter(({ syskey }) => syskey !== this.me) : [];
    return others.map(({ t2 }) => shortName(t2)).join(', ');
  });

  /** Until a conversation between two people knows its key, it goes by the other's chat key, made negative. */
  readonly keys = computed(() => [
    ...(this.key() ? [String(this.key())] : []),
    ...(this.peer() ? [`-${this.peer()}`] : []),
  ]);

  constructor() {
    followGroup(this.key, (changes) => this.change(changes));
    this.appLife.onResume(() => this.refresh(), this.owner);
    this.owner.onDestroy(() => clearTimeout(this.again));
  }

  open(given: Partial<ChatChannel>): void {
    const data = chatChannel(given);
    const isContact = !data.person || (data.person.length === 1 && !isGroup(data));
    this.entry.set(isContact ? { ...data, channelkey: 0 } : data);
    this.hasAll.set(isContact || 't15' in given);
    if (this.isComplete()) return;
    // An unsent message knows whether it is for a group.
    this.isSearched.set(!('group' in given));
    void this.search().finally(() => this.isSearched.set(false));
  }

  /** Whether a message of the user's is for this conversation. Either may not have known the key. */
  isAddressee({ n20, isGroup, t6 }: MessageFields): boolean {
    const isSamePair = !isGroup && !!this.peer() && String(t6) === String(this.peer());
    return isSamePair || (!!n20 && n20 === this.key());
  }

  /** Finds out who is in a group by now: others may have come and gone since the list was read. */
  refresh(): void {
    clearTimeout(this.again);
    if (this.isGroup() && !this.isAsking) void this.readMembers();
  }

  /** Somebody writes. Who is not known here has joined since the list was read, and is to hear the answers. */
  meet(sender: number): void {
    const isKnown = this.data().person?.some(({ syskey }) => syskey === sender);
    if (isKnown || this.strangers.has(sender) || !this.appLife.isShown()) return;
    this.strangers.add(sender);
    this.refresh();
  }

  /** A message would reach those who have gone, so this goes on until there is an answer. */
  private async readMembers(): Promise<void> {
    const isFound = await this.lookUp().catch(refused);
    if (isFound !== undefined) this.pause = firstPause;
    if (isFound !== undefined || this.owner.destroyed) return;
    clearTimeout(this.again);
    this.again = setTimeout(() => this.appLife.isShown() && this.refresh(), scattered(this.pause));
    this.pause = Math.min(2 * this.pause, longestPause);
  }

  /** A conversation without a key takes on that of its first message. */
  adopt(channelkey: number): void {
    if (!this.key() && channelkey) this.change({ channelkey });
  }

  /** The conversation with all that the list knows of it; without that, the user has been told. */
  async complete(): Promise<ChatChannel | undefined> {
    const isFound = this.isComplete() || (await this.overlays.during(this.lookUp(176)));
    if (isFound === false) await this.overlays.toast('Not found!');
    return isFound ? this.data() : undefined;
  }

  /** The stored list tells at once, and without a network, whether a push has opened a group. Roles may have changed. */
  private async search(): Promise<void> {
    this.isAsking = true;
    const search = this.readMembers().finally(() => (this.isAsking = false));
    const stored = list(chatChannel)(await this.store.get('chatListoffline')).find(
      ({ channelkey }) => channelkey === this.key(),
    );
    if (!stored) await search;
    else if (!this.isComplete()) this.entry.set(stored);
  }

  private change(changes: Partial<ChatChannel>): void {
    this.changes.push(changes);
    this.entry.update((data) => ({ ...data, ...changes }));
  }

  /** Whether the user's list has the conversation; nothing when that can't be read. */
  private async lookUp(callSite?: number): Promise<boolean | undefined> {
    let [before, size] = [0, latest];
    for (;;) {
      const [question, known] = [++this.asked, this.changes.length];
      // What the user writes or changes meanwhile is no reason to ask twice.
      const asking = { callSite, mayRepeat: () => false };
      const entries = await this.list.read(before && before + 1, before + size, asking);
      if (!entries) return undefined;
      const found = entries.find(({ channelkey }) => channelkey === this.key());
      if (found) {
        if (question > this.answered) this.entry.set(Object.assign(found, ...this.changes.slice(known)));
        this.answered = Math.max(question, this.answered);
        this.hasAll.set(true);
        return true;
      }
      if (size === listPage && entries.length !== size) return false;
      // It may have moved up meanwhile: all are looked through.
      [before, size] = [size === latest ? 0 : before + size, listPage];
    }
  }
}
