import { inject } from '@angular/core';
import { StagedFiles } from '@/platform/files/staged-files';
import type { OwnMessage } from '@/providers/chat/message-kind';
import { type OtherTable, ownerOf } from '@/providers/outbox/shelf';
import { Session } from '@/providers/session/session';
import { myDayRow, type SavedEntry } from '@/records/attendance/daily-log';

/** Tells a chat group of a check-in. */
export type GroupMessage = Pick<OwnMessage, 'fields' | 'receivers' | 'failure'>;

/** What is saved of an entry. A check-in leaves out what it has not. */
export interface EntryBody extends Partial<SavedEntry> {
  /** The day that it stands on until this is saved. The server does not get it. */
  movedFrom?: string;
  /** What the server held of it as its form was opened: another phone may have changed that. It stays here, too. */
  seen?: string;
  /** What its chat group hears once the server has it. That does not get it either. */
  message?: GroupMessage;
}

/** The columns that an entry is made of. */
export const bodyFields = [
  ...['recordStatus', 't1', 't2', 't3', 't4', 't6', 't7', 't8', 't13', 't14', 't15', 't16', 't17', 't18'],
  ...['n1', 'n2', 'n3', 'n5', 'n6', 'n8', 'n9', 'n10', 'n11', 'n12', 'n13', 'n15', 'n16'],
];

/** The table from which older versions of the app send the entries of their user. */
export function entryTable(): OtherTable<EntryBody, 'dailyLog'> {
  const session = inject(Session);
  const staged = inject(StagedFiles);
  return {
    name: 'dailyLog',
    toRow({ owner, key: syskey = 0, body }) {
      const user = session.user();
      const { domain } = session.tenant();
      const isOwn = user && owner === ownerOf(domain, user.empSK);
      const { n2, n9, n10 } = myDayRow(body);
      return {
        ...body,
        t10: undefined,
        n2,
        n9,
        n10,
        syskey,
        state: 0,
        n17: 1,
        ...(isOwn && { userId: user.userId, userName: user.userName, userSyskey: user.usersyskey, domain }),
      };
    },
    async toItem(row) {
      const photos = [row.t17, row.t18].filter((name) => name.trim());
      const waiting = await Promise.all(photos.map((name) => staged.read(name)));
      const body = Object.fromEntries(Object.entries(row).filter(([field]) => bodyFields.includes(field)));
      return {
        owner: ownerOf(row.domain ?? '', row.n1),
        lane: `row ${row.id}`,
        body,
        files: photos.filter((_, index) => waiting[index]),
        // Only a row of the state 0 is still to be sent. It was stored as there was no answer: its server may have it.
        ...(row.state ? { held: body, files: [] } : { sent: body }),
        key: row.syskey || undefined,
      };
    },
  };
}
