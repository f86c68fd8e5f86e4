import { differenceInCalendarDays, parseISO } from 'date-fns';
import type { TenantServer } from '@/providers/servers/tenant-server';
import { type MyDayRow, myDayRow } from '@/records/attendance/daily-log';
import { anything, flag, having, list, optional, record } from '@/records/reader';

/** A week without rows may come without a list. A reply that tells neither says nothing of the week. */
const week = having(
  record({ state: optional(flag), dataList1: anything }),
  (reply) => !!reply.state || reply.dataList1 !== undefined,
);

/** What the server holds of somebody's day: their times in and out, and the entries of their daily log. */
export async function rowsOfDay(server: TenantServer, empSK: number | string, day: string): Promise<MyDayRow[]> {
  const daysAgo = Math.max(0, differenceInCalendarDays(new Date(), parseISO(day)));
  // Weeks are counted back from this one, whichever day they begin on.
  const weeks = new Set([Math.floor(daysAgo / 7), Math.ceil(daysAgo / 7)]);
  const read = (n1: number) => server.post('serviceAttendance/readMyDay', { t1: empSK, n1 }, { reply: week });
  const replies = await Promise.all([...weeks].map(read));
  return replies.flatMap(({ dataList1 }) => list(myDayRow)(dataList1)).filter(({ t1 }) => t1 === day);
}
