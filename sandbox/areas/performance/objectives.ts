/*
 * Keeps work items and to-do entries in memory, and answers the requests that list, save and
 * delete them. Everybody starts with the same nine items, placed in this quarter or the last, and
 * with one to-do entry. Items hang together by key: most point to the owner's objective, and tasks
 * and deals also to a key result. Saving changes the stored objects in place, so later lists show
 * it. An item can be changed by its owner alone, who is taken from the session and not from the
 * request.
 */
import { addDays, addQuarters, endOfQuarter, format, startOfQuarter } from 'date-fns';
import {
  okrItem,
  type OkrItem,
  type OKRPeriod,
  todoItem,
  type TodoItem,
} from '../../../src/records/performance/okr.ts';
import { dayText, today } from '../../company/days.ts';
import { type Answer, type Answers, nextKey, store, type World } from '../../company/world.ts';

/** An item with its owner's key. */
type Item = OkrItem & { n9: number };

/**
 * This status also decides whether an item has a completion day in t6.
 */
const complete = 1;
const prefixes: Record<string, string> = { 1: 'OBJ', 2: 'KR', 3: 'TSK', 4: 'DL', 5: 'KPI' };

/** What everybody works on: type, description, status, target, actual, unit, and how many quarters ago. */
const work: [string, string, number, number, number, number, number][] = [
  ['1', 'Be the supplier that customers recommend', 3, 100, 65, 6, 0],
  ['2', 'Answer every enquiry within a day', 3, 95, 88, 6, 0],
  ['5', 'Customer visits', 3, 40, 27, 5, 0],
  ['3', 'Prepare the quarterly report', 3, 100, 40, 6, 0],
  ['3', 'ဖောက်သည်စာရင်း ပြင်ဆင်ရန်', 2, 120, 0, 0, 0],
  ['3', 'Call back the customers of the trade fair', 5, 25, 9, 5, 0],
  ['3', 'Train the new colleagues', complete, 4, 4, 5, 1],
  ['4', 'Yearly contract with Golden Lotus Hotel', 3, 12000000, 4500000, 1, 0],
  ['4', 'First order of Shwe Taung Stores', complete, 3000, 3200, 2, 1],
];

/** The quarter of today, the one before and the one after. */
function periods(world: World): OKRPeriod[] {
  // The order matters: okrItems picks the quarter by position, with the current one in the middle.
  // In May 2025 the keys are 20251, 20252 and 20253.
  return [-1, 0, 1].map((shift) => {
    const day = addQuarters(world.now(), shift);
    return {
      syskey: Number(format(day, 'yyyyQ')),
      t1: format(day, 'QQQ yyyy'),
      t2: dayText(startOfQuarter(day)),
      t3: dayText(endOfQuarter(day)),
    };
  });
}

export const okrItems = store((world): Item[] => {
  const quarters = periods(world);
  return world.company.people.flatMap(({ empSK, userId, userName }, place) => {
    // Each person gets a block of nine keys: 1 to 9 for the first, 10 to 18 for the second.
    const first = place * work.length + 1;
    return work.map(([n4, t2, n7, n1, n3, unit, ago], index) => {
      // An item of this quarter has ago 0 and takes quarters[1]; one of the last quarter takes
      // quarters[0].
      const { syskey: n12, t2: t3, t3: t4 } = quarters[1 - ago];
      const syskey = first + index;
      // These rest on the order of the work list: the objective comes first and has no parent, and
      // the key result second. From the fourth entry on, items name both; the KPI in third place
      // names the objective alone.
      const parents = { n8: index > 0 ? first : 0, n10: index > 2 ? first + 1 : 0 };
      const figures = { n1, n2: unit, n3, n5: unit, n6: 4, n11: 0 };
      const days = { n12, t3, t4, t6: n7 === complete ? t4 : '' };
      return {
        ...okrItem({
          syskey,
          t1: idOf(n4, syskey),
          t2,
          n4,
          n7,
          ...parents,
          ...figures,
          ...days,
          empName: userName,
          empId: userId,
        }),
        n9: empSK,
      };
    });
  });
});

