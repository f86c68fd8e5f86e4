import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { OwnMessages } from '@/providers/chat/own-messages';
import { bodyFields, type EntryBody, entryTable } from '@/providers/daily-log/entry-table';
import { readWeeksOf } from '@/providers/daily-log/server-week';
import { kindOfRow } from '@/providers/daily-log/week';
import { sentText, typedText } from '@/providers/daily-log/word-mask';
import { Events } from '@/providers/events';
import type { Item } from '@/providers/outbox/item';
import type { Kind } from '@/providers/outbox/kind';
import { gathered } from '@/providers/servers/gathered';
import { Overlays } from '@/providers/screens/overlays';
import { type Answer, answerOf, isWithoutNetwork, refusalIn } from '@/providers/servers/answers';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { secondsOf } from '@/providers/texts/time-texts';
import { type DailyLogEntry, decisionOn, type MyDayRow, myDayRow } from '@/records/attendance/daily-log';
import { anything, key, optional, record } from '@/records/reader';

/** What the server takes of each entry that comes with others. */
const batchFields = [...bodyFields.filter((field) => field !== 'n6'), 'syskey', 'domain'];

/** A server may tell the key of a new entry. */
const saveReply = record({ syskey: optional(key) });

/** The entries of the user's daily log: events and check-ins, each on a way of its own. */
export function entryKind(): Kind<EntryBody, MyDayRow> {
  const events = inject(Events);
  const messages = inject(OwnMessages);
  const overlays = inject(Overlays);
  const server = inject(TenantServer);
  const session = inject(Session);

  const textData = texts({
    approved: ['This entry has been approved meanwhile.', 'ဤမှတ်တမ်းကို ထောက်ခံပြီးပါပြီ။'],
    rejected: ['This entry has been rejected meanwhile.', 'ဤမှတ်တမ်းကို ငြင်းဆိုပြီးပါပြီ။'],
    changed: [
      'This entry was changed on another phone meanwhile. Save again to replace that.',
      'ဤမှတ်တမ်းကို အခြားဖုန်းတွင် ပြင်ဆင်ထားပါသည်။ အစားထိုးရန် ထပ်မံသိမ်းပါ။',
    ],
    notAccepted: ['A daily log was not accepted.', 'နေ့စဉ်မှတ်တမ်းတစ်ခုကို လက်မခံပါ။'],
  });

  const read = async (days: readonly (string | undefined)[][]) => {
    const rows = await readWeeksOf(server, session.user()?.empSK, days.flat());
    return rows.filter((row) => kindOfRow(row) === 'entry');
  };
  const readTogether = gathered(read);
  /** A week that the server can't tell holds up only what stands in it. */
  const readDays = (days: (string | undefined)[]) =>
    readTogether(days).catch((failure) => {
      if (isWithoutNetwork(failure)) throw failure;
      return read([days]);
    });

  /** What has left with others already: if that did not do, one of them may be why. */
  const alone = new Set<number>();

  const saveAll = gathered(async (items: readonly Item<EntryBody>[]) => {
    const { domain } = session.tenant();
    const datalist = items.map(({ key: syskey = 0, body }) => {
      const fields = Object.entries(myDayRow({ ...body, syskey, domain }));
      return Object.fromEntries(fields.filter(([field]) => batchFields.includes(field)));
    });
    const batch = { n1: session.user()?.empSK, datalist };
    return answerOf(await server.change('serviceAttendance/saveDailyLogwithBatch', batch, { reply: anything }));
  });

  const save = async ({ key: syskey = 0, body }: Item<EntryBody>): Promise<Answer> => {
    const fields = { ...body, movedFrom: undefined, message: undefined, seen: undefined, syskey };
    const send = ([t6, ...others]: string[]): Promise<unknown> =>
      server.change('serviceAttendance/saveDailyLog', { ...fields, t6 }, { reply: anything }).catch((failure) => {
        if (!isForbidden(failure) || others.length === 0) throw failure;
        return send(others);
      });
    const reply = await send(formsOf(body.t6));
    const answer = answerOf(reply);
    return answer.refusal === undefined ? { key: saveReply(reply).syskey || undefined } : answer;
  };

  return {
    name: 'dailyLog',
    resends: 'alone',
    files: { form: 'checkin', follow: true, prefix: 'Vantor_CheckIn_' },
    keyOf: ({ syskey }) => syskey || undefined,
    isSame(row, sent) {
      // First of all: where hundreds wait, reading each of them for each row holds up the phone.
      if (row.t1 !== sent.t1 || secondsOf(row.t3) !== secondsOf(sent.t3 ?? '')) return false;
      const entry = myDayRow(sent);
      // Older versions keep the end of a check-in without its key: the start alone is not what waits.
      const hasEnd = !entry.t4 || secondsOf(row.t4) === secondsOf(entry.t4);
      return isSameText(row.t6, sent.t6) && hasEnd && row.n8 === entry.n8 && row.t17.trim() === entry.t17;
    },
    // What has never left is nowhere.
    look: async ({ key: syskey, body, sent, held }) =>
      syskey || sent || held ? readDays([body.movedFrom, body.t1, sent?.t1, held?.t1]) : [],
    obstacle({ key: syskey, body: { seen }, sent }, rows) {
      const row = rows.find((row) => String(row.syskey) === String(syskey));
      if (!row) return undefined;
      const decision = decisionOn(row);
      if (decision) return textData()[decision];
      // What has left may be why it looks otherwise.
      return seen && !sent && !isAsSeen(row, seen) ? textData().changed : undefined;
    },
    async send(item, late) {
      // What waited goes out together, once. Of what is refused together, each is asked for alone.
      if (late && !alone.has(item.id)) {
        alone.add(item.id);
        if (!('refusal' in (await saveAll(item).catch(refusalIn)))) return {};
      }
      return save(item).catch((failure) => {
        // Its user is there, and is asked.
        if (!late && isForbidden(failure)) throw new Error('The server takes no such text', { cause: failure });
        throw failure;
      });
    },
    arrived({ message }) {
      if (message) void messages.send(message.fields, message).catch(() => undefined);
    },
    async remove(syskey) {
      const reply = await server.change('serviceAttendance/deleteDailyLog', { syskey }, { reply: anything });
      // A list that was read before shows it again.
      events.publish('getdailyloglist');
      return answerOf(reply);
    },
    tell(_, { refusal }) {
      events.publish('getdailyloglist');
      if (refusal !== undefined) void overlays.toast([textData().notAccepted, refusal].join(' ').trim(), 5000);
    },
    table: entryTable(),
  };
}

