import { type ShiftDefinition, shiftDefinition } from '../../../src/records/administration/administration.ts';
import { type Answers, nextKey, store, type World } from '../../company/world.ts';

const shiftList = store((): ShiftDefinition[] => [
  { syskey: 71, t1: 'OF', t2: 'Office', t3: '09:00', t4: '17:30', n1: 7, n5: 30, n2: 1, n15: 0 },
  { syskey: 72, t1: 'WH', t2: 'Warehouse, early', t3: '7:15', t4: '15:45', n1: 7, n5: 50, n2: 0, n15: 45 },
  { syskey: 73, t1: 'ST', t2: 'Store, late', t3: '12:35 PM', t4: '9:00 PM', n1: 7, n5: 30, n2: 1, n15: 5 },
]);

/** From Sunday on. */
const dayCodes = ['Sun', 'Mon', 'Tue', 'Wes', 'Thu', 'Fri', 'Sat'];

/** The tenant's shifts, and everybody's working week. */
export function shifts(world: World): Answers {
  return {
    'serviceShift/getRosterList': (_, { person }) => ({
      state: true,
      dataList: [1, 2, 3, 4, 5, 6, 0].map((day) => ({
        t4: dayCodes[day],
        t3: person?.daysOff.includes(day) ? '-' : '09:00 AM - 05:30 PM',
      })),
    }),
    'serviceShift/getShiftList': () => ({ state: true, dataList: shiftList(world) }),
    'serviceShift/saveShift': ({ syskey, t1, t2, t3, t4, n1, n5, n2, n15 }) => {
      const all = shiftList(world);
      const shift = shiftDefinition({ syskey: syskey ?? nextKey(all), t1, t2, t3, t4, n1, n5, n2, n15 });
      if (all.some((other) => other.t1 === shift.t1 && other.syskey !== shift.syskey)) {
        return { state: false, msgDesc: 'Another shift has this code.' };
      }
      const stored = all.find((other) => other.syskey === shift.syskey);
      if (stored) Object.assign(stored, shift);
      else all.push(shift);
      return { state: true };
    },
    'serviceShift/deleteShift': ({ syskey }) => {
      const place = shiftList(world).findIndex((shift) => shift.syskey === Number(syskey));
      if (place < 0) return { state: false, msgDesc: 'This shift does not exist any more.' };
      shiftList(world).splice(place, 1);
      return { state: true };
    },
  };
}
