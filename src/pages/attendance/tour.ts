import { employee, forgetful, officer } from '@sandbox/company/people';
import { correctionRequests } from '@sandbox/company/requests/corrections';
import { attendanceRecord, unregisteredCheckin } from '@/records/attendance/attendance';
import type { Tour } from '@/tour/row';
import type { attendanceScreens } from './screens';

const day = attendanceRecord({
  syskey: 1,
  t1: '20261201',
  t2: '8:52 AM',
  locationin: 'Head Office, Yangon',
  typeIn: 'Office',
  outsyskey: 2,
  t3: '20261201',
  t4: '5:34 PM',
  locationout: 'Market|A visit',
  typeOut: 'Unregistered',
  inlat: 16.8253,
  inlng: 96.1289,
  outlat: 16.8621,
  outlng: 96.1064,
  inupload: 'morning.jpg',
});

const checkin = unregisteredCheckin({
  syskey: 1,
  t1: '20261201',
  t2: '8:52 AM',
  n3: 1,
  n5: employee,
  locationin: 'Customer, Bayint Naung Market|Showed the samples<br>and took an order',
});

export const attendanceTour: Tour<typeof attendanceScreens> = {
  AttendanceRootPage: {},
  AttendanceVoidUpdatePage: { params: () => ({ data: 'Out', detailData: day }) },
  AttendTrackingTabPage: {},
  IncomAndUnregTabPage: {},
  IncompletePage: { as: forgetful },
  MyUnregisteredDetailPage: { as: officer, params: () => ({ data: checkin }) },
  MyUnregisteredPage: { as: officer, params: () => ({ data: { syskey: employee } }) },
  RequestIncomAndUnregPage: {},
  UnregAndIncompListPage: {},
  UnregandincompdetailPage: {
    params: (world) => ({ data: correctionRequests(world).find(({ empSyskey }) => empSyskey === employee), type: 1 }),
  },
  UnregisterPage: {},
};
