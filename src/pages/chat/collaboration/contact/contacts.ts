import { computed, inject, Service, signal } from '@angular/core';
import { DeviceContacts } from '@/platform/contacts';
import { growingList } from '@/providers/lists/growing-list';
import { resource } from '@/providers/resource';
import { Session } from '@/providers/session/session';
import type { ChatContact } from '@/records/chat/chat';
import { ContactSource, matches, registeredContacts } from '@/pages/chat/shared/contact-source';
import { type ContactRow, withPhoneBook } from './phone-book';

/**
 * The rows of the contacts. The server pages and searches them, unless they are merged with the phone's address book:
 * then all are here, and the phone does both.
 */
@Service({ autoProvided: false })
export class Contacts {
  private readonly device = inject(DeviceContacts);
  private readonly user = inject(Session).user()!;
  private readonly server = registeredContacts();

  readonly hasPhoneBook = this.user.msg === 1;

  private readonly source = new ContactSource<ChatContact>({
    pageSizes: [30, 20],
    callSites: { page: 74, search: 77 },
    page: async (range, callSite) => {
      const answer = await this.server.page(this.hasPhoneBook ? undefined : range, callSite);
      if (answer) this.isAnswered.set(true);
      return answer;
    },
    search: (text, _, callSite) => this.server.search(text, undefined, callSite),
  });
  private readonly book = resource({ loader: async () => (this.hasPhoneBook ? this.device.all() : []) });
  /** Until then nobody knows which numbers of the address book are registered. */
  private readonly isAnswered = signal(false);
  private readonly filter = signal('');

  private readonly all = computed(() => {
    const others = this.list.rows().filter(({ syskey }) => syskey !== this.user.n7);
    const registered = others.map((contact): ContactRow => ({ ...contact, isRegistered: true }));
    if (!this.hasPhoneBook || !this.isAnswered()) return registered;
    return withPhoneBook(registered, this.book.hasValue() ? this.book.value() : []);
  });

  readonly list = this.source.list;
  /** The rows that are drawn, and the way to more of them. */
  readonly drawn = growingList(
    computed(() => this.all().filter((row) => matches(row, this.filter()))),
    {
      pages: () => (this.hasPhoneBook ? undefined : this.list),
      question: () => [this.filter(), this.list.subject()],
    },
  );

  showAll(): Promise<void> {
    this.filter.set('');
    return this.source.showAll();
  }

  async search(text: string): Promise<void> {
    if (this.hasPhoneBook) this.filter.set(text);
    else await this.source.search(text);
  }
}
