/*
 * Keeps one list of log entries for the whole company and fills it with events, sales visits and
 * class check-ins dated back from the world's present day. Starting entries and saved ones pass
 * through the same completion step, which drops unknown fields and adds the names and the type.
 * New entries go to the front, so the starting ones are added oldest first. Saving and deciding
 * change the stored object in place, and an entry can be changed by its owner only until it is
 * decided.
 */
import { subDays } from 'date-fns';
import {
  type DailyLogEntry,
  type DailyLogType,
  dailyLogEntry,
  entryKinds,
} from '../../../src/records/attendance/daily-log.ts';
import { dayText, today } from '../days.ts';
import type { Person } from '../people.ts';
import { nextKey, store, type World } from '../world.ts';

export const dailyLogTypes: DailyLogType[] = [
  { syskey: 1, t2: 'Office Work' },
  { syskey: 2, t2: 'Customer Visit' },
  { syskey: 3, t2: 'Meeting' },
  { syskey: 4, t2: 'Onsite In' },
  { syskey: 5, t2: 'Onsite Out' },
];

/** An entry as the server keeps it. An event waits for its owner's officer while `n19` is 1. */
export type DailyLog = DailyLogEntry & { empName: string; n17: 1 };

type Fields = Partial<DailyLogEntry>;

/** Everybody's events, check-ins and calendar events; the last one that was made comes first. */
export const dailyLogs = store((world) => {
  const logs: DailyLog[] = [];
  // `events` is declared further down, so this callback must not run before the module has loaded.
  // An event without `n19` counts as waiting.
  for (const { n1, ago, n19 = 1, ...fields } of events) {
    const day = dayText(subDays(world.now(), ago));
    const times = { t1: day, t2: day, t11: day, t13: fields.t3, t14: fields.t4 };
    // A decided event bears the name of its owner's officer, so both the owner and that officer
    // must exist in the company.
    const approveby = n19 === 1 ? '' : world.company.person(world.company.person(n1)!.officer)!.userName;
    // `add` sets `n19` to 1 on whatever it gets, so the decision has to be written onto the
    // returned entry, which is the object in the list.
    Object.assign(add(world, logs, { n1, n8: entryKinds.event, n15: 1, ...times, ...fields }), { n19, approveby });
  }
  for (const person of world.company.people) {
    // The visits come latest first and `add` puts each in front, so they are reversed to end up
    // latest first again.
    for (const visit of visits(person, world.now()).reverse()) add(world, logs, visit);
  }
  // These are already latest first and go to the end with keys of their own from 2001, apart from
  // the 3001 range that `add` asks for.
  logs.push(...classCheckIns(world.now()).map((fields, index) => complete(world, { ...fields, syskey: 2001 + index })));
  return logs;
});

/** Saves an entry as its owner sends it. Nothing is saved of one that is gone, decided or somebody else's. */
export function saveDailyLog(world: World, sent: object): DailyLog | undefined {
  const logs = dailyLogs(world);
  const { syskey, n1 } = dailyLogEntry(sent);
  // An entry without a key is new; any other has to match a stored one, and undefined tells the
  // caller that none did.
  if (!syskey) return add(world, logs, sent);
  const stored = logs.find((log) => log.syskey === syskey && log.n1 === n1 && log.n19 === 1);
  // Fields that were not sent keep their stored values. Completing the merged entry renews what is
  // derived: changing `n2` from 1 to 3 turns the type from Office Work into Meeting.
  return stored && Object.assign(stored, complete(world, { ...stored, ...sent }));
}

/** Approves (2) or rejects (3) an entry. False when there is none of that key. */
export function decideDailyLog(world: World, syskey: unknown, n19: number, decider: Person): boolean {
  const stored = dailyLogs(world).find((log) => log.syskey === Number(syskey));
  // Once `n19` is no longer 1, `saveDailyLog` doesn't find the entry any more, which closes it to
  // its owner.
  if (stored) Object.assign(stored, { n19, approveby: decider.userName });
  return !!stored;
}

function add(world: World, logs: DailyLog[], sent: Fields): DailyLog {
  // The order of the spread matters: a sent `t11` replaces today, but a sent key or `n19` is
  // overridden.
  const log = complete(world, { t11: today(world), ...sent, syskey: nextKey(logs, 3001), n19: 1 });
  logs.unshift(log);
  return log;
}

/**
 * `n1` must be the key of a person, or reading the names throws. The names and the type are
 * written last, so they replace any that were sent, and an `n2` that matches no type gives an
 * empty one.
 */
function complete(world: World, sent: Fields): DailyLog {
  const known = Object.entries(dailyLogEntry(sent)).filter(([field]) => field in dailyLogEntry.fields);
  const entry = Object.fromEntries(known) as DailyLogEntry;
  const { userId, userName } = world.company.person(entry.n1)!;
  const type = dailyLogTypes.find(({ syskey }) => syskey === entry.n2)?.t2 ?? '';
  return { ...entry, userId, userName, empName: userName, type, n17: 1 };
}

