import { addBusinessDays, addMonths, eachDayOfInterval, format, isWeekend, parse } from 'date-fns';
import type { HandoverPerson, LeaveRecord, LeaveRow, LeaveType } from '../src/records/leave.ts';
import type { Person } from './company.ts';
import type { Answers, Sandbox } from './sandbox.ts';

const types: LeaveType[] = [
  { syskey: 11, caption: 'Annual Leave', n31: 0 },
  { syskey: 12, caption: 'Casual Leave', n31: 0 },
  { syskey: 13, caption: 'Medical Leave', n31: 1 },
  { syskey: 14, caption: 'Leave Without Pay', n31: 0 },
];

/** Days a year of each type. */
const entitlement: Record<number, number> = { 11: 10, 12: 6, 13: 30, 14: 0 };

/** Leave requests, their decisions, and the figures made of them. */
export function leave({ company, files }: Sandbox): Answers {
  const requests: LeaveRow[] = [];
  let lastKey = 500;

  /** Saves a request as its applicant or its decider sends it. */
  function save(sent: LeaveRecord, sender: Person): void {
    const stored = requests.find(({ syskey }) => syskey === sent.syskey);
    const applicant = company.person(sent.parentid)!;
    const syskey = sent.syskey || ++lastKey;
    const row: LeaveRow = {
      ...(stored ?? { t4: '', apporveDate: '', userid: '', username: '' }),
      ...sent,
      syskey,
      t8: sent.t8 === 'TBA' ? `LV-${syskey}` : sent.t8,
      empid: applicant.userId,
      empName: applicant.userName,
      empSK: applicant.empSK,
      type: types.find((type) => type.syskey === sent.n1)!.caption,
      typeSK: sent.n1,
      fromtime: half(sent.n8),
      totime: half(sent.n4),
      appliedtime: sent.t10,
    };
    if (sent.n5 !== 1) {
      row.t4 = row.apporveDate = dayText(new Date());
      Object.assign(row, { userid: sender.userId, username: sender.userName });
    }
    if (stored) requests.splice(requests.indexOf(stored), 1, row);
    else requests.unshift(row);
  }

  files.set('leave/certificate.svg', certificate);
  for (const { by, decider = by, from, n2 = 1, ...fields } of examples) {
    const [t1, t2, t3] = [from, from + n2 - 1, Math.min(from, 0) - 5].map((days) =>
      dayText(addBusinessDays(new Date(), days)),
    );
    save({ ...blank, t1, t2, t3, n2, parentid: by, ...fields }, company.person(decider)!);
  }

  /** The requests a person may see: their own, and for a reporting officer the team's. */
  function seenBy(person?: Person): LeaveRow[] {
    return requests.filter(({ empSK }) => empSK === person?.empSK || company.person(empSK)?.officer === person?.empSK);
  }

  return {
    'serviceLeave/getLeaveTypeList': () => ({ state: true, m_arlData: types }),
    'serviceLeave/getcasualFlag': () => true,
    'serviceLeave/getDuration': (body) => daysOfLeave(body as unknown as LeaveRecord),
    'serviceLeave/searchLeavetaken': ({ fromdate, todate }, { person }) => ({
      state: true,
      admin: !!person?.ro,
      dataList: seenBy(person).filter(({ t1, t2 }) => !fromdate || (t2 >= String(fromdate) && t1 <= String(todate))),
    }),
    'serviceLeave/saveLeavetaken': (body, { person }) => {
      const record = { ...blank, ...body } as LeaveRecord;
      if (!person) return { state: false, msgDesc: 'Please log in again.' };
      const overlaps = requests.some(
        ({ syskey, parentid, n5, t1, t2 }) =>
          syskey !== record.syskey && parentid === record.parentid && n5 !== 3 && t1 <= record.t2 && t2 >= record.t1,
      );
      if (record.n5 === 1 && overlaps)
        return { state: false, msgDesc: 'You have already requested leave for these days.' };
      save(record, person);
      return { state: true, msgDesc: 'Saved Successfully.' };
    },
    'serviceLeave/deleteLeavetaken': ({ syskey }, { person }) => {
      const place = requests.findIndex(
        (row) => row.syskey === syskey && row.parentid === person?.empSK && row.n5 === 1,
      );
      if (place >= 0) requests.splice(place, 1);
      return { state: place >= 0 };
    },
    'serviceAttendance/getAbsenceList': ({ n1 }) => ({
      state: true,
      mNewAttendanceList: n1 === 1003 ? [{ effectiviedate: '02/11/2026', empName: 'Ma Aye Chan' }] : [],
    }),
    'serviceAttendance/getAbsenceLateList': () => ({ state: true, mNewAttendanceList: [], totallate: 0 }),
    'serviceEmployee/getEmployeeListForHandOverLeave': ({ n1, searchString = '' }) => ({
      state: true,
      dataList: company.people
        .filter(({ empSK, phone, userId }) => empSK !== n1 && `${userId} ${phone}`.includes(String(searchString)))
        .map(({ userId, userName, empSK, position, department }): HandoverPerson => ({
          empID: userId,
          fullname: userName,
          empsyskey: empSK,
          position,
          department,
        })),
    }),
    'serviceSummary/getleavesummary': ({ n1 }) => ({
      state: true,
      arraylist: types
        .filter(({ syskey }) => entitlement[syskey] > 0)
        .map(({ syskey, caption }) => ({
          t1: caption,
          t2: String(entitlement[syskey]),
          t3: syskey === 11 ? '2.5' : '0',
          t4: '0',
          t5: String(sum(requests.filter((row) => row.empSK === n1 && row.typeSK === syskey && row.n5 === 2))),
          // A year around today holds the examples on any day.
          t9: dayText(addMonths(new Date(), -6)),
          t10: dayText(addMonths(new Date(), 6)),
        })),
    }),
    'serviceRegistrationAPI/getRequestNotiCountByEmpSK': (_, { person }) => {
      const waiting = requests.filter(({ empSK, n5 }) => empSK === person?.empSK && n5 === 1).length;
      return {
        leave: waiting,
        claim: 0,
        overtime: 0,
        general: 0,
        travel: 0,
        training: 0,
        earlyout: 0,
        late: 0,
        unregister: 0,
        inclomplete: 0,
        totalcount: waiting,
      };
    },
    'serviceSummary/leavetakenCountByStatus': ({ n1 }) => ({
      state: true,
      arraylist: [2, 3, 1].flatMap((status) => {
        const rows = requests.filter(({ empSK, n5 }) => empSK === n1 && n5 === status);
        return rows.length ? [{ t2: String(rows.length), t3: String(status), t5: String(sum(rows)) }] : [];
      }),
    }),
    'serviceSummary/searchLeaveTakenByEmpSKnType': ({ n1, type, fromdate, todate }) => ({
      state: true,
      dataList: requests.filter(
        (row) => row.empSK === n1 && row.type === type && row.t1 >= String(fromdate) && row.t1 <= String(todate),
      ),
    }),
    'serviceSummary/getLeaveTakenByEmpSKnStatus': ({ n1, mstatus }) => ({
      state: true,
      dataList: requests.filter(({ empSK, n5 }) => empSK === n1 && String(n5) === mstatus),
    }),
  };
}

