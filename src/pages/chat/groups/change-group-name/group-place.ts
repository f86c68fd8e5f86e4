import type { CheckinLocation } from '@/records/attendance/locations';
import type { GroupReference } from '@/records/chat/chat';

/** Where a group meets. */
export interface GroupPlace {
  /** The key of the registered place; 0 when the group's record names none. */
  key: number;
  name: string;
  /** Latitude, comma and longitude. */
  position: string;
  /** How many degrees around it count. */
  allowance: number;
}

/** Stands for a group that meets nowhere. */
export const nowhere: GroupPlace = { key: 0, name: '', position: '0,0', allowance: 0 };

/** The place in a group's record; without a position it has none. */
export function placeOf(reference: GroupReference): GroupPlace | undefined {
  if (!reference.n6 || !reference.n7) return undefined;
  const { n9: key, t3: name, n6, n7, n8: allowance } = reference;
  return { key, name, position: `${n6},${n7}`, allowance };
}

export function registeredPlace({ syskey: key, t1: name, n2, n3, n4: allowance = 0 }: CheckinLocation): GroupPlace {
  return { key, name, position: `${n2},${n3}`, allowance };
}
