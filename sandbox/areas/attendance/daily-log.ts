/*
 * Answers requests about daily logs, calendar imports and the My Day page out of the data held in
 * the world. Saving goes through saveDailyLog, while reading and deleting work on the list from
 * dailyLogs, so an entry saved by one request shows up in the next. A week is put together at
 * reading time from two sources, attendance times and daily logs, both brought into one row shape
 * by myDayRow. Calendar items are first compared with the logs already stored and then saved as
 * logs of their own kind.
 */
import { format, parse, subDays } from 'date-fns';
import type { InOutRecord } from '../../../src/records/attendance/attendance.ts';
import {
  type CalendarImportItem,
  entryKinds,
  type MyDayRow,
  myDayRow,
} from '../../../src/records/attendance/daily-log.ts';
import { homeTiles, myDayFooter } from '../../company/access/menus.ts';
import { attendance, attendanceRules, lastRecord } from '../../company/attendance/attendance.ts';
import { dailyLogs, dailyLogTypes, saveDailyLog } from '../../company/attendance/daily-logs.ts';
import { dayText } from '../../company/days.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

/** Everybody's daily log, their weeks, and what My Day asks beside. */
export function dailyLog(world: World): Answers {
  // The three maps share no operation name, so the order of the spreads does not matter. A name
  // used twice would silently take the later handler.
  return { ...entries(world), ...calendar(world), ...myDay(world) };
}

function entries(world: World): Answers {
  return {
    'serviceAttendance/readbyDailylogtypevantor': () => ({ state: true, dataList: dailyLogTypes }),
    'serviceAttendance/saveDailyLog': (body) => {
      const saved = saveDailyLog(world, body);
      return saved
        ? { state: true, syskey: saved.syskey, msgDesc: 'Saved successfully.' }
        : { state: false, msgDesc: 'This entry cannot be changed any more.' };
    },
    'serviceAttendance/saveDailyLogwithBatch': ({ n1, datalist }) => {
      // The outer n1 is spread in after the entry's own fields, so the whole batch is saved under
      // one employee even where an entry carries another n1.
      for (const entry of datalist as object[]) saveDailyLog(world, { ...entry, n1 });
      return { state: true };
    },
    'serviceAttendance/deleteDailyLog': ({ syskey, empSK }) => {
      // Key, owner and an n19 of 1 must match together, and by strict equality, so a key sent as
      // text finds nothing.
      const index = dailyLogs(world).findIndex((log) => log.syskey === syskey && log.n1 === empSK && log.n19 === 1);
      // Without this return an index of -1 would make splice remove the last log of the list.
      if (index < 0) return { state: false, msgDesc: 'This entry cannot be deleted any more.' };
      dailyLogs(world).splice(index, 1);
      return { state: true, msgDesc: 'Deleted successfully.' };
    },
  };
}

/** An event of a phone's calendar is taken once, however often it comes. */
function calendar(world: World): Answers {
  // Titles are compared without the '$%' marks and in lower case, so 'Team $%Call' and 'team call'
  // count as the same.
  const plain = (title: string) => title.replaceAll('$%', '').toLowerCase();
  const newItems = ({ n1, arr }: Body) => {
    const known = dailyLogs(world).filter((log) => log.n1 === n1 && log.n8 === entryKinds.calendar);
    return (arr as CalendarImportItem[]).filter(
      (item) => !known.some(({ t1, t3, t6 }) => t1 === item.t5 && t3 === item.t4 && plain(t6) === plain(item.t1)),
    );
  };
  return {
    'serviceDailyLog/checkCalendarEvent': (body) => ({ state: true, arr: newItems(body) }),
    'serviceDailyLog/insertCalendarEvent': (body) => {
      for (const { t1, t2, t3, t4, t5, t6, t7 } of newItems(body)) {
        // The item's fields change names on the way into a log: its t5 becomes t1 and its t4
        // becomes t3. newItems compares by this same mapping, so the two must change together or a
        // repeated import is no longer recognised.
        const times = { t1: t5, t2: t7, t3: t4, t4: t6, n13: Number(t3) };
        saveDailyLog(world, { n1: body['n1'], n8: entryKinds.calendar, t6: t1, t7: t2, ...times });
      }
      return { state: true };
    },
    'serviceLog/insertlogwithstring': () => ({ state: true }),
  };
}

function myDay(world: World): Answers {
  const olderMenus: Answer = ({ admin }) => ({ menuList: homeTiles(!!admin), footerList: [myDayFooter] });
  return {
    'serviceAttendance/readMyDay': ({ t1, n1 }) => ({ state: true, dataList1: week(world, Number(t1), Number(n1)) }),
    'serviceAttendance/readLasttRecord': ({ empSK }) => {
      // The day and the kind swap names here: the reply has the kind in t3 and the day in t5,
      // while readLasttRecordFlag passes the record on with its own names.
      const { t1, t2, t3: day, t5: kind } = lastRecord(world, empSK);
      // The last In by list order gives the coordinates, even when the last record is an Out.
      // Somebody without an In gets 0 for both.
      const timeIn = attendance(world).findLast((time) => time.t1 === String(empSK) && time.t5 === 'In');
      return { state: true, t1, t2, t3: kind, t5: day, inlat: Number(timeIn?.n7 ?? 0), inlng: Number(timeIn?.n8 ?? 0) };
    },
    'serviceAttendance/readLasttRecordFlag': ({ empSK }) => lastRecord(world, empSK),
    'serviceAttendance/gettimeout': () => {
      const { shifttimeoutflag, shifttimeout } = attendanceRules(world);
      return { shifttimeoutflag, end: shifttimeout };
    },
    'servicemenu/getMenuList1': (_, { person }) => ({ menuList: homeTiles(!!person?.admin), footer: [myDayFooter] }),
    'serviceLogin/getMenuList1': olderMenus,
    'serviceLogin/getMenuList': olderMenus,
  };
}

/** Weeks are counted back from today, and this one also holds what is to come. */
function week(world: World, empSK: number, weeksAgo: number): MyDayRow[] {
  // Both ends belong to the week, seven days in total. If today is the 20th, weeksAgo 0 gives the
  // 14th to the 20th and weeksAgo 1 the 7th to the 13th. The days are compared as text below, so
  // their format has to sort by date.
  const [first, last] = [6, 0].map((days) => dayText(subDays(world.now(), 7 * weeksAgo + days)));
  // The key is the position in the whole attendance list, counted from 1 before other employees'
  // times are dropped, so two times never share one.
  const times = attendance(world).flatMap((time, index) => (time.t1 === String(empSK) ? timeRow(time, index + 1) : []));
  const logs = dailyLogs(world).filter(({ n1 }) => n1 === empSK);
  return [...times, ...logs.map(myDayRow)].filter(({ t1 }) => t1 >= first && (weeksAgo === 0 || t1 <= last));
}

function timeRow({ t1, t3, t4, t5, t6, t8, n7, n8 }: InOutRecord, syskey: number): MyDayRow {
  // Seconds are cut off before parsing, so '13:05:30' becomes '1:05 PM'. The 0 only lends a date,
  // which the output format does not show.
  const time = format(parse(t4.slice(0, 5), 'HH:mm', 0), 'h:mm a');
  const stamp =
    t5 === 'In'
      ? { t2: time, locationin: t8, inlat: n7, inlng: n8 }
      : { t4: time, locationout: t8, outlat: n7, outlng: n8 };
  // A time fills either the in or the out fields, so coming and going on one day make two rows.
  return myDayRow({ syskey, n1: t1, n17: 0, t1: t3, t5, t7: t6, ...stamp });
}
