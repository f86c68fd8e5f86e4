import { inject, Service } from '@angular/core';
import { TenantServer } from '@/providers/servers/tenant-server';
import { formDay, formDayOf } from '@/providers/texts/time-texts';
import { flag, record, text } from '@/records/reader';

const suggestedDays = record({ state: flag, fromDate: text, todate: text });

/** The days that lists suggest before the user has chosen any. */
@Service()
export class DateRange {
  private readonly server = inject(TenantServer);

  /**
   * The server's first and last day as "yyyy-MM-dd", or today for both where that is wanted in their place. Without an
   * answer they are today and the same day of the month before.
   */
  async getDateRangeFromServer(days: 'server' | 'today' = 'server'): Promise<[start: string, end: string]> {
    const [start, end] = lastMonth();
    try {
      const { state, fromDate, todate } = await this.server.post(
        'serviceChat/getfromdateandtodate',
        {},
        { reply: suggestedDays },
      );
      if (state && days === 'today') return [end, end];
      if (state && fromDate && todate) return [formDay(fromDate), formDay(todate)];
    } catch {
      // The month that has passed serves as well.
    }
    return [start, end];
  }
}

/** The same day of the month before, and today, as "yyyy-MM-dd". */
export function lastMonth(): [start: string, end: string] {
  const today = new Date();
  const monthAgo = new Date(today.getFullYear(), today.getMonth() - 1, today.getDate());
  return [formDayOf(monthAgo), formDayOf(today)];
}
