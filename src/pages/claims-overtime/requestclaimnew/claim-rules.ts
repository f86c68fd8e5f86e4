import { isSunday, parseISO } from 'date-fns';
import { daysOutOfOrder, type Span, spanFault, spanMinutes } from '@/providers/requests/span';
import { recordDay } from '@/providers/texts/time-texts';
import type { ClaimTypeEntry } from '@/records/requests/overtime';

/* What a claim must hold follows from its type: from its numbers, and from words in its name. */

export function isMeal({ t2 }: ClaimTypeEntry): boolean {
  return t2.includes('Meal');
}

export function isTaxi({ t2 }: ClaimTypeEntry): boolean {
  return t2.includes('Taxi');
}

/** Which of the fields that not every claim has are shown. */
export function claimLayout(type: ClaimTypeEntry) {
  return { startTime: type.n3 !== 2, endTime: type.n3 !== 1 && type.n3 !== 2, places: type.n3 === 1 || isTaxi(type) };
}

/** A meal needs no receipt as long as it costs the fixed amount. */
export function needsReceipt(type: ClaimTypeEntry, amount: number): boolean {
  return isMeal(type) && amount !== type.n5;
}

function isForRestDays({ t2 }: ClaimTypeEntry): boolean {
  return t2.includes('Meal Holiday');
}

/** Whether a claim is for working days alone, or for holidays alone. */
export function dependsOnHolidays(type: ClaimTypeEntry): boolean {
  return isForRestDays(type) || type.t2.includes('Meal Weekday');
}

/** What is wrong with a claim's span, and whether that lies in its days or in its times. */
export interface SpanRefusal {
  at: 'days' | 'times';
  message: string;
}

/** Why a claim cannot be made for a span. `holidays` are "yyyyMMdd" texts; until they are known, no day is refused. */
export function spanRefusal(type: ClaimTypeEntry, span: Span, holidays?: readonly string[]): SpanRefusal | undefined {
  const days = (message: string) => ({ at: 'days', message }) as const;
  if (!span.startDate) return days('Please choose start date');
  if (!span.endDate) return days('Please choose end  date');
  if (spanFault(span) === 'Invalid Date') return days(daysOutOfOrder);

  const invalidTime = { at: 'times', message: 'Invalid time' } as const;
  if (!dependsOnHolidays(type)) return claimLayout(type).endTime && spanFault(span) ? invalidTime : undefined;

  const [startFits, endFits] = [span.startDate, span.endDate].map(
    (day) => !holidays || (isSunday(parseISO(day)) || holidays.includes(recordDay(day))) === isForRestDays(type),
  );
  if (!startFits) return days(endFits ? 'Invalid start date' : 'Please choose valid date');
  if (!endFits) return days('Invalid end date');
  return Math.floor(spanMinutes(span) / 60) < type.n4 ? invalidTime : undefined;
}
