import { minutesOf } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { statusCode } from '@/records/requests/request';
import type { TravelRow } from '@/records/requests/travel';

/** A travel request as it is saved, whoever sends it: its applicant, or somebody who has decided about it. */
export function travelBody(travel: Omit<TravelRow, 'approvedDate' | 'approvedName'>, sender: UserData): object {
  const applicant = { userid: travel.empId, username: travel.empName, parentid: 0 };
  const journey = {
    syskey: 0,
    ...applicant,
    usersyskey: 0,
    t1: travel.d1,
    t2: travel.d2,
    t3: travel.duration,
    t4: travel.description,
    t5: travel.fromtime,
    t6: travel.totime,
    n1: travel.inouttype,
    n2: travel.destination,
    n3: minutesOf(travel.fromtime),
    n4: minutesOf(travel.totime),
    t7: '',
    n5: 0,
    syncstatus: 0,
    syncbatch: 0,
    recordstatus: 0,
  };
  return {
    syskey: travel.syskey,
    ...applicant,
    usersyskey: sender.empSK,
    employeeList: [{ empsyskey: travel.junemp }],
    travelDetailList: [journey],
    ...(travel.syskey !== 0 && { t1: travel.refno }),
    t2: travel.transportion,
    t3: travel.vehicleuse,
    t4: travel.d3,
    t7: travel.t7,
    status: statusCode(travel.status),
    // The server expects these too, though the app has nothing to say in them.
    junEmployeeList: [],
    historyStatus: 0,
    hasHistory: false,
    color: '',
    approvedBy: '',
    approvedDate: '',
    t5: '',
    n1: 0,
    n3: 0,
    n4: 0,
    n5: 0,
    recordstatus: 0,
  };
}
