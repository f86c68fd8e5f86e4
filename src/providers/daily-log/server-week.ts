import { differenceInCalendarDays, parseISO } from 'date-fns';
import { refusable } from '@/providers/servers/request-server';
import type { TenantServer } from '@/providers/servers/tenant-server';
import { type MyDayRow, myDayRow } from '@/records/attendance/daily-log';
import { flag, having, list, optional, record, text } from '@/records/reader';

/** A week without entries may have no list. Words in its place read like a refusal. */
const weekReply = refusable(
  having(
    record({ state: optional(flag), message: text, msgDesc: text, dataList1: optional(list(myDayRow)) }),
    ({ state, message, msgDesc, dataList1 }) => state !== undefined || !!dataList1 || !(message + msgDesc).trim(),
  ),
);

/** What the server holds of the weeks in which somebody's days lie: their times in and out, and their daily log. */
export async function readWeeksOf(
  server: TenantServer,
  t1: number | string | undefined,
  days: readonly (string | undefined)[],
): Promise<MyDayRow[]> {
  const read = (n1: number) =>
    server.post('serviceAttendance/readMyDay', { t1, n1 }, { reply: weekReply, isLook: true });
  const replies = await Promise.all([...new Set(days.flatMap(weeksOf))].map(read));
  return replies.flatMap(({ dataList1 = [] }) => dataList1);
}

/**
 * The weeks in which a day may stand. Servers begin them on a day of their own, and may be a day off the phone's clock;
 * this one also holds what is to come.
 */
function weeksOf(day: string | undefined): number[] {
  if (!day) return [];
  const ago = Math.max(0, differenceInCalendarDays(new Date(), parseISO(day)) || 0);
  return [Math.max(0, ago - 1), ago, ago + 1].flatMap((days) => [Math.floor(days / 7), Math.ceil(days / 7)]);
}
