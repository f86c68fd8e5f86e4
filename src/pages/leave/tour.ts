import { menuKey } from '@sandbox/company/menus';
import { employee } from '@sandbox/company/people';
import { leaveBalances, leaveRequests } from '@sandbox/company/requests/leave';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { leaveScreens } from './screens';

const ownLeave = (world: World, n5: number) =>
  leaveRequests(world).filter((row) => row.empSK === employee && row.n5 === n5);

export const leaveTour: Tour<typeof leaveScreens> = {
  HandoverPersonListPage: { params: () => ({ otherSyskey: employee }) },
  LeaveByStatusPage: { params: () => ({ leaveType: '2', otherempsk: employee }) },
  LeaveByTypePage: { params: (world) => ({ leaveData: leaveBalances(world, employee)[0], otherempsk: employee }) },
  LeavelistPage: { params: (world) => ({ data: ownLeave(world, 2).find(({ t7 }) => t7) }) },
  LeavesummaryPage: {},
  RequestleavePage: {},
  RequestleavenewPage: { params: (world) => ({ data: ownLeave(world, 1)[0] }) },
  RequestmainPage: { params: () => ({ requestsys: menuKey('RequestmainPage') }) },
  WithoutPayLeavePage: { params: () => ({ otherempsk: employee }) },
};
