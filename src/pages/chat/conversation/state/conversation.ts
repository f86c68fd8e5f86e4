import { computed, DestroyRef, effect, inject, Service, signal, untracked } from '@angular/core';
import { LiveEvents } from '@/platform/network/live-events';
import { Global } from '@/providers/global';
import { ChatServer } from '@/providers/servers/chat-server';
import { Session } from '@/providers/session/session';
import { recordDayOf, shownTimeOf } from '@/providers/texts/time-texts';
import { type ChatMessage, chatMessage, chatMessages } from '@/records/chat/chat';
import {
  type Content,
  failed,
  held,
  type HeldMessage,
  inOrder,
  isStoredAs,
  sameContent,
} from '@/pages/chat/conversation/rules/held-message';
import { Channel } from './channel';
import { MediaAddresses } from './media-addresses';
import { OfflineCopy } from './offline-copy';
import { Receipts } from './receipts';

const pageSize = 20;

/** The messages of the open conversation, in one list: from its copy, its pages, its live events and the user. */
@Service({ autoProvided: false })
export class Conversation {
  private readonly addresses = inject(MediaAddresses);
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly copy = inject(OfflineCopy);
  private readonly live = inject(LiveEvents);
  private readonly owner = inject(DestroyRef);
  private readonly receipts = inject(Receipts);
  private readonly sessionID = inject(Session).user()?.sessionID ?? '';

  private readonly stored = signal<HeldMessage[]>([]);
  private readonly unsent = signal<HeldMessage[]>([]);
  private readonly outcome = signal<'none' | 'answered' | 'failed'>('none');
  private readonly hasCopy = signal(false);
  private readonly goesBack = signal(false);

  /** How many of the server's messages are held, counted from the latest. */
  private end = 0;
  /** What became of messages since the latest page was asked for, which that page may not know; nothing for a deleted one. */
  private changes = new Map<number, HeldMessage | undefined>();
  private lastId = -Date.now();

  /** Oldest first; what the server has not stored stands last. */
  readonly messages = computed(() => [...this.stored(), ...this.unsent()]);
  /** True until the server has answered, or failed to, for the first time. */
  readonly isLoading = computed(() => this.outcome() === 'none');
  readonly failed = computed(() => this.outcome() === 'failed');
  readonly hasOlder = this.goesBack.asReadonly();
  /** False while another screen covers the conversation: what arrives then is not read. */
  isInFront = true;

  constructor() {
    this.live.connect(inject(Global).liveEvents);
    this.owner.onDestroy(this.live.on('reconnect', () => void this.loadNewest()));
    effect((onCleanup) => {
      onCleanup(this.live.on(`channel-${this.channel.key()}-message`, (event) => this.hear(event)));
    });
    effect(() => {
      this.copy.keys();
      untracked(() => void this.restore());
    });
    // The copy follows the addresses of the files too.
    effect(() => this.hasCopy() && void this.copy.write(this.messages()));
  }

  /** Reads again all that is held, and a page more: edits, deletions and reactions of others come no other way. */
  readonly loadNewest = async (): Promise<void> => {
    const changes = (this.changes = new Map<number, HeldMessage | undefined>());
    const wanted = this.end + pageSize;
    const page = await this.read(0, wanted);
    if (changes !== this.changes || this.owner.destroyed) return;
    this.outcome.set(page ? 'answered' : 'failed');
    if (!page) return;
    const messages = [...page.filter(({ syskey }) => !changes.has(syskey)), ...changes.values()].filter((one) => !!one);
    this.end = messages.length;
    this.goesBack.set(page.length >= wanted);
    this.stored.set(inOrder(messages));
    this.takeIn(messages);
    this.markRead();
  };

  readonly loadOlder = async (): Promise<void> => {
    if (this.end === 0) return this.loadNewest();
    const { changes, end } = this;
    const page = await this.read(end + 1, end + pageSize);
    if (!page || changes !== this.changes) return;
    this.end = Math.max(this.end, end + page.length);
    this.goesBack.set(page.length >= pageSize);
    this.stored.update((stored) => inOrder([...page.filter(({ syskey }) => !changes.has(syskey)), ...stored]));
    this.addresses.renew(page);
  };

  /** Shows a message of the user that is on its way, in place of a failed try at the same. */
  addPending(content: Content): HeldMessage {
    const now = new Date();
    const sent = { ...content, t5: this.channel.me, t7: recordDayOf(now), t8: shownTimeOf(now) };
    const after = this.stored().at(-1)?.syskey ?? 0;
    const pending = { ...chatMessage(sent), id: --this.lastId, send: false, after };
    this.unsent.update((unsent) => [...unsent.filter((former) => !sameContent(former, content)), pending]);
    this.addresses.renew([pending]);
    return pending;
  }