const blank: LeaveRecord = {
  syskey: 0,
  parentid: 0,
  t1: '',
  t2: '',
  t3: '',
  t5: '',
  t6: '',
  t7: '',
  t8: 'TBA',
  t9: '',
  t10: '09:00',
  t11: '',
  t12: '-',
  n1: 11,
  n2: 1,
  n4: 2,
  n5: 1,
  n8: 1,
  n17: 0,
};

/** What the sandbox starts with; `from` counts working days from today. */
const examples: (Partial<LeaveRecord> & { by: number; decider?: number; from: number })[] = [
  { by: 1002, decider: 1001, from: -60, n2: 5, n1: 11, n5: 2, t5: 'Family holiday in Bagan' },
  { by: 1003, decider: 1002, from: -45, n1: 13, n5: 2, t5: 'Fever', t7: 'certificate.svg||' },
  { by: 1003, decider: 1002, from: -30, n2: 2, n1: 14, n5: 3, t5: 'Moving house', t11: 'Stocktaking that week' },
  { by: 1004, decider: 1002, from: -14, n2: 2, n1: 12, n5: 2, n17: 1, t5: 'ကိုယ်ရေးကိုယ်တာကိစ္စ' },
  { by: 1003, decider: 1002, from: 10, n2: 4, n1: 11, n5: 2, t5: "My sister's wedding", t12: 'V-004-Ko Htet Naing' },
  { by: 1004, from: 18, n2: 3, n1: 11, t5: 'Home to Mandalay for the festival' },
  { by: 1003, from: 25, n2: 2, n1: 12, n17: 2, t5: 'Renewing my passport', t6: 'I can be reached by phone' },
];

/** The picture of a doctor's certificate. */
const certificate = new Blob(
  [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300"><rect width="400" height="300" fill="#fffdf5"/>',
    '<g font-family="sans-serif" fill="#333"><text x="30" y="60" font-size="26">Medical certificate</text>',
    '<text x="30" y="110" font-size="16">Fever. One day of rest.</text></g></svg>',
  ],
  { type: 'image/svg+xml' },
);

/** Working days from the first half to the last. */
function daysOfLeave({ t1, t2, n4, n8 }: Pick<LeaveRecord, 't1' | 't2' | 'n4' | 'n8'>): number {
  const [start, end] = [t1, t2].map((day) => parse(day, 'yyyyMMdd', new Date()));
  const whole = eachDayOfInterval({ start, end }).filter((day) => !isWeekend(day)).length;
  const missing = (n8 === 2 && !isWeekend(start) ? 0.5 : 0) + (n4 === 1 && !isWeekend(end) ? 0.5 : 0);
  return Math.max(whole - missing, 0);
}

function sum(rows: LeaveRow[]): number {
  return rows.reduce((days, { n2 }) => days + n2, 0);
}

function half(code: number): string {
  return code === 1 ? 'AM' : 'PM';
}

function dayText(date: Date): string {
  return format(date, 'yyyyMMdd');
}