/** The events that the sandbox starts with, oldest first; `ago` counts days. */
const events: (Fields & { ago: number })[] = [
  { n1: 1003, ago: 16, t3: '10:00 AM', t4: '12:00 PM', n2: 3, n19: 2, t6: 'Planned the quarter with the team' },
  { n1: 1003, ago: 10, t3: '9:00 AM', t4: '5:30 PM', n13: 1, n2: 2, n19: 3, t6: 'Trade fair in Bago' },
  { n1: 1005, ago: 9, t3: '1:00 PM', t4: '4:00 PM', n2: 1, n19: 2, t6: 'Closed the books of the month' },
  { n1: 1001, ago: 4, t3: '10:00 AM', t4: '11:30 AM', n2: 3, n19: 2, t6: 'Interviews for the warehouse' },
  { n1: 1003, ago: 3, t3: '4:15 PM', t4: '5:15 PM', n2: 1, n19: 2, t6: 'Wrote the weekly report' },
  { n1: 1004, ago: 2, t3: '4:30 PM', t4: '5:30 PM', n2: 1, t6: 'ဖောက်သည်စာရင်း ပြင်ဆင်ခဲ့သည်' },
  { n1: 1002, ago: 1, t3: '4:30 PM', t4: '5:15 PM', n2: 3, t6: 'Went through the targets' },
  { n1: 1003, ago: 1, t3: '4:15 PM', t4: '5:00 PM', n2: 3, t6: 'Price list for next month<br>Samples to order' },
  { n1: 1005, ago: 0, t3: '9:00 AM', t4: '10:00 AM', n2: 1, t6: 'Checked the travel claims' },
];

/** Where somebody who sells has been in the last days, latest first: the visit of this moment has not ended. */
function visits({ empSK, department }: Person, now: Date): Fields[] {
  if (department !== 'Sales') return [];
  const stops = [
    { place: 'Sule Pagoda Road', hour: 15, latitude: 16.7743, longitude: 96.1588 },
    { place: 'Hledan Market', hour: 13, latitude: 16.8245, longitude: 96.1301 },
    { place: 'လှိုင်သာယာ စက်မှုဇုန်', hour: 11, latitude: 16.8701, longitude: 96.0588 },
    { place: 'Head Office, Yangon', hour: 9, latitude: 16.8253, longitude: 96.1289 },
  ];
  // Seven days with four stops make 28 visits for each person in Sales, from today backwards.
  return Array.from({ length: 7 }, (_, day) =>
    stops.map(({ place, hour, latitude, longitude }, index): Fields => {
      const date = dayText(subDays(now, day));
      // Gives the clock time `late` hours after the start in twelve-hour form. For hour 11,
      // `time(0)` is 11:05 AM and `time(1)` is 12:05 PM; hour 13 gives 1:05 PM.
      const time = (late: number) => `${((hour + late + 11) % 12) + 1}:05 ${hour + late < 12 ? 'AM' : 'PM'}`;
      // The visit of 11 o'clock ends at Hledan Market, the next stop of the day, so one visit a
      // day has different places for its start and end.
      const last = stops[index === 2 ? 1 : index];
      const end = { t2: date, t4: time(1), t14: time(1), t15: last.place, n11: last.latitude, n12: last.longitude };
      return {
        n1: empSK,
        n2: hour === 9 ? 1 : 2,
        n8: entryKinds.checkIn,
        n15: 2,
        t11: date,
        t1: date,
        t3: time(0),
        t13: time(0),
        t7: place,
        n9: latitude,
        n10: longitude,
        ...(day === 0 && index === 0 ? {} : end),
        t6: index === 1 ? 'Talked about the new price list<br>ဈေးနှုန်းစာရင်း ပေးခဲ့သည်' : 'Visit',
      };
    }),
  ).flat();
}

/** Who came to the first aid class in the last weeks, latest first. Now and then somebody checks in from elsewhere. */
function classCheckIns(now: Date): Fields[] {
  const room = { t7: 'Sales Training Room', n9: 16.8256, n10: 96.1291 };
  const elsewhere = [{ t7: 'Hledan Junction', n9: 16.8301, n10: 96.1342 }, { t7: 'Unknown Location' }];
  // The 22 lessons lie two days apart, from 8 to 50 days ago. In every fifth, beginning with the
  // third, the first of the three people is missing.
  return Array.from({ length: 22 }, (_, lesson) =>
    [1005, 1004, 1003].slice(lesson % 5 === 2 ? 1 : 0).map((n1, index): Fields => {
      const day = dayText(subDays(now, 8 + 2 * lesson));
      // The minutes run from 55 down to 55 - 8 - 3 = 44, so they always have two digits, and
      // within a lesson the latest comes first.
      const time = `8:${55 - 4 * index - (lesson % 4)} AM`;
      // Only 1004 strays, in two lessons out of four: `at` gives the junction for remainder 0, the
      // place without coordinates for 1 and undefined for 2 and 3, which falls back to the room.
      const place = (n1 === 1004 && elsewhere.at(lesson % 4)) || room;
      return {
        n1,
        n8: entryKinds.checkIn,
        n15: 2,
        n16: 501,
        n19: 1,
        t6: 'First Aid Training',
        t11: day,
        t1: day,
        t3: time,
        t13: time,
        ...place,
        t2: day,
        t4: '12:30 PM',
        t14: '12:30 PM',
        t15: room.t7,
        n11: room.n9,
        n12: room.n10,
      };
    }),
  ).flat();
}
