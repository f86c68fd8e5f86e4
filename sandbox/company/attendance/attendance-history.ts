import { subDays } from 'date-fns';
import type { InOut, InOutRecord } from '../../../src/records/attendance/attendance.ts';
import { dayText } from '../days.ts';
import { branches } from '../organisations.ts';
import { forgetful, type Person } from '../people.ts';
import { places } from '../places.ts';
import { isOnLeave } from '../requests/leave.ts';
import type { World } from '../world.ts';

/** How many days before today the attendance begins. */
export const daysOfHistory = 42;

type Place = Pick<InOutRecord, 'locationSK' | 't8' | 'n7' | 'n8'>;

/** How a day went: the times as seconds since midnight. */
interface Day {
  In?: number;
  Out?: number;
  place?: Place;
  /** The times were recorded with a photo. */
  hasPhoto?: boolean;
}

const unregistered: Place[] = [
  { locationSK: '0', t8: 'Customer, Bayint Naung Market', n7: '16.862100', n8: '96.106400' },
  { locationSK: '0', t8: 'အောင်မင်္ဂလာ ကားဝင်း', n7: '16.921400', n8: '96.156700' },
];

const at = (hour: number, minute: number, second = 0) => hour * 3600 + minute * 60 + second;

/** Some weeks of times in and out, oldest first. They depend on the day of the week, but on no clock and no chance. */
export function history(world: World): InOutRecord[] {
  const workplaces = new Map(branches.map(({ syskey, place }) => [syskey, registered(world, place)]));
  return Array.from({ length: daysOfHistory + 1 }, (_, index) => {
    const daysAgo = daysOfHistory - index;
    const date = subDays(world.now(), daysAgo);
    const t3 = dayText(date);
    const records = world.company.people.flatMap((person) => {
      const { empSK, daysOff, branch, department } = person;
      // Those who sell are out today even when it is their day off, so that their officer has a team to look at.
      const isOff = daysOff.includes(date.getDay()) && (daysAgo > 0 || department !== 'Sales');
      const isFree = isOff || isOnLeave(world, empSK, t3);
      const day = fixedDay(person, daysAgo) ?? (isFree ? {} : workingDay(person, daysAgo));
      const place = day.place ?? workplaces.get(branch)!;
      const t6 = day.hasPhoto ? person.t2 : '';
      const record = (t5: InOut, time?: number): InOutRecord[] =>
        time ? [{ t1: String(empSK), t2: `A${empSK}`, t3, t4: timeText(time), t5, t6, t9: 'Other', ...place }] : [];
      return [...record('In', day.In), ...record('Out', day.Out)];
    });
    return records.sort((one, other) => (one.t4 < other.t4 ? -1 : 1));
  }).flat();
}

/** The five whom people sign in as have all worked yesterday, and today is still before them. */
function fixedDay({ empSK }: Person, daysAgo: number): Day | undefined {
  if (empSK > forgetful || daysAgo > 1) return undefined;
  return daysAgo === 0 ? {} : { In: at(8, 52, 10), Out: empSK === forgetful ? undefined : at(17, 34, 45) };
}

/** Everybody has every mishap within any 17 days, each on days of their own. Today few have timed out yet. */
function workingDay({ empSK }: Person, daysAgo: number): Day {
  const turn = (empSK * 5 + daysAgo * 3) % 17;
  const spread = (empSK * 7919 + daysAgo * 613) % 1500;
  const usual = { In: at(8, 33) + spread, Out: at(17, 31) + ((spread * 7) % 2400) };
  const late = { ...usual, In: at(9, 6) + spread * 2 };
  const mishaps: Record<number, Day> = {
    0: {},
    2: late,
    5: { In: usual.In },
    8: { ...usual, place: unregistered[daysAgo % 2] },
    11: late,
    14: { ...usual, Out: at(15, 45) + spread * 2 },
    16: { ...usual, Out: at(19, 30) + spread * 2 },
  };
  const day = mishaps[turn] ?? usual;
  if (daysAgo > 0) return day;
  return turn % 7 === 6 ? {} : { ...day, Out: turn === 14 ? at(12, 5) : undefined, hasPhoto: true };
}

function registered(world: World, key: number): Place {
  const place = places(world).find(({ syskey }) => syskey === key);
  if (!place) return unregistered[0];
  return { locationSK: String(key), t8: place.t1, n7: place.n2.toFixed(6), n8: place.n3.toFixed(6) };
}

function timeText(seconds: number): string {
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':');
}
