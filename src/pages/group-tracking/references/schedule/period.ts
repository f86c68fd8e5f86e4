import { format } from 'date-fns';
import { recordDay } from '@/providers/texts/time-texts';
import type { ReferenceSchedule } from '@/records/group-tracking';

/** Days as "yyyy-MM-dd" and times as "HH:mm". */
export type Period = Record<'startDate' | 'endDate' | 'startTime' | 'endTime', string>;

/** The period of a schedule as its list shows it; without one, this minute. */
export function periodOf(shown?: ReferenceSchedule): Period {
  const [today, now] = format(new Date(), 'yyyy-MM-dd HH:mm').split(' ');
  const day = (text?: string) => text?.split('/').reverse().join('-') || today;
  return {
    startDate: day(shown?.t2),
    endDate: day(shown?.t3),
    startTime: readTime(shown?.t4) ?? now,
    endTime: readTime(shown?.t5) ?? now,
  };
}

export function periodFields({ startDate, endDate, startTime, endTime }: Period) {
  const marked = (time: string) => `${time} ${time < '12' ? 'AM' : 'PM'}`;
  return { t2: recordDay(startDate), t3: recordDay(endDate), t4: marked(startTime), t5: marked(endTime) };
}

export function periodError({ startDate, endDate, startTime, endTime }: Period): string | undefined {
  if (startDate > endDate) return 'Invalid Date';
  return startDate === endDate && startTime > endTime ? 'Invalid Time' : undefined;
}

/** Reads "14:30 PM" as well as "2:30 PM". */
function readTime(text = ''): string | undefined {
  const parts = /^(\d\d?):(\d\d)\s*(AM|PM)?/i.exec(text);
  if (!parts) return undefined;
  const [hour, marker] = [Number(parts[1]), parts.at(3)?.toUpperCase()];
  const hours = marker && hour <= 12 ? (hour % 12) + (marker === 'PM' ? 12 : 0) : hour;
  return `${String(hours).padStart(2, '0')}:${parts[2]}`;
}