/** All that its owner can change of an entry, as the server lists it. */
export function contentOf({ t1, t3, t4, t6, t13, t14, t17, t18, n2, n13, n16 }: DailyLogEntry): string {
  return JSON.stringify([t1, t3, t4, t6, t13, t14, t17, t18, n2, n13, n16]);
}

/** Whether an entry reads as it did. The server writes times and texts in its own way, and the lists unmask them. */
function isAsSeen(row: DailyLogEntry, seen: string): boolean {
  const [now, before] = [contentOf(row), seen].map((content) => {
    const [t1, t3, t4, t6, t13, t14, ...others] = JSON.parse(content) as string[];
    const times = [t3, t4, t13, t14].map(secondsOf);
    return { t6, rest: JSON.stringify([t1, times, others.map((value) => String(value).trim())]) };
  });
  return now.rest === before.rest && isSameText(now.t6, before.t6);
}

/** Whether the server holds a text as it was sent. */
function isSameText(held: string, sent?: string): boolean {
  return formsOf(sent).some((t6) => bareText(t6) === bareText(held));
}

/**
 * A text and what is tried where the server refuses it: with its words masked, which a check-in's are not, and without what
 * stands before the word "create".
 */
function formsOf(t6 = ''): string[] {
  const typed = typedText(t6);
  const place = typed.indexOf(typed.includes('Create') ? 'Create' : 'create');
  const cut = place > 0 ? typed.slice(0, Math.max(0, place - 2)) + typed.slice(place) : typed;
  return [...new Set([t6, sentText(typed), sentText(cut)])];
}

/** A text without the blanks around it, which some servers drop. */
function bareText(t6 = ''): string {
  return typedText(t6).trim();
}

function isForbidden(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && failure.status === 403;
}
