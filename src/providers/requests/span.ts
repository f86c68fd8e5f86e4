import { differenceInCalendarDays, parseISO } from 'date-fns';
import { formNow, minutesOf, type Moment, timeAt } from '@/providers/texts/time-texts';

/** From a time of one day to a time of the same or a later one. Days are "yyyy-MM-dd" texts, times "HH:mm". */
export interface Span {
  startDate: string;
  endDate: string;
  startTime: string;
  endTime: string;
}

/** What a form shows in place of the hours of a span that ends before it starts. */
export type SpanFault = 'Invalid Date' | 'Invalid Time';

export const daysOutOfOrder = 'Start Date must be earlier than End Date';

const minutesOfDay = 24 * 60;

/** The span that a new request starts with: this minute. */
export function spanOfNow([day, time]: Moment = formNow()): Span {
  return { startDate: day, endDate: day, startTime: time, endTime: time };
}

/** A time of a record, as forms hold it: its hour has two digits. */
export function formTime(time: string): string {
  return time.replace(/^\d:/, '0$&');
}

/** The nearest time that is a multiple of `step` minutes and still on the same day. */
export function roundedTime(time: string, step: number): string {
  const steps = Math.min(Math.round(minutesOf(time) / step), Math.floor((minutesOfDay - 1) / step));
  return timeAt(steps * step);
}

/** How many midnights lie between the two days. */
export function daysBetween({ startDate, endDate }: Pick<Span, 'startDate' | 'endDate'>): number {
  return differenceInCalendarDays(parseISO(endDate), parseISO(startDate)) || 0;
}

/** How long a span is; negative for one with a fault. */
export function spanMinutes(span: Span): number {
  return daysBetween(span) * minutesOfDay + minutesOf(span.endTime) - minutesOf(span.startTime);
}

export function spanFault(span: Span): SpanFault | undefined {
  if (daysBetween(span) < 0) return 'Invalid Date';
  return spanMinutes(span) < 0 ? 'Invalid Time' : undefined;
}

/** The hours of a span as records carry them: "2.50". */
export function decimalHours(span: Span): string {
  return (spanMinutes(span) / 60).toFixed(2);
}

/** The hours of a span as forms show them, "02:30(2.50hrs)", or its fault. */
export function hoursText(span: Span): string {
  return spanFault(span) ?? `${timeAt(spanMinutes(span))}(${decimalHours(span)}hrs)`;
}
