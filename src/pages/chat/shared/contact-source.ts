import { computed, inject, signal } from '@angular/core';
import { Global } from '@/providers/global';
import { holds } from '@/providers/lists/matching';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Overlays } from '@/providers/screens/overlays';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type ChatContact, chatContact } from '@/records/chat/chat';
import { list, number, record } from '@/records/reader';

/** The numbers of the first and the last row of a page, counted from 1. */
export interface RowRange {
  start: number;
  size: number;
}

/** Where people come from. Both questions answer nothing when they fail. */
export interface Directory<R> {
  /** Their numbers in the failure toast. Each is given its own, unless nobody is to hear of a failure. */
  callSites: { page: number; search: number };
  /** How many rows the first page has, and how many each further one. */
  pageSizes: [first: number, further: number];
  /** A page, and how many rows there are to page through. */
  page: (range: RowRange, callSite?: CallSite) => Promise<{ rows: R[]; total: number } | undefined>;
  /** Everybody who matches a text. It is told which page was asked for last. */
  search: (text: string, range: RowRange, callSite?: CallSite) => Promise<R[] | undefined>;
}

/** People page by page, or those that a search has found. */
export class ContactSource<R> {
  private readonly overlays = inject(Overlays);

  private readonly wanted = signal('');
  private range: RowRange = { start: 1, size: 0 };

  readonly list = new PagedList<R>((page, callSite) => this.read(page, callSite), {
    callSite: () => this.directory.callSites[this.isSearch() ? 'search' : 'page'],
  });
  readonly isSearch = computed(() => this.wanted() !== '');

  constructor(private readonly directory: Directory<R>) {}

  /** Drops the search, and begins again with the first page. */
  showAll(): Promise<void> {
    this.wanted.set('');
    return this.list.restart('');
  }

  async search(text: string): Promise<void> {
    if (!text) return this.overlays.toast('Please, fill  data.', 2000);
    // A pause in the typing has asked for it before the user did.
    if (text === this.wanted() && this.list.isLoading()) return;
    this.wanted.set(text);
    await this.list.restart(text);
  }

  private async read(page: number, callSite?: CallSite): Promise<Page<R> | undefined> {
    if (this.isSearch()) {
      const rows = await this.directory.search(this.wanted(), this.range, callSite);
      return rows && { rows, more: false };
    }
    const [first, further] = this.directory.pageSizes;
    const size = first + page * further;
    this.range = { start: page === 0 ? 1 : size - further + 1, size };
    const answer = await this.directory.page(this.range, callSite);
    return answer && { rows: answer.rows, more: answer.rows.length > 0 && answer.total > size };
  }
}

const contactsReply = record({ data: list(chatContact), totalCount: number });

/** The tenant server's questions for those who are registered for chat. */
export function registeredContacts() {
  const t1 = inject(Global).appID;
  const server = inject(TenantServer);
  const { n7, empSK } = inject(Session).user()!;
  return {
    /** Without a range, everybody comes at once. */
    async page(range?: RowRange, callSite?: CallSite) {
      const fields = { syskey: n7, start: '', size: '', ...range, t1 };
      const reply = await server.readRows('serviceChat/getRegUserContact', fields, { reply: contactsReply, callSite });
      return reply && { rows: reply.data, total: range ? reply.totalCount : 0 };
    },
    async search(t2: string, range?: RowRange, callSite?: CallSite): Promise<ChatContact[] | undefined> {
      const asking = { reply: contactsReply, callSite };
      const fields = { syskey: empSK, t1, t2, ...range };
      return (await server.readRows('serviceChat/searchRegContactByValue', fields, asking))?.data;
    },
  };
}

/** A phone number as the servers write it: with its country, and without blanks. */
export function asRegistered(number: string): string {
  return number.replace(/^09/, '+959').replace(/\s/g, '');
}

/** Whether somebody's number or name holds a text. A number can be typed as people dial it. */
export function matches({ t1, t2 }: { t1: string; t2: string }, text: string): boolean {
  return holds([t1, t2], text) || holds([t1], asRegistered(text));
}
