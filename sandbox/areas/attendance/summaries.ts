/*
 * Turns people's standing today into attendance counts and into the lists of names behind them. A
 * request first picks its people, by organisation or as the reports of an officer, then has a
 * standing worked out for each, and finally sifts these with the predicates in `is`. Counts and
 * lists use the same predicates, so changing one moves both together. Nothing is kept between
 * calls; a new time or log shows in the next answer.
 */
import { entryKinds } from '../../../src/records/attendance/daily-log.ts';
import { splitPlace } from '../../../src/records/attendance/place-text.ts';
import { dailyLogs } from '../../company/attendance/daily-logs.ts';
import { isFound, reportsOf, type DayStanding, standing } from '../../company/attendance/standing.ts';
import { clockOf } from '../../company/attendance/time-records.ts';
import { today } from '../../company/days.ts';
import { organisations } from '../../company/organisations.ts';
import type { Person } from '../../company/people.ts';
import type { Answer, Answers, World } from '../../company/world.ts';

/**
 * The world is passed along for predicates that need more than the standing itself, as atCustomers
 * does with the daily logs.
 */
type Belongs = (day: DayStanding, world: World) => boolean;

/** Who belongs to a category. A count is the length of its list. */
const is = {
  absent: ({ status }) => status === 'absent',
  onLeave: ({ status }) => status === 'leave',
  off: ({ status }) => status === 'off',
  // This takes in everybody with a time in; inOnDuty and inOffDuty split the same people in two by
  // isOnDuty.
  in: ({ timeIn }) => !!timeIn,
  inOnDuty: ({ timeIn, isOnDuty }) => !!timeIn && isOnDuty,
  inOffDuty: ({ timeIn, isOnDuty }) => !!timeIn && !isOnDuty,
  // Lateness counts on duty days only, whereas outEarly below does not ask about duty.
  late: ({ minutesLate, isOnDuty }) => minutesLate > 0 && isOnDuty,
  out: ({ timeOut }) => !!timeOut,
  outEarly: ({ minutesEarly }) => minutesEarly > 0,
  // The open time must be from an earlier day than the one judged. Somebody who came in today and
  // is still at work is not outstanding.
  outstanding: ({ stillIn, day }) => !!stillIn && stillIn.t3 < day,
  // One log of that day is enough, but entries taken from a calendar do not count.
  atCustomers: ({ person, day }, world) =>
    dailyLogs(world).some(({ n1, t1, n8 }) => n1 === person.empSK && t1 === day && n8 !== entryKinds.calendar),
} satisfies Record<string, Belongs>;

/** An officer's lists, by their codes from 1. */
const officerLists = [is.in, is.out, is.onLeave, is.off, is.absent, is.outstanding, is.atCustomers, is.late];

