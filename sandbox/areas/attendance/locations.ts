/*
 * Keeps the registered places of a world and reads back where employees have been. Ordinary and
 * home places are saved by the same inner function, which either updates a stored place or adds
 * one, after placeIn has turned the request's loose fields into numbers and text. Tracking
 * requests only read, and leave the choice of positions to the tracks module.
 */
import type { CheckinLocation } from '../../../src/records/attendance/locations.ts';
import { latestPositions, routeOf, tracksOf } from '../../company/attendance/tracks.ts';
import { today } from '../../company/days.ts';
import { homeType, places, placeTypes } from '../../company/places.ts';
import { type Answer, type Answers, type Body, nextKey, type World } from '../../company/world.ts';

/** The registered places, and where employees have been. */
export function locations(world: World): Answers {
  // A syskey that matches no stored place means a new one, which then gets the next free key. The
  // key goes back as text in msgCode in both cases.
  const save = (place: Pick<CheckinLocation, 't1' | 't6' | 'n1' | 'n2' | 'n3' | 'n4' | 'n5'>, syskey: unknown) => {
    const day = today(world);
    // The type's text is copied into the place, so it is looked up again at each save. An unknown
    // type gives an empty text.
    const t7 = placeTypes.find((type) => type.syskey === place.n1)?.t1 ?? '';
    const known = places(world).find((other) => other.syskey === Number(syskey));
    const key = known?.syskey ?? nextKey(places(world));
    // Object.assign copies undefined values too, so a t6 that was not sent has to be replaced by
    // the stored one or it would be lost. The createdate stays as it was.
    if (known) Object.assign(known, place, { t6: place.t6 ?? known.t6, t7, modifieddate: day });
    else places(world).push({ ...place, t7, syskey: key, createdate: day, modifieddate: day });
    return { state: true, msgCode: String(key), msgDesc: 'Saved successfully.' };
  };
  // Needs a signed-in person, who is marked as having a home. The home is saved with key 0 and
  // flag 0.
  const saveHome: Answer = (body, { person }) => {
    person!.hasHome = true;
    return save(placeIn(body, 0), 0);
  };

  return {
    'serviceAttendance/getLocation': () => ({ state: true, dataList: places(world) }),
    'serviceAdmin/getLocationDataAdmin': ({ searchVal }) => {
      // An empty search text is contained in any name, so it lists the whole register.
      const wanted = String(searchVal).trim().toLowerCase();
      const dataList = places(world).filter(({ t1 }) => t1.toLowerCase().includes(wanted));
      return { state: true, dataList, totalCount: dataList.length };
    },
    'serviceAttendance/readType1': () => ({ state: true, datalist: placeTypes }),
    'serviceAttendance/readLocation': ({ t1, t2 }) => {
      // Both coordinates must be exactly equal; a nearby place is not found, and the answer is
      // then a syskey of 0.
      const place = places(world).find(({ n2, n3 }) => n2 === Number(t1) && n3 === Number(t2));
      return place ? { ...place, t9: place.t7 } : { syskey: 0 };
    },
    'serviceAttendance/saveLocation': (body) => save(placeIn(body, body['t2']), body['syskey']),
    'serviceAttendance/deleteLocation': ({ syskey }) => {
      const index = places(world).findIndex((place) => place.syskey === syskey);
      if (index < 0) return { state: false, msgDesc: 'This location does not exist any more.' };
      places(world).splice(index, 1);
      return { state: true, msgDesc: 'Deleted successfully.' };
    },

    'serviceLocationWFH/getlocationtype': () => homeType,
    'serviceLocationWFH/savelocation': saveHome,
    'serviceLocationWTF/getlocationtype': () => [homeType],
    'serviceLocationWTF/savelocation': saveHome,

    'serviceAttendance/readTrackingRecord': ({ n1, start, size, t2, t3 }) => {
      // Days are compared as text, and both t2 and t3 belong to the range.
      const found = tracksOf(world, n1).filter(({ t1 }) => t1 >= String(t2) && t1 <= String(t3));
      // `size` is the number of the last row, not a row count: start 11 and size 20 give slice(10,
      // 20), rows 11 to 20. The total is counted before the cut.
      const datalist = found.slice(Number(start) - 1, Number(size));
      return { state: found.length > 0, datalist, totalCount: found.length };
    },
    'serviceAttendance/getLatestRecordList': ({ n1 }) => ({
      state: true,
      dataList: latestPositions(world, n1),
    }),
    'serviceAttendance/getRouteTrackList': ({ n1, t1 }) => ({
      state: true,
      datalist: routeOf(world, n1, t1),
    }),
  };
}

function placeIn({ t1, t6, n1, n2, n3, n4 }: Body, n5: unknown) {
  const [type, latitude, longitude, allowance] = [n1, n2, n3, n4].map(Number);
  // Whatever does not convert to 1, a missing value included, becomes 0.
  const flag = Number(n5) === 1 ? 1 : 0;
  return {
    t1: String(t1),
    t6: t6 as string | undefined,
    n1: type,
    n2: latitude,
    n3: longitude,
    n4: allowance,
    n5: flag,
  } as const;
}
