import { inject } from '@angular/core';
import { Events } from '@/providers/events';
import type { Item } from '@/providers/outbox/item';
import type { Kind } from '@/providers/outbox/kind';
import { ownerOf, type OtherTable } from '@/providers/outbox/shelf';
import { Overlays } from '@/providers/screens/overlays';
import { answerOf } from '@/providers/servers/answers';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { formDay, minutesOf, shownDay, timeAt, timeFormat } from '@/providers/texts/time-texts';
import { type InOut, inOut, type InOutRecord, type InOutReply, inOutReply } from '@/records/attendance/attendance';
import { record, text } from '@/records/reader';

/** A time in or out as its server holds it: the day ("yyyyMMdd"), the kind and the minute of the day. */
export interface DayTime {
  day: string;
  kind: InOut;
  minute: number;
}

/** How times in and out reach their server. `taken` hears of each that the server takes, and what it says of it. */
export function inOutKind(
  taken: (time: InOutRecord, reply: InOutReply, late: boolean) => void,
): Kind<InOutRecord, DayTime> {
  const events = inject(Events);
  const overlays = inject(Overlays);
  const server = inject(TenantServer);
  const textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    recorded: ['recorded', 'မှတ်တမ်းတင်ပြီးပါပြီ'],
    refused: ['The server did not record it.', 'ဆာဗာက မှတ်တမ်း မတင်ခဲ့ပါ။'],
    other: ['another one is recorded at', 'အခြားတစ်ခု မှတ်တမ်းတင်ပြီး ဖြစ်သည် -'],
  });

  return {
    name: 'time',
    resends: 'alone',
    files: { form: 'timein', follow: true },
    table: olderTable(inject(Session)),
    // A time in and the time out that closes it may share a key.
    keyOf: () => undefined,
    isSame: (row, sent) => row.day === sent.t3 && row.kind === sent.t5 && row.minute === minutesOf(sent.t4),

    // Who presses again after hours has something else to say: when they left in the end.
    isRepeat: (body, waiting) =>
      body.t3 === waiting.t3 && body.t5 === waiting.t5 && Math.abs(minutesOf(body.t4) - minutesOf(waiting.t4)) < 60,

    look: ({ body }) => readTimes(server, body.t1, body.t3),

    obstacle({ body }, times) {
      const other = neighbour(body, times);
      if (!other) return undefined;
      const day = other.day === body.t3 ? '' : ` ${shownDay(other.day)}`;
      return `${textData().other}${day} ${timeFormat(timeAt(other.minute))}`;
    },

    async send({ body }, late) {
      const reply = await server.change('serviceAttendance/saveInOut', body, { reply: inOutReply });
      const answer = answerOf(reply);
      // Of what comes late its user is told below, also when it turns out to be there.
      if (answer.refusal !== undefined) return answer;
      if (!late) taken(body, reply, false);
      return { said: reply.msgDesc };
    },

    arrived: () => events.publish('getchecklist'),

    // Without a key nothing can be taken back.
    remove: async () => ({}),

    tell({ body }, { refusal }) {
      if (refusal === undefined) taken(body, inOutReply({ state: true }), true);
      const { recorded, refused, [body.t5]: kind } = textData();
      const fate = refusal === undefined ? recorded : refusal || refused;
      return overlays.toast(`${kind} ${shownDay(body.t3)} ${timeFormat(body.t4)}: ${fate}`, 5000);
    },
  };
}

/** What the server holds of a day, and of those beside it. */
export async function readTimes(server: TenantServer, empSK: number | string, day: string): Promise<DayTime[]> {
  const { readWeeksOf } = await import('@/providers/daily-log/server-week');
  const rows = await readWeeksOf(server, empSK, [day]);
  const times = rows.filter(({ t1, n17, n8 }) => isNear(t1, day) && n17 === 0 && n8 !== 3);
  return times.map(({ t1, t5, t2, t4 }) =>
    t5 === 'In' ? { day: t1, kind: 'In', minute: minutesOf(t2) } : { day: t1, kind: 'Out', minute: minutesOf(t4) },
  );
}

/** Whether two days are the same or follow each other: a night's work lies on both. */
function isNear(day: string, other: string): boolean {
  return Math.abs(Date.parse(formDay(day)) - Date.parse(formDay(other))) <= 24 * 60 * 60 * 1000;
}

/** A time in beside another one, with no time out between them; and the other way round. */
function neighbour({ t3: day, t4, t5: kind }: InOutRecord, times: readonly DayTime[]): DayTime | undefined {
  const momentOf = (time: Omit<DayTime, 'kind'>) => time.day + timeAt(time.minute);
  const moment = momentOf({ day, minute: minutesOf(t4) });
  const known = times.toSorted((one, other) => momentOf(one).localeCompare(momentOf(other)));
  const before = known.findLast((time) => momentOf(time) <= moment);
  const after = known.find((time) => momentOf(time) > moment);
  return [before, after].find((time) => time?.kind === kind);
}

/** Stands in `n2` of a refused time that older versions have seen made anew. */
const replaced = 'replaced';

/** What older versions may have left out of a time. */
const olderTime = record({
  t1: text,
  t2: text,
  t3: text,
  t4: text,
  t5: inOut,
  t6: text,
  t8: text,
  t9: text,
  locationSK: text,
});

/** The table in which older versions kept their unsent times: `t10` is the tenant, `t11` why the server refused one. */
function olderTable(session: Session): OtherTable<InOutRecord, 'checkin_data1'> {
  return {
    name: 'checkin_data1',
    toRow({ owner, body: { countcheck, ...columns }, refusal }: Item<InOutRecord>) {
      return { ...columns, n1: countcheck, t10: owner.split('/')[0], t11: refusal };
    },
    toItem({ t10, t11, n1, n2, n7, n8, status, ...row }) {
      const { t1, t2, t3, t4, t5, t6, t8, t9, locationSK } = olderTime(row);
      const body = {
        t1,
        t2,
        t3,
        t4,
        t5,
        locationSK,
        t8,
        t9,
        // No database keeps the decimals of a position.
        n7: Number(n7).toFixed(6),
        n8: Number(n8).toFixed(6),
        ...(n1 && { countcheck: Number(n1) }),
        ...(status && { status: String(status) }),
        t6,
      } as InOutRecord;
      return {
        owner: ownerOf(t10 || session.tenant().domain, body.t1),
        lane: 'times',
        body,
        files: t6 ? [t6] : [],
        refusal: t11 || undefined,
        ...(n2 === replaced && { removed: true }),
      };
    },
  };
}
