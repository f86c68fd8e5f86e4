import { effect, inject, Service, signal } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { ConversationList } from '@/providers/chat/conversation-list';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Readings } from '@/providers/lists/readings';
import { log, logFailures } from '@/providers/log';
import type { AskingRows, CallSite } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { list } from '@/records/reader';
import { type ListEntry, listEntry, marked } from './entry';

const pageSize = 10;

/** The conversations that the list holds: the phone's copy until the server answers, then the server's, page by page. */
@Service({ autoProvided: false })
export class Entries {
  private readonly conversations = inject(ConversationList);
  private readonly database = inject(LocalDatabase);
  private readonly store = inject(KeyValueStore);
  private readonly isUserThere = inject(Session).asker();

  /** The user's chat key. */
  readonly me = inject(Session).user()?.n7 ?? 0;
  readonly list = new PagedList<ListEntry>(
    (page, callSite) => (page === 0 ? this.readFirst(callSite) : this.readNext(callSite)),
    { key: 'channelkey', callSite: 176 },
  );

  private readonly hasChanged = signal(false);
  /** True while what has failed is read again though nobody has asked for it. */
  readonly isRetrying = signal(false);
  /** How far the first page reaches, and whether nobody is to hear of its failure. */
  private first = { end: pageSize, isQuiet: false };
  private readonly readings = new Readings(() => this.load(Math.max(this.held, pageSize)));

  constructor() {
    void this.restore();
    effect(() => this.hasChanged() && this.keep(this.list.rows()));
  }

  readonly refresh = () => this.load(pageSize);
  readonly retry = () => {
    this.isRetrying.set(false);
    return this.readings.begin(this.list.retry);
  };

  /** Reads all that is held again: at once, or after the reading that is under way. */
  reloadInTurn(): void {
    this.readings.readInTurn();
  }

  /** Reads the same at once, in place of what is under way, and without a word when that fails. */
  catchUp(): Promise<void> {
    return this.load(Math.max(this.held, pageSize), true);
  }

  /** As `catchUp`, after a failure. */
  tryAgain(): void {
    void this.catchUp();
    this.isRetrying.set(true);
  }

  markRead({ channelkey, noti }: ListEntry): void {
    if (!noti) return;
    this.change(channelkey, { noti: false });
    void this.conversations.destroyNotiCount(channelkey);
  }

  change(channelkey: number, changes: Partial<ListEntry>): void {
    this.show(this.list.rows().map((entry) => (entry.channelkey === channelkey ? { ...entry, ...changes } : entry)));
  }

  remove(channelkey: number): void {
    this.show(this.list.rows().filter((entry) => entry.channelkey !== channelkey));
  }

  private get held(): number {
    return this.list.rows().length;
  }

  private show(entries: ListEntry[]): void {
    this.list.show(entries);
    this.hasChanged.set(true);
  }

  private load(end: number, isQuiet = false): Promise<void> {
    this.first = { end, isQuiet };
    this.isRetrying.set(false);
    return this.readings.begin(async () => {
      await this.list.reload();
      if (this.list.isLoading() || this.list.failed() || !this.isUserThere()) return;
      this.hasChanged.set(true);
      await logFailures('The conversations are not stored', this.store.keep('chatListoffline', this.list.rows()));
    });
  }

  private async readFirst(callSite?: CallSite): Promise<Page<ListEntry> | undefined> {
    const { end, isQuiet } = this.first;
    const asking = { callSite: isQuiet ? undefined : callSite, mayRepeat: this.readings.repeats };
    const rows = await this.read(0, end, asking);
    return rows && { rows, more: rows.length > 0 };
  }

  private async readNext(callSite?: CallSite): Promise<Page<ListEntry> | undefined> {
    const rows = await this.read(this.held + 1, this.held + pageSize, { callSite });
    return rows && { rows, more: true };
  }

  private async read(start: number, end: number, asking: AskingRows): Promise<ListEntry[] | undefined> {
    return (await this.conversations.read(start, end, asking))?.map((channel) => marked(channel, this.me));
  }

  private async restore(): Promise<void> {
    const copy = await this.store.copy('chatListoffline');
    let rows: unknown = copy?.value;
    try {
      rows = JSON.parse((await this.database.rows('MessageHeader')).at(0)?.allMessage ?? '[]');
    } catch (failure) {
      log.info('The conversations in the database', failure);
    }
    if (!this.hasChanged()) this.list.show(list(listEntry)(rows), copy?.asOf);
  }

  private keep(entries: ListEntry[]): void {
    if (!this.isUserThere()) return;
    void logFailures(
      'The conversations are not stored',
      this.database.replaceAll('MessageHeader', [{ allMessage: JSON.stringify(entries) }]),
      this.store.set('chatListoffline', entries),
    );
  }
}
