import { asRegistered } from '@/pages/chat/shared/contact-source';
import type { DeviceContact } from '@/platform/contacts';
import { type ChatContact, chatContact } from '@/records/chat/chat';

/** A row of the contacts. Somebody who is only in the phone's address book can be called, but not written to. */
export type ContactRow = ChatContact & { isRegistered: boolean };

/** The registered contacts and the other numbers of the address book, each number once, in the order of their names. */
export function withPhoneBook(registered: ContactRow[], book: DeviceContact[]): ContactRow[] {
  const rows = [...registered];
  const listed = new Set(registered.map(({ t1 }) => t1));
  for (const { name: t2, numbers } of book) {
    for (const t1 of numbers.map(asRegistered)) {
      if (!listed.has(t1)) rows.push({ ...chatContact({ t1, t2 }), isRegistered: false });
      listed.add(t1);
    }
  }
  return rows.sort((one, other) => Number(one.t2 > other.t2) - Number(one.t2 < other.t2));
}
