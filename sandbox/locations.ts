import { format, subDays } from 'date-fns';
import type { CheckinLocation, LatestRecord, LocationType, TrackingRecord } from '../src/records/locations.ts';
import type { Person } from './company.ts';
import type { Answer, Answers, Body, Sandbox } from './sandbox.ts';

const home: LocationType = { syskey: 203652, t1: 'Home' };

const types: LocationType[] = [
  { syskey: 203650, t1: 'Office' },
  { syskey: 203651, t1: 'Branch' },
  home,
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

const firstPlaces: CheckinLocation[] = [
  { ...office, syskey: 5001, t1: 'Head Office, Yangon', t6: 'Pyay Road, Kamayut', n2: 16.8253, n3: 96.1289 },
  { ...office, syskey: 5002, t1: 'Warehouse, Hlaing Tharyar', t6: 'Hlaing River Road', n2: 16.8701, n3: 96.0588 },
  { ...office, syskey: 5003, t1: 'Sales Training Room', t6: 'Pyay Road, Kamayut', n2: 16.8256, n3: 96.1291, n5: 1 },
];

/** The registered places, and where employees have been. */
export function locations(sandbox: Sandbox): Answers {
  const places = structuredClone(firstPlaces);
  let lastKey = places.at(-1)!.syskey;
  const tracks = new Map(sandbox.company.people.map((person) => [person.empSK, activities(person, sandbox.now())]));
  const tracksOf = (empSK: unknown) => tracks.get(Number(empSK)) ?? [];

  const save = (place: Pick<CheckinLocation, 't1' | 't6' | 'n1' | 'n2' | 'n3' | 'n4' | 'n5'>, syskey: unknown) => {
    const today = format(sandbox.now(), 'yyyyMMdd');
    const t7 = types.find((type) => type.syskey === place.n1)?.t1 ?? '';
    const known = places.find((other) => other.syskey === Number(syskey));
    if (known) Object.assign(known, place, { t6: place.t6 ?? known.t6, t7, modifieddate: today });
    else places.push({ ...place, t7, syskey: ++lastKey, createdate: today, modifieddate: today });
    return { state: true, msgDesc: 'Saved successfully.' };
  };
  const saveHome: Answer = (body, { person }) => {
    person!.hasHome = true;
    return save(placeIn(body, 0), 0);
  };

  return {
    'serviceAttendance/getLocation': () => ({ state: true, dataList: places }),
    'serviceAdmin/getLocationDataAdmin': ({ searchVal }) => {
      const wanted = String(searchVal).trim().toLowerCase();
      const dataList = places.filter(({ t1 }) => t1.toLowerCase().includes(wanted));
      return { state: true, dataList, totalCount: dataList.length };
    },
    'serviceAttendance/readType1': () => ({ state: true, datalist: types }),
    'serviceAttendance/readLocation': ({ t1, t2 }) => {
      const place = places.find(({ n2, n3 }) => n2 === Number(t1) && n3 === Number(t2));
      return place ? { ...place, t9: place.t7 } : { syskey: 0 };
    },
    'serviceAttendance/saveLocation': (body) => save(placeIn(body, body['t2']), body['syskey']),
    'serviceAttendance/deleteLocation': ({ syskey }) => {
      const index = places.findIndex((place) => place.syskey === syskey);
      if (index < 0) return { state: false, msgDesc: 'This location does not exist any more.' };
      places.splice(index, 1);
      return { state: true, msgDesc: 'Deleted successfully.' };
    },

    'serviceLocationWFH/getlocationtype': () => home,
    'serviceLocationWFH/savelocation': saveHome,
    'serviceLocationWTF/getlocationtype': () => [home],
    'serviceLocationWTF/savelocation': saveHome,

    'serviceAttendance/saveDailyLog': (body) => {
      tracksOf(body['n1']).unshift(body as unknown as TrackingRecord);
      return { state: true };
    },
    'serviceAttendance/readTrackingRecord': ({ n1, start, size, t2, t3 }) => {
      const found = tracksOf(n1).filter(({ t1 }) => t1 >= String(t2) && t1 <= String(t3));
      const datalist = found.slice(Number(start) - 1, Number(size));
      return { state: found.length > 0, datalist, totalCount: found.length };
    },
    'serviceAttendance/getLatestRecordList': ({ n1 }) => ({
      state: true,
      dataList: tracksOf(n1)
        .slice(0, 5)
        .map(({ t7, n2, n9, n10 }): LatestRecord => ({ t4: t7, n2, n7: n9, n8: n10 })),
    }),
    'serviceAttendance/getRouteTrackList': ({ n1, t1 }) => ({
      state: true,
      datalist: tracksOf(n1)
        .filter((activity) => activity.t1 === t1)
        .reverse(),
    }),
    'serviceAttendance/readLasttRecord': ({ empSK }) => {
      const [last] = tracksOf(empSK);
      return { state: true, inlat: last?.n9 ?? 0, inlng: last?.n10 ?? 0 };
    },
  };
}

function placeIn({ t1, t6, n1, n2, n3, n4 }: Body, n5: unknown) {
  const [type, latitude, longitude, allowance] = [n1, n2, n3, n4].map(Number);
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
