import { shownDay } from '@/providers/texts/time-texts';

/** A day of an attendance record as it shows; empty for a text that is none. */
export function listedDay(yyyyMMdd: string): string {
  return /^\d{8}$/.test(yyyyMMdd) ? shownDay(yyyyMMdd) : '';
}
