import type { Span } from '@/providers/requests/span';
import { clockTime, formDay, formNow, type Moment, recordDay } from '@/providers/texts/time-texts';
import type { ReferenceSchedule } from '@/records/chat/group-tracking';

/** The period of a schedule, also as its list shows it; without one, this minute. */
export function periodOf(
  shown?: Pick<ReferenceSchedule, 't2' | 't3' | 't4' | 't5'>,
  [today, now]: Moment = formNow(),
): Span {
  const day = (text?: string) => formDay(text?.split('/').reverse().join('-') || today);
  return {
    startDate: day(shown?.t2),
    endDate: day(shown?.t3 || shown?.t2),
    startTime: clockTime(shown?.t4 ?? '') || now,
    endTime: clockTime(shown?.t5 ?? '') || now,
  };
}

export function periodFields({ startDate, endDate, startTime, endTime }: Span) {
  const marked = (time: string) => `${time} ${time < '12' ? 'AM' : 'PM'}`;
  return { t2: recordDay(startDate), t3: recordDay(endDate), t4: marked(startTime), t5: marked(endTime) };
}