  /** Whether the same is on its way already. */
  isSending(content: Content): boolean {
    return this.unsent().some((message) => message.send === false && sameContent(message, content));
  }

  /** Marks a message as failed. False when it has turned up meanwhile, and only its reply was lost. */
  markFailed({ id }: HeldMessage): boolean {
    this.unsent.update((unsent) =>
      unsent.map((message) => (message.id === id ? { ...message, send: failed } : message)),
    );
    return this.unsent().some((message) => message.id === id);
  }

  /** The server has stored a message of the user. Its echo may have come already, or be still to come. */
  confirm(stored: ChatMessage, pending: HeldMessage): void {
    const { syskey, channelKey, t7, t8, t18 } = stored;
    this.remove(pending);
    this.add({ ...pending, syskey, channelKey, t7: t7 || pending.t7, t8: t8 || pending.t8, t18 });
  }

  change(syskey: number, changes: (message: HeldMessage) => Partial<ChatMessage>): void {
    const message = this.find(syskey);
    if (message) this.put({ ...message, ...changes(message) });
  }

  remove({ id, syskey }: HeldMessage): void {
    const without = (messages: HeldMessage[]) => messages.filter((message) => message.id !== id);
    if (!syskey) return this.unsent.update(without);
    if (this.find(syskey)) this.end = Math.max(0, this.end - 1);
    this.changes.set(syskey, undefined);
    this.stored.update(without);
  }

  /** Shows the copy until the server answers. What the user could not send stays after that too. */
  private async restore(): Promise<void> {
    this.hasCopy.set(false);
    const copy = await this.copy.read();
    this.unsent.update((unsent) => [...copy.filter(({ send }) => send !== true), ...unsent]);
    if (this.outcome() === 'answered') this.settle(this.stored());
    else this.stored.update((stored) => inOrder([...copy.filter(({ send }) => send === true), ...stored]));
    this.hasCopy.set(true);
  }

  private find(syskey: number): HeldMessage | undefined {
    return this.stored().findLast((message) => message.syskey === syskey);
  }

  /** Takes in a message that the server has just stored; one that is held already changes nothing. */
  private add(message: ChatMessage): void {
    if (this.find(message.syskey)) return;
    const arrived = held(message);
    this.end++;
    this.put(arrived);
    this.takeIn([arrived]);
    this.markRead();
  }

  private put(message: HeldMessage): void {
    this.changes.set(message.syskey, message);
    this.stored.update((stored) => inOrder([...stored, message]));
  }

  private hear(event: unknown): void {
    const [message] = chatMessages(event).data;
    if (message?.syskey > 0 && this.belongsHere(message)) this.add(message);
  }

  private belongsHere({ channelKey, t5, t6 }: ChatMessage): boolean {
    const { me, key, data } = this.channel;
    const other = data().syskey;
    return key() ? channelKey === key() : [`${me}>${other}`, `${other}>${me}`].includes(`${t5}>${t6}`);
  }

  private takeIn(messages: HeldMessage[]): void {
    this.channel.adopt(messages.at(0)?.channelKey ?? 0);
    this.settle(messages);
    this.addresses.renew(messages);
  }

  /** Drops the user's waiting messages that are among stored ones. */
  private settle(stored: HeldMessage[]): void {
    const isStored = (waiting: HeldMessage) => stored.some((one) => isStoredAs(waiting, one));
    if (this.unsent().some(isStored)) this.unsent.update((unsent) => unsent.filter((waiting) => !isStored(waiting)));
  }

  private markRead(): void {
    const latest = this.stored().at(-1);
    if (!this.isInFront || !this.channel.key()) return;
    if (latest) void this.receipts.readByPerson(latest);
    void this.receipts.destroyNotiCount();
  }

  private async read(start: number, end: number): Promise<HeldMessage[] | undefined> {
    const { me, key, data } = this.channel;
    const { syskey } = data();
    const query = {
      channelGroup: `${syskey}-${me}`,
      syskey,
      channelSyskey: key(),
      channelName: `${me}-${syskey}`,
      userSyskey: me,
      sessionID: this.sessionID,
    };
    const asking = { reply: chatMessages, query, callSite: 437 };
    return (await this.chat.read('serviceChat/getConversationForAll', { start, end }, asking))?.data.map(held);
  }
}
