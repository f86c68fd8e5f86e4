import { computed, inject, type Signal } from '@angular/core';
import { OwnMessages, type Unsent } from '@/providers/chat/own-messages';
import { texts } from '@/providers/texts/language';
import { pushedMembers } from '@/records/chat/chat';
import { type ListEntry, listEntry } from './entry';

/** Where the user's messages were not sent. */
export function unsentEntries(listed: Signal<readonly ListEntry[]>, me: number) {
  const own = inject(OwnMessages);
  const textData = texts({ notSent: ['Not sent', 'မပို့ရသေးပါ'] });

  const asEntry = ({ body: { fields, receivers, t7, t8 }, files }: Unsent): ListEntry => {
    const { t2, t6, n20, isGroup, groupName } = fields;
    const told = own.receivers().get(n20) ?? receivers;
    const members = told ? pushedMembers(told) : [];
    const text = files.includes(t2) ? '' : t2.replaceAll('<br>', ' ');
    return listEntry({
      channelkey: n20,
      syskey: isGroup ? 0 : t6,
      t2: (isGroup && t6) || groupName,
      t3: [textData().notSent, text].filter(Boolean).join(': '),
      t8,
      modifiedDate: t7,
      group: isGroup,
      person: members.length > 0 ? members : [{ syskey: me }, ...(isGroup ? [] : [{ syskey: t6 }])],
    });
  };
  const isSame = (one: ListEntry, other: ListEntry) =>
    one.channelkey && other.channelkey
      ? one.channelkey === other.channelkey
      : !!one.syskey && one.syskey === other.syskey;

  const unsent = computed(() => {
    const failed = own.unsent().filter(({ isSending }) => !isSending);
    return failed
      .map(asEntry)
      .filter((entry, index, all) => all.findLastIndex((other) => isSame(entry, other)) === index);
  });
  return {
    isIn: (entry: ListEntry) => unsent().some((other) => isSame(entry, other)),
    /**
     * Conversations that a list does not hold: a group may have been deleted, or have removed the user. They would find those
     * messages nowhere else.
     */
    unlisted: computed(() => unsent().filter((entry) => !listed().some((other) => isSame(entry, other)))),
  };
}
