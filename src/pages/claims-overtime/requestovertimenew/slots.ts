import type { Choice } from '@/components/forms/choice-list';
import { minutesOf, timeAt, timeFormat } from '@/providers/texts/time-texts';

/** The hours that somebody has to work anyway, as "HH:mm". */
export interface AssignedHours {
  starttime: string;
  endtime: string;
}

const halfHours = Array.from({ length: 48 }, (_, place) => timeAt(30 * place));

/**
 * The half hours at which overtime may start, or end: not within the assigned hours, though it may end as they begin
 * and start as they end. A `stored` time between two of them is offered too.
 */
export function slots(side: 'start' | 'end', assigned?: AssignedHours, stored?: string): Choice<string>[] {
  const [from, to] = [assigned?.starttime ?? '', assigned?.endtime ?? ''].map(minutesOf);
  const isAssigned = (minute: number) =>
    side === 'start' ? from <= minute && minute < to : from < minute && minute <= to;
  return [...new Set([...halfHours, stored || halfHours[0]])]
    .sort()
    .map((data) => ({ name: timeFormat(data), data, disabled: isAssigned(minutesOf(data)) }));
}
