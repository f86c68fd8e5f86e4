import { format } from 'date-fns';
import type { World } from './world.ts';

/** A day as records hold it. */
export function dayText(date: Date): string {
  return format(date, 'yyyyMMdd');
}

export function today(world: World): string {
  return dayText(world.now());
}
