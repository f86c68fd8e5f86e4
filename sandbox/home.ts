import { format, subDays } from 'date-fns';
import type { InOutRecord, LastRecord } from '../src/records/attendance.ts';
import type { AttendanceFlags, HomeServiceData } from '../src/records/home.ts';
import type { Person } from './company.ts';
import { homeFooter, homeTiles, subMenu } from './menus.ts';
import type { Answer, Answers, Body, Sandbox } from './sandbox.ts';

/** The home screen's data and menus, and everybody's times in and out. */
export function home(sandbox: Sandbox): Answers {
  const subMenuList: Answer = ({ syskey }) => ({ state: true, menuList: subMenu(syskey) });
  return {
    'serviceLogin/loginservices': (_, { person }) => (person ? homeData(sandbox, person) : { state: false }),
    'servicemenu/getSubMenuList1': subMenuList,
    'serviceLogin/getSubMenuList': subMenuList,

    'serviceAttendance/checkFlagAutoTimeIn': () => ({ state: true, end: '173000' }),
    'serviceAttendance/getServerTimeIn': () => ({ state: true, t1: format(sandbox.now(), 'HH:mm') }),
    'serviceAttendance/saveInOut': (body) => saveInOut(sandbox, body),
    'serviceAttendance/checkAutoTimeIn': ({ n1, t1 }) => {
      const { t3, t5 } = lastRecord(sandbox, n1);
      return { checkflag: t3 === today(sandbox) && t5 === t1, t5: t5 === 'In' ? 'Out' : 'In' };
    },

    'serviceFeedback/getfeedbackList': () => [],
    'serviceOrder/getSelfOrderList': () => ({ state: true, totalCount: 0 }),
    'serviceOrder/getwarningletterList': () => ({ state: true, totalCount: 0 }),

    'serviceRegistrationAPI/getApprovalNotiCountByEmpSK': () => ({ state: true, totalCount: 0 }),
  };
}

/** The tenant's rules for times in and out, which a test may change. */
export function rules(): AttendanceFlags {
  return {
    checkInlink: 'checkin',
    timeInlink: 'timein',
    flagcheckin: true,
    flagtimein: true,
    shifttimeoutflag: true,
    shifttimeout: '17:30',
    reminderflag: false,
    start: '090000',
    end: '173000',
    autoTimeIn: false,
    msgDesc: 'true',
    state: false,
  };
}

/** Yesterday's times in and out, so that the day begins as most days do: one person has forgotten to time out. */
export function yesterday(people: Person[], now: Date): InOutRecord[] {
  return (['In', 'Out'] as const).flatMap((t5) =>
    people
      .filter(({ empSK }) => t5 === 'In' || empSK !== 1005)
      .map(({ empSK }) => ({
        t1: String(empSK),
        t2: `A${empSK}`,
        t3: format(subDays(now, 1), 'yyyyMMdd'),
        t4: t5 === 'In' ? '08:52:10' : '17:34:45',
        t5,
        locationSK: '5001',
        n7: '16.825300',
        n8: '96.128900',
        t8: 'Head Office, Yangon',
        t9: 'Other',
        t6: '',
      })),
  );
}

function homeData(sandbox: Sandbox, { empSK, admin }: Person): HomeServiceData {
  return {
    state: true,
    msgDesc: '',
    lastrecord: lastRecord(sandbox, empSK),
    flag: sandbox.rules,
    menudata: homeTiles(admin),
    footer: [{ submenu: homeFooter() }],
    approvalnoticount: { state: true, totalCount: 0, t1: 0, pageSize: 0 },
    requestnoticount: { totalcount: 0 },
  };
}

export function lastRecord(sandbox: Sandbox, empSK: unknown): LastRecord {
  const [last] = sandbox.attendance
    .filter(({ t1 }) => t1 === String(empSK))
    .sort((one, other) => (one.t3 + one.t4 < other.t3 + other.t4 ? 1 : -1));
  return { t1: today(sandbox), t2: format(sandbox.now(), 'HH:mm'), t3: last?.t3 ?? '', t5: last?.t5 ?? 'Out' };
}

function saveInOut({ attendance }: Sandbox, body: Body): object {
  const record = body as unknown as InOutRecord;
  const isSame = ({ t1, t3, t4, t5 }: InOutRecord) =>
    t1 === record.t1 && t3 === record.t3 && t4 === record.t4 && t5 === record.t5;
  if (attendance.some(isSame)) return { state: false, msgDesc: 'Duplicate Entry.' };
  attendance.push(record);
  return { state: true, msgCode: record.t5 === 'In' ? 'out' : 'in', msgDesc: `Time ${record.t5} saved successfully.` };
}

function today(sandbox: Sandbox): string {
  return format(sandbox.now(), 'yyyyMMdd');
}