export const todos = store((world): TodoItem[] =>
  world.company.people.map(({ empSK }, place) => ({
    syskey: place + 1,
    t1: 'Send the price list to the new customer',
    n1: empSK,
    n2: 0,
    t2: format(addDays(world.now(), 1), 'dd MMM yyyy'),
    t3: '14:30',
    t4: 'Medium',
  })),
);

/** Objectives, key results, KPIs, tasks and deals, and the to-do entries. */
export function objectives(world: World): Answers {
  // The type is turned into text because items hold it as text, while the owner's key must match
  // as it is.
  const own = (empSK: unknown, type: unknown) =>
    okrItems(world).filter(({ n4, n9 }) => n9 === empSK && n4 === String(type));
  const namesOf =
    (type: number): Answer =>
    ({ empSK }) =>
      own(empSK, type).map(({ syskey, t2 }) => ({ syskey, t2 }));

  // In getOKRList, n7 narrows just types 3 and 4. Dates keep whatever overlaps the range: an item
  // from 20250401 to 20250630 is found for 20250615 to 20250715.
  return {
    'serviceOKR/getSetUplist': () => ({ data: periods(world) }),
    'serviceOKR/getObjectiveList': namesOf(1),
    'serviceOKR/getKeyResultList': namesOf(2),
    'serviceOKR/getOKRList': ({ empSK, mstatus, n7, fromdate, todate }) => ({
      datalist: own(empSK, mstatus)
        .filter((item) => !n7 || !['3', '4'].includes(item.n4) || item.n7 === n7)
        .filter(({ t3, t4 }) => !fromdate || (t3 <= String(todate) && t4 >= String(fromdate))),
    }),
    'serviceOKR/saveOKR': ({ sessionID: _, ...sent }, { person }) => {
      const items = okrItems(world);
      const before = items.find(({ syskey }) => syskey === sent['syskey']);
      // A key that is sent must belong to an item of this person, so an unknown key is refused
      // too. Without a key, a new item is made.
      if (!person || (sent['syskey'] && before?.n9 !== person.empSK)) return { state: false };
      // Later spreads win: fields that were not sent keep their old values, and the names always
      // come from the session.
      const item = {
        ...okrItem({ ...before, ...sent, empName: person.userName, empId: person.userId }),
        n9: person.empSK,
      };
      // A completed item keeps its day without dashes, 2025-06-30 as 20250630, or gets today if it
      // has none. Any other status clears the day.
      item.t6 = item.n7 === complete ? item.t6.replaceAll('-', '') || today(world) : '';
      const syskey = nextKey(items);
      // A new item gets its key and the ID made from it last, over anything that was sent for
      // them.
      if (before) Object.assign(before, item);
      else items.unshift({ ...item, syskey, t1: idOf(item.n4, syskey) });
      return { state: true };
    },

    'serviceDailyLog/getToDoList': ({ n1, start, end }) => ({
      arr: todos(world)
        .filter((entry) => entry.n1 === n1)
        .slice(Number(start) - 1, Number(end))
        .map((entry) => ({ ...entry, complete: entry.n2, priority: entry.t4.toLowerCase() })),
    }),
    'serviceDailyLog/saveToDoList': ({ syskey, t1, t2, t3, t4, n1, n2 }) => {
      const entries = todos(world);
      // A missing or zero key gets the next free one. A key that is sent but not known is kept,
      // and the entry is added under it.
      const entry = todoItem({ syskey: syskey || nextKey(entries), t1, t2, t3, t4, n1, n2 });
      const before = entries.find((known) => known.syskey === syskey);
      if (before) Object.assign(before, entry);
      else entries.push(entry);
      return { state: true };
    },
    'serviceDailyLog/deleteToDoList': ({ syskey }) => {
      const place = todos(world).findIndex((entry) => entry.syskey === syskey);
      // The check is needed because splice(-1, 1) would remove the last entry.
      if (place >= 0) todos(world).splice(place, 1);
      return { state: place >= 0 };
    },
  };
}

/**
 * Type 3 with key 4 gives TSK-0004; keys of more than four digits are kept whole.
 */
function idOf(type: string, syskey: number): string {
  return `${prefixes[type]}-${String(syskey).padStart(4, '0')}`;
}
