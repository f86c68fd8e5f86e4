import { format, isValid, parseISO } from 'date-fns';

/** A day of a record in a pattern of date-fns. */
export function dayAs(yyyyMMdd: string, pattern: string): string {
  const day = parseISO(yyyyMMdd);
  return isValid(day) ? format(day, pattern) : yyyyMMdd;
}
