import { employee, officer } from '@sandbox/company/people';
import { leaveBalances, leaveRequests } from '@sandbox/company/requests/leave';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { leaveScreens } from './screens';

const waitingLeave = (world: World) => leaveRequests(world).find(({ empSK, n5 }) => empSK === employee && n5 === 1);

export const leaveTour: Tour<typeof leaveScreens> = {
  HandoverPersonListPage: { params: () => ({ otherSyskey: employee }) },
  LeaveByStatusPage: { params: () => ({ leaveType: '2', otherempsk: employee }) },
  LeaveByTypePage: { params: (world) => ({ leaveData: leaveBalances(world, employee)[0], otherempsk: employee }) },
  LeavelistPage: { as: officer, params: (world) => ({ data: waitingLeave(world) }) },
  LeavesummaryPage: {},
  RequestleavePage: {},
  RequestleavenewPage: { params: (world) => ({ data: waitingLeave(world) }) },
  WithoutPayLeavePage: { params: () => ({ otherempsk: employee }) },
};
