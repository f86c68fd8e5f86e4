import { inject, Service } from '@angular/core';
import type { AskingRows } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { ChatChannel } from '@/records/chat/chat';
import { type GroupCheckIn, groupCheckIn, type ReportDay } from '@/records/chat/group-tracking';
import { list, number, reader, record } from '@/records/reader';

/** Which check-ins are asked for, as `n9`. */
export const verdicts = { all: 0, valid: 1, invalid: 2 } as const;

/** The number of participants. A reply that tells it is an answer, whatever words stand in place of check-ins. */
const participants = reader(number, number.fits, (count) => number(count) > 0);

/** `totalCount` is the number of the check-ins that were asked for. */
const reply = record({ count: participants, totalCount: number, datalist: list(groupCheckIn) });

/** The check-ins of a group on one day. */
@Service()
export class DayRecords {
  private readonly server = inject(TenantServer);

  read({ channelkey }: ChatChannel, { dateorg }: ReportDay, which: object, asking: AskingRows = {}) {
    const fields = { t1: 2, n1: 0, n6: channelkey, t2: dateorg, ...which };
    return this.server.readRows('serviceChat/readTrackingRecordByRef', fields, { reply, ...asking });
  }
}

/** The check-ins by their members' names. Members stand where their last row stood, their rows in reverse. */
export function getGroupData(rows: readonly GroupCheckIn[]): { name: string; rows: GroupCheckIn[] }[] {
  const members = new Map<string, GroupCheckIn[]>();
  for (const row of [...rows].reverse()) members.set(row.empName, [...(members.get(row.empName) ?? []), row]);
  return Array.from(members, ([name, rows]) => ({ name, rows })).reverse();
}
