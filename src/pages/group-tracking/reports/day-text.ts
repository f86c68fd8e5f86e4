import { format, isValid, parseISO } from 'date-fns';

/** A day of a record in a pattern of date-fns. A text that is no day stays as it is. */
export function dayText(yyyyMMdd: string, pattern: string): string {
  const day = parseISO(yyyyMMdd);
  return isValid(day) ? format(day, pattern) : yyyyMMdd;
}
