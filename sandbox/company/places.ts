/*
 * Holds the demo company's registered places and hands them out in two shapes: full rows, which
 * corrections look up by `syskey`, and shorter ones for a phone at the head office.
 */
import type { CheckinLocation, LocationType, MatchedPlace } from '../../src/records/attendance/locations.ts';
import { store, type World } from './world.ts';

export const homeType: LocationType = { syskey: 203652, t1: 'Home' };

export const placeTypes: LocationType[] = [
  { syskey: 203650, t1: 'Office' },
  { syskey: 203651, t1: 'Branch' },
  homeType,
  { syskey: 203653, t1: 'ဖောက်သည်' },
];

const office = {
  n1: 203650,
  t7: 'Office',
  n4: 0.002,
  n5: 0,
  createdate: '20260105',
  modifieddate: '20260105',
} as const;

/**
 * The spread comes first so that `n1` and `t7` replace the office's values; the remaining fields
 * stay shared.
 */
const branch = { ...office, n1: 203651, t7: 'Branch' };

/** The registered places. */
export const places = store((): CheckinLocation[] => [
  { ...office, syskey: 5001, t1: 'Head Office, Yangon', t6: 'Pyay Road, Kamayut', n2: 16.8253, n3: 96.1289 },
  { ...office, syskey: 5002, t1: 'Warehouse, Hlaing Tharyar', t6: 'Hlaing River Road', n2: 16.8701, n3: 96.0588 },
  { ...office, syskey: 5003, t1: 'Sales Training Room', t6: 'Pyay Road, Kamayut', n2: 16.8256, n3: 96.1291, n5: 1 },
  { ...branch, syskey: 5004, t1: 'Mandalay Store', t6: '78th Street', n2: 21.9686, n3: 96.0871 },
  { ...branch, syskey: 5005, t1: 'Nay Pyi Taw Store', t6: 'Yarza Thingaha Road', n2: 19.7368, n3: 96.1189 },
]);

/** The places that a phone at the head office finds itself at. */
export function placesAtHeadOffice(world: World): MatchedPlace[] {
  // The address must match to the letter, so of the five rows 5001 and 5003 pass. A row without
  // `n1` gets 0, and keys go out as text.
  return places(world)
    .filter(({ t6 }) => t6 === 'Pyay Road, Kamayut')
    .map(({ syskey, t1, n1 = 0, n2, n3 }) => ({ syskey: String(syskey), t1, n1, n2, n3 }));
}
