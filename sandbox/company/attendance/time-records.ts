import { differenceInMinutes, format, parse } from 'date-fns';
import type { InOutRecord } from '../../../src/records/attendance/attendance.ts';
import { incomplete, splitPlace } from '../../../src/records/attendance/place-text.ts';
import { attendance } from './attendance.ts';
import { today } from '../days.ts';
import type { World } from '../world.ts';

/** A time in with the time out that closed it. One of the two may be missing. */
export interface TimeRecord {
  /** The key of its first time. */
  syskey: number;
  timeIn?: InOutRecord;
  timeOut?: InOutRecord;
}

/** A time's key is its place in the attendance, from 1: none is ever taken out. */
export function keyOfTime(world: World, time: InOutRecord | undefined): number {
  return time ? attendance(world).indexOf(time) + 1 : 0;
}

export function timeByKey(world: World, key: unknown): InOutRecord | undefined {
  return attendance(world)[Number(key) - 1];
}

/** Somebody's times in pairs, latest first. */
export function timeRecords(world: World, empSK: unknown): TimeRecord[] {
  const times = attendance(world)
    .filter(({ t1 }) => t1 === String(empSK))
    .sort((one, other) => (one.t3 + one.t4).localeCompare(other.t3 + other.t4));
  const records: TimeRecord[] = [];
  for (const time of times) {
    const last = records.at(0);
    if (time.t5 === 'Out' && last && !last.timeOut) last.timeOut = time;
    else records.unshift({ syskey: keyOfTime(world, time), [`time${time.t5}`]: time });
  }
  return records;
}

/** True for a record that was voided, or that lacks a time although its day is over. */
export function isIncomplete(world: World, { timeIn, timeOut }: TimeRecord): boolean {
  if (!timeIn) return true;
  return timeOut ? splitPlace(timeOut.t8).name === incomplete : timeIn.t3 < today(world);
}

export function isUnregistered({ locationSK, t8 }: InOutRecord): boolean {
  return !Number(locationSK) && splitPlace(t8).name !== incomplete;
}

/** A time as lists show it, "9:05 AM"; empty for none. */
export function clockOf(time: InOutRecord | undefined): string {
  return time ? format(momentOf(time), 'h:mm a') : '';
}

/** The hours of a record as "8:42"; empty while it lacks a time. */
export function hoursOf({ timeIn, timeOut }: Omit<TimeRecord, 'syskey'>): string {
  if (!timeIn || !timeOut) return '';
  const minutes = differenceInMinutes(momentOf(timeOut), momentOf(timeIn));
  return `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;
}

function momentOf({ t3, t4 }: InOutRecord): Date {
  return parse(t3 + t4.slice(0, 5), 'yyyyMMddHH:mm', 0);
}
