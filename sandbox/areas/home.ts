/*
 * Answers what the home screen asks for at login, its submenus, and the requests that read or save
 * times in and out. `homeData` gathers one reply from the attendance, the menus and the counts of
 * waiting requests and approvals. `saveInOut` adds to the attendance list, and the automatic check
 * reads the last record to tell the next step.
 */
import { format } from 'date-fns';
import type { InOutRecord } from '../../src/records/attendance/attendance.ts';
import type { HomeServiceData } from '../../src/records/home/home.ts';
import { homeFooter, homeTiles, subMenu } from '../company/access/menus.ts';
import { attendance, attendanceRules, lastRecord } from '../company/attendance/attendance.ts';
import { today } from '../company/days.ts';
import type { Person } from '../company/people.ts';
import { waitingRequests } from '../company/requests/counts.ts';
import { waitingApprovals } from '../company/requests/inbox.ts';
import type { Answer, Answers, Body, World } from '../company/world.ts';

/** The home screen's data and menus, and everybody's times in and out. */
export function home(world: World): Answers {
  // One answer serves two paths, so a change here reaches both.
  const subMenuList: Answer = ({ syskey, domain }) => ({ state: true, menuList: subMenu(syskey, domain) });
  return {
    'serviceLogin/loginservices': (_, { person }) => (person ? homeData(world, person) : { state: false }),
    'servicemenu/getSubMenuList1': subMenuList,
    'serviceLogin/getSubMenuList': subMenuList,

    'serviceAttendance/checkFlagAutoTimeIn': officeHours,
    'serviceLogin/checkFlagAutoTimeIn': officeHours,
    'serviceAttendance/getServerTimeIn': () => ({ state: true, t1: format(world.now(), 'HH:mm') }),
    'serviceAttendance/saveInOut': (body) => saveInOut(world, body),
    'serviceAttendance/checkAutoTimeIn': ({ n1, t1 }) => {
      // The flag is true only if the last record is of today and has the direction sent in `t1`.
      // The `t5` of the answer is the next step: 'Out' after 'In', and 'In' after anything else.
      const { t3, t5 } = lastRecord(world, n1);
      return { checkflag: t3 === today(world) && t5 === t1, t5: t5 === 'In' ? 'Out' : 'In' };
    },
  };
}

/** The app's reader gives the last record other names. */
function homeData(world: World, person: Person): Omit<HomeServiceData, 'lastrecord'> & { lastrecord: object } {
  // Times belong to the employee key, while the approvals are counted for the person as a whole.
  const { empSK, admin } = person;
  return {
    state: true,
    msgDesc: '',
    lastrecord: lastRecord(world, empSK),
    flag: attendanceRules(world),
    menudata: homeTiles(admin),
    footer: [{ submenu: homeFooter() }],
    approvalnoticount: { state: true, totalCount: waitingApprovals(world, person), t1: 0, pageSize: 0 },
    requestnoticount: waitingRequests(world, empSK),
  };
}

function saveInOut(world: World, body: Body): object {
  const record = body as unknown as InOutRecord;
  // A record is a duplicate when all four fields agree, so a request sent twice is stored once.
  // The same time in the other direction still counts as new.
  const isSame = ({ t1, t3, t4, t5 }: InOutRecord) =>
    t1 === record.t1 && t3 === record.t3 && t4 === record.t4 && t5 === record.t5;
  if (attendance(world).some(isSame)) return { state: false, msgDesc: 'Duplicate Entry.' };
  attendance(world).push(record);
  // The code names the next step and the text the one just saved: 'In' gives 'out' and 'Time In
  // saved successfully.'
  return { state: true, msgCode: record.t5 === 'In' ? 'out' : 'in', msgDesc: `Time ${record.t5} saved successfully.` };
}

function officeHours() {
  return { state: true, end: '173000' };
}
