/*
 * Keeps the class times of all groups in one list, where `n4` tells the group. Reading goes
 * through `entriesOf`, a sorted selection; new entries go through `add`, either one by one or for
 * chosen weekdays between two dates. Weekdays are numbered from 1 for Sunday to 7 for Saturday.
 */
import { addDays, eachDayOfInterval, format, parseISO } from 'date-fns';
import { type ClassScheduleEntry, classScheduleEntry } from '../../../src/records/chat/group-tracking.ts';
import { dayText } from '../../company/days.ts';
import { type Answers, nextKey, store, type World } from '../../company/world.ts';

/** The entries of all timetables. Only the first aid class begins with one. */
export const classes = store((world) => {
  const entries: ClassScheduleEntry[] = [];
  // Mondays, Wednesdays and Fridays, from a week ago to three weeks ahead.
  for (const day of daysOn([2, 4, 6], addDays(world.now(), -7), addDays(world.now(), 21))) {
    // The key is worked out from the entries so far, so each has to be pushed before the next is
    // made.
    entries.push({ ...dated(day), syskey: nextKey(entries, 8001), t3: '09:00', t4: '12:30', n4: 501 });
  }
  return entries;
});

export function timetables(world: World): Answers {
  // `filter` makes a new list, so sorting leaves the stored order alone, but the entries in it are
  // the stored ones.
  const entriesOf = (group: unknown) =>
    classes(world)
      .filter(({ n4 }) => n4 === Number(group))
      .sort((one, other) => (one.t1 + one.t3).localeCompare(other.t1 + other.t3));
  const add = (fields: object) => {
    const { t1, t2, t3, t4, n3, n4 } = classScheduleEntry(fields);
    // The key is new even where the fields bring one.
    const entry = { syskey: nextKey(classes(world), 8001), t1, t2, t3, t4, n3, n4 };
    classes(world).push(entry);
    return entry;
  };

  return {
    'serviceAttendance/readGroupSk': ({ n2 }) => ({ state: entriesOf(n2).length > 0 }),
    'serviceAttendance/readGroupClassTime': ({ n2 }) => listing(entriesOf(n2), 'This group has no schedule.'),
    'serviceAttendance/createSchedule': ({ n1, n2, t4, t5, t6, t8, t9 }) => {
      if (!n2) return listing([], 'The group is not known.');
      // With `t6` as '2,4' this gives the Mondays and Wednesdays, both end dates included.
      const days = daysOn(String(t6).split(',').map(Number), parseISO(String(t4)), parseISO(String(t5)));
      return listing(
        days.map((day) => add({ ...dated(day), t3: t8, t4: t9, n4: n1 })),
        'None of these days lies between the two dates.',
      );
    },
    'serviceAttendance/updateGroupDetail': (body) => {
      const { syskey, t1, t2, t3, t4, n3, n4, n5 } = body;
      if (n5 === 1 && !syskey) return { state: !!add(body) };
      // `n5` chooses the action: 1 adds without a key and changes with one, 3 removes all entries
      // of the group, and any other value removes the one with the key.
      const meant = entriesOf(n4).filter((entry) => n5 === 3 || entry.syskey === syskey);
      // `meant` is a separate list, so removing from the store does not make the loop skip
      // entries.
      for (const entry of meant) {
        if (n5 === 1) Object.assign(entry, { t1, t2, t3, t4, n3 });
        else classes(world).splice(classes(world).indexOf(entry), 1);
      }
      return meant.length > 0 ? { state: true } : { state: false, msgDesc: 'This schedule is gone.' };
    },
  };
}

function listing(dataList: ClassScheduleEntry[], whenEmpty: string) {
  return { state: dataList.length > 0, dataList, msgDesc: dataList.length > 0 ? '' : whenEmpty };
}

function daysOn(weekdays: number[], start: Date, end: Date): Date[] {
  return eachDayOfInterval({ start, end }).filter((day) => weekdays.includes(day.getDay() + 1));
}

function dated(day: Date) {
  return { t1: dayText(day), t2: format(day, 'EEEE').toUpperCase(), n3: day.getDay() + 1 };
}
