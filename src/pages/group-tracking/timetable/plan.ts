import type { Span } from '@/providers/requests/span';

/** When a class meets: between two days, on some weekdays, from one time to another. */
export interface Plan extends Span {
  /** In ascending order, from 1 for Sunday to 7 for Saturday. */
  days: number[];
}

export const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** What a form says of days and times that are out of order. */
export interface Wording {
  lateDate: string;
  lateTime: string;
  sameTime: string;
}

/** What is said while the user edits; each form has some words of its own for when it is sent. */
export const whileEditing: Wording = {
  lateDate: 'Start Date must be earlier than End Date',
  lateTime: 'Start Time must be earlier than End Time',
  sameTime: 'Start Time and  End Time should not be same.',
};

export type PlanErrors = Partial<Record<'startDate' | 'endDate' | 'dates' | 'times' | 'days', string>>;

export function dateError({ startDate, endDate }: Plan, { lateDate }: Wording): string | undefined {
  return startDate > endDate ? lateDate : undefined;
}

export function timeError(
  { startTime, endTime }: Pick<Plan, 'startTime' | 'endTime'>,
  wording: Wording,
): string | undefined {
  if (startTime === endTime) return wording.sameTime;
  return startTime > endTime ? wording.lateTime : undefined;
}

/** The first thing that keeps a plan from being sent. */
export function firstError(plan: Plan, wording: Wording): PlanErrors | undefined {
  if (!plan.startDate) return { startDate: 'Please choose start date' };
  if (!plan.endDate) return { endDate: 'Please choose end date' };
  if (plan.days.length === 0) return { days: 'Please choose day' };
  const [dates, times] = [dateError(plan, wording), timeError(plan, wording)];
  if (dates) return { dates };
  return times ? { times } : undefined;
}
