/*
 * Answers what the app asks about leave, from types and durations to requests, balances and
 * summaries, and lists absent and late days. Requests are read from the world's one list at each
 * call, so a saved or deleted request shows in the next search or count. Absences and lateness
 * come from the workdays instead. A save lays the sent fields over the stored ones, looks for
 * overlapping leave and then passes the record on.
 */
import { eachDayOfInterval, format, isWeekend, parse } from 'date-fns';
import type { LeaveRecord } from '../../../src/records/requests/leave.ts';
import { clockOf } from '../../company/attendance/time-records.ts';
import { type Workday, workdays } from '../../company/attendance/workdays.ts';
import { listed } from '../../company/people.ts';
import { accept, maySee, paper, touches } from '../../company/requests/keeping.ts';
import {
  blankLeave,
  daysIn,
  leaveBalances,
  leaveRequests,
  leaveTypes,
  saveLeave,
} from '../../company/requests/leave.ts';
import type { Answers, World } from '../../company/world.ts';

/** Leave requests, their decisions, and the figures made of them. */
export function leave(world: World): Answers {
  const { company, files } = world;
  const requests = () => leaveRequests(world);
  files.set('leave/certificate.svg', paper('Medical certificate', 'Fever. One day of rest.'));

  // Turns those workdays of a person that pass the given test into rows for the app. An unknown
  // person gives an empty list.
  function pastDays(empSK: unknown, counts: (day: Workday) => boolean) {
    const person = company.person(empSK);
    if (!person) return [];
    // The last workday is cut off before the filter runs. The other way round, the last matching
    // day would be lost, however long ago it was.
    const days = workdays(world, person).slice(0, -1).filter(counts);
    // A day without a timeIn, such as an absence, gets only its date and name. On a day both 10
    // minutes late and 5 minutes early the lateness wins: "Late", "10 min".
    return days.map(({ date, timeIn, timeOut, minutesLate, minutesEarly }) => ({
      effectiviedate: format(date, 'dd/MM/yyyy'),
      empName: person.userName,
      ...(timeIn && {
        wpTimeIn: clockOf(timeIn),
        wpTimeOut: clockOf(timeOut),
        t1: minutesLate ? 'Late' : 'Early',
        t2: `${minutesLate || minutesEarly} min`,
      }),
    }));
  }

  return {
    'serviceLeave/getLeaveTypeList': () => ({ state: true, m_arlData: leaveTypes }),
    'serviceLeave/getcasualFlag': () => true,
    'serviceLeave/getDuration': (body) => daysOfLeave(body as unknown as LeaveRecord),
    'serviceLeave/searchLeavetaken': ({ fromdate, todate }, { person }) => ({
      state: true,
      admin: !!person?.ro,
      dataList: requests().filter(
        ({ empSK, t1, t2 }) => maySee(world, person, empSK) && touches([t1, t2], fromdate, todate),
      ),
    }),
    'serviceLeave/saveLeavetaken': (body, { person }) => {
      // What is not sent stays, and the session that a request came with is not kept.
      const stored = requests().find(({ syskey }) => syskey === body['syskey']);
      // The blank record doubles as the list of known fields, and anything else in the body is
      // dropped.
      const sent = Object.entries(body).filter(([field]) => field in blankLeave);
      // Later parts win: blank values, then the stored request, then an emptied t11, then what was
      // sent. An old t11 thus survives only if it is sent again.
      const record: LeaveRecord = { ...blankLeave, ...stored, t11: '', ...Object.fromEntries(sent) };
      // The request itself is left out, or editing it would clash with its own stored days. Days
      // are yyyyMMdd text, which sorts by date, and a shared first or last day is already an
      // overlap.
      const overlaps = requests().some(
        ({ syskey, parentid, n5, t1, t2 }) =>
          syskey !== record.syskey && parentid === record.parentid && n5 !== 3 && t1 <= record.t2 && t2 >= record.t1,
      );
      // Only a record with n5 at 1 is held back, so an overlap does not stop a decision.
      if (record.n5 === 1 && overlaps)
        return { state: false, msgDesc: 'You have already requested leave for these days.' };
      return accept(requests(), record.syskey, person, (sender) => saveLeave(world, record, sender));
    },
    'serviceLeave/deleteLeavetaken': ({ syskey }, { person }) => {
      // Only the asker's own request can go, and only while its n5 is 1.
      const place = requests().findIndex(
        (row) => row.syskey === syskey && row.parentid === person?.empSK && row.n5 === 1,
      );
      // The check matters because splice would read -1 as the last row and remove somebody else's
      // request.
      if (place >= 0) requests().splice(place, 1);
      return { state: place >= 0 };
    },
    'serviceAttendance/getAbsenceList': ({ n1 }) => ({
      state: true,
      mNewAttendanceList: pastDays(n1, ({ status }) => status === 'absent'),
    }),
    'serviceAttendance/getAbsenceLateList': ({ n1 }) => {
      const days = pastDays(n1, ({ minutesLate, minutesEarly }) => minutesLate + minutesEarly > 0);
      return { state: true, mNewAttendanceList: days, totallate: days.length };
    },
    'serviceEmployee/getEmployeeListForHandOverLeave': ({ n1, searchString = '' }) => ({
      state: true,
      dataList: company.people
        .filter(({ empSK, phone, userId }) => empSK !== n1 && `${userId} ${phone}`.includes(String(searchString)))
        .map(listed),
    }),
    'serviceSummary/getleavesummary': ({ n1 }) => ({
      state: true,
      arraylist: leaveBalances(world, n1),
    }),
    'serviceSummary/leavetakenCountByStatus': ({ n1 }) => ({
      state: true,
      arraylist: [2, 3, 1].flatMap((status) => {
        // A status without requests gets no row at all, and the rest keep the order 2, 3, 1. The
        // figures are sent as text.
        const rows = requests().filter(({ empSK, n5 }) => empSK === n1 && n5 === status);
        return rows.length ? [{ t2: String(rows.length), t3: String(status), t5: String(daysIn(rows)) }] : [];
      }),
    }),
    'serviceSummary/searchLeaveTakenByEmpSKnType': ({ n1, type, fromdate, todate }) => ({
      state: true,
      dataList: requests().filter(
        (row) => row.empSK === n1 && row.type === type && row.t1 >= String(fromdate) && row.t1 <= String(todate),
      ),
    }),
    'serviceSummary/getLeaveTakenByEmpSKnStatus': ({ n1, mstatus }) => ({
      state: true,
      dataList: requests().filter(({ empSK, n5 }) => empSK === n1 && String(n5) === mstatus),
    }),
  };
}

/** Working days from the first half to the last. */
function daysOfLeave({ t1, t2, n4, n8 }: Pick<LeaveRecord, 't1' | 't2' | 'n4' | 'n8'>): number {
  const [start, end] = [t1, t2].map((day) => parse(day, 'yyyyMMdd', new Date()));
  // Both ends count, and weekends do not: Friday to Monday is 2 days.
  const whole = eachDayOfInterval({ start, end }).filter((day) => !isWeekend(day)).length;
  // An n8 of 2 takes half a day off the start, and an n4 of 1 half a day off the end. With both,
  // Friday to Monday comes to 2 - 1 = 1 day. An end on a weekend loses nothing, as it was not
  // counted in the first place.
  const missing = (n8 === 2 && !isWeekend(start) ? 0.5 : 0) + (n4 === 1 && !isWeekend(end) ? 0.5 : 0);
  return Math.max(whole - missing, 0);
}
