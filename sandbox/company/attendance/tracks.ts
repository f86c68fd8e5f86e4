import { entryKinds } from '../../../src/records/attendance/daily-log.ts';
import type { LatestRecord, TrackingRecord } from '../../../src/records/attendance/locations.ts';
import { dailyLogs } from './daily-logs.ts';
import type { World } from '../world.ts';

/** The check-ins in somebody's daily log, latest first. */
export function tracksOf(world: World, empSK: unknown): TrackingRecord[] {
  return dailyLogs(world).filter(({ n1, n8 }) => n1 === Number(empSK) && n8 === entryKinds.checkIn);
}

export function latestPositions(world: World, empSK: unknown): LatestRecord[] {
  return tracksOf(world, empSK)
    .slice(0, 5)
    .map(({ t7, n2, n9, n10 }) => ({ t4: t7, n2, n7: n9, n8: n10 }));
}

/** The activities of one day, earliest first. */
export function routeOf(world: World, empSK: unknown, day: unknown): TrackingRecord[] {
  return tracksOf(world, empSK)
    .filter(({ t1 }) => t1 === day)
    .reverse();
}
