import { format, subDays } from 'date-fns';
import type { LatestRecord, TrackingRecord } from '../../src/records/locations.ts';
import type { Person } from './people.ts';
import { store, type World } from './world.ts';

const tracks = store(
  (world) => new Map(world.company.people.map((person) => [person.empSK, activities(person, world.now())])),
);

/** The activities in somebody's daily log, latest first. */
export function tracksOf(world: World, empSK: unknown): TrackingRecord[] {
  return tracks(world).get(Number(empSK)) ?? [];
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

/** Where somebody who sells has been in the last days, latest first: the activity of this moment has not ended. */
function activities({ department }: Person, now: Date): TrackingRecord[] {
  if (department !== 'Sales') return [];
  const stops = [
    { place: 'Sule Pagoda Road', hour: 15, latitude: 16.7743, longitude: 96.1588 },
    { place: 'Hledan Market', hour: 13, latitude: 16.8245, longitude: 96.1301 },
    { place: 'လှိုင်သာယာ စက်မှုဇုန်', hour: 11, latitude: 16.8701, longitude: 96.0588 },
    { place: 'Head Office, Yangon', hour: 9, latitude: 16.8253, longitude: 96.1289 },
  ];
  return Array.from({ length: 7 }, (_, day) =>
    stops.map(({ place, hour, latitude, longitude }, index): TrackingRecord => {
      const date = format(subDays(now, day), 'yyyyMMdd');
      const goesOn = day === 0 && index === 0;
      const next = stops[index - 1];
      const time = (late: number) => `${((hour + late + 11) % 12) + 1}:05 ${hour + late < 12 ? 'AM' : 'PM'}`;
      return {
        t1: date,
        t2: goesOn ? '' : date,
        t3: time(0),
        t6: index === 1 ? 'Talked about the new price list<br>ဈေးနှုန်းစာရင်း ပေးခဲ့သည်' : 'Visit',
        t7: place,
        t15: goesOn ? '' : index === 2 ? next.place : place,
        t13: time(0),
        t14: goesOn ? '' : time(1),
        n2: hour === 9 ? 1 : 0,
        n9: latitude,
        n10: longitude,
        n11: goesOn ? 0 : index === 2 ? next.latitude : latitude,
        n12: goesOn ? 0 : index === 2 ? next.longitude : longitude,
      };
    }),
  ).flat();
}