/** Today's attendance in counts, and the people behind each. */
export function summaries(world: World): Answers {
  const daysOf = (people: Person[]) => people.map((person) => standing(world, person));
  const among = (days: DayStanding[], belongs: Belongs) => days.filter((day) => belongs(day, world));
  // A key that is missing, 0 or not a number selects everybody, since Number then gives 0 or NaN.
  const staffOf = (key: unknown) =>
    world.company.people.filter(({ organisation }) => !Number(key) || organisation === Number(key));

  // Builds the handler for one category. The search narrows the people before their standings are
  // worked out, and m_totalCount is taken before paging, so it tells the size of the full list.
  const listing =
    (belongs: Belongs): Answer =>
    ({ orgsyskey, searchVal, pager, start, size }) => {
      // Requests name their rows either in a pager or directly by start and size. In both forms
      // the second number is the last row: start 1 and size 20 give rows 1 to 20.
      const rows = (pager ?? { start, end: size }) as { start: number; end: number };
      const found = among(daysOf(staffOf(orgsyskey).filter((person) => isFound(person, searchVal))), belongs);
      const dataList = found.slice(rows.start - 1, rows.end).map((day) => {
        const { userId, userName, position, t2 } = day.person;
        return { t1: userId, t2: userName, t3: timeOf(day), t5: position, t6: placeOf(day), t8: t2 };
      });
      return { state: true, dataList, m_totalCount: found.length };
    };

  return {
    'serviceAttendance/getserverdatetime': () => ({ state: true, t1: today(world) }),
    'serviceSummary/getOrgType': () => ({
      state: true,
      datalist: organisations.map(({ syskey, name }) => ({ syskey, t1: `ORG-${syskey}`, t2: name })),
    }),
    'serviceAdmin/getATTRecordList': ({ syskey }) => {
      // The standings are worked out once and shared by all the counts below.
      const days = daysOf(staffOf(syskey));
      const count = (belongs: Belongs) => among(days, belongs).length;
      // The normal departures are a difference, so 10 out with 3 of them early gives 7; this
      // relies on whoever left early also having a time out. Clock limits are compared as text,
      // which works because t4 starts with a two-digit hour: '19:05:00' is greater than '19:00'. A
      // time in with no place key, or with 0, counts as outside.
      return {
        m_totalEmpCount: days.length,
        absentcount: count(is.absent),
        m_leavecount: count(is.onLeave),
        m_dutyofcount: count(is.off),
        timeincount: count(is.inOnDuty),
        latecount: count(is.late),
        m_timeinnoduty: count(is.inOffDuty),
        m_timeOutcount: count(is.out),
        m_earlyOut: count(is.outEarly),
        m_normalOut: count(is.out) - count(is.outEarly),
        m_incomplete: count(is.outstanding),
        csande: count(is.atCustomers),
        outsidecount: count(({ timeIn }) => !!timeIn && !Number(timeIn.locationSK)),
        overtimecount: count(({ timeOut }) => !!timeOut && timeOut.t4 > '19:00'),
        timeinnightcount: count(({ timeIn }) => !!timeIn && timeIn.t4 > '20:00'),
        timeoutnightcount: count(({ timeOut }) => !!timeOut && timeOut.t4 < '06:00'),
      };
    },
    'serviceAdmin/getAbsentList': listing(is.absent),
    'serviceAdmin/getTimeInList': listing(is.inOnDuty),
    'serviceAdmin/getTimeDutyOff': listing(is.inOffDuty),
    'serviceAdmin/getLateList': listing(is.late),
    'serviceAdmin/getCSandEList': listing(is.atCustomers),
    'serviceAdmin/getIncompleteListforMobile': listing(is.outstanding),
    'serviceAdmin/getTimeOutList': listing(is.out),
    'serviceSummary/getLeaveCount': listing(is.onLeave),
    'serviceSummary/getDutyoff': listing(is.off),

    'serviceAttendance/getRoSummary': ({ empSK, n1 }) => {
      const days = daysOf(reportsOf(world, empSK));
      // An n1 of 0 asks for the counts, and 1 to 8 for the people of one list.
      if (Number(n1) === 0) {
        // The names skip t8, which carries the number of reports. The eighth list, the late ones,
        // therefore lands in t9, although its code for the list request is 8. Reordering
        // officerLists would change both the codes and these fields.
        const [t1, t2, t3, t4, t5, t6, t7, t9] = officerLists.map((belongs) => String(among(days, belongs).length));
        return { state: true, rosummary: [{ t1, t2, t3, t4, t5, t6, t7, t8: String(days.length), t9 }] };
      }
      // Codes start at 1 and the array at 0, so code 3 reads index 2, the people on leave.
      const rosummary = among(days, officerLists[Number(n1) - 1]).map((day) => {
        const { userId, userName, position, t2 } = day.person;
        // Empty parts are dropped before joining, so somebody without a place leaves no stray
        // comma.
        const t4 = [timeOf(day), placeOf(day)].filter(Boolean).join(', ');
        return { t1: userId, t2: userName, t3: position, t4, t8: t2, n5: day.leave?.n5 ?? 0 };
      });
      return { state: true, rosummary };
    },
  };
}

/**
 * With only one of the two times the text is that clock alone, with no dash; with neither it is
 * empty.
 */
function timeOf({ timeIn, timeOut }: DayStanding): string {
  return [timeIn, timeOut].map(clockOf).filter(Boolean).join(' - ');
}

/**
 * The place is that of the time in; where somebody timed out is not shown.
 */
function placeOf({ timeIn }: DayStanding): string {
  return splitPlace(timeIn?.t8 ?? '').name;
}
