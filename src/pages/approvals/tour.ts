import { menuKey } from '@sandbox/company/access/menus';
import { officer } from '@sandbox/company/people';
import { profileChanges } from '@sandbox/company/profiles';
import { inboxOf } from '@sandbox/company/requests/inbox';
import type { World } from '@sandbox/company/world';
import { travelRow } from '@/records/requests/travel';
import type { Tour } from '@/tour/row';
import type { approvalsScreens } from './screens';

const waiting = (world: World) => inboxOf(world, world.company.person(officer)!);

export const approvalsTour: Tour<typeof approvalsScreens> = {
  PendingDetailDailylogPage: {
    as: officer,
    params: (world) => ({ data: waiting(world).dailylog.res[0], paramstapproval: 1 }),
  },
  PendingdetailPage: {
    as: officer,
    params: (world) => ({
      data: { ...travelRow(waiting(world).travelDataset.dataList[0]), formtype: 'Travel' },
      paramstapproval: 1,
    }),
  },
  PendingdetailTrainingPage: {
    as: officer,
    params: (world) => ({ data: waiting(world).traingRequestDataset.dataList[0], paramstapproval: 1 }),
  },
  PendingleavePage: { params: () => ({ data: { name: 'Leave', status: 'Submitted' } }) },
  PendingmainPage: { as: officer, params: () => ({ approvalsys: menuKey('PendingmainPage') }) },
  PopoverApproveConfirmPage: { as: officer, how: 'dialog' },
  TaskprofilePage: { as: 1014, params: (world) => ({ data: profileChanges(world)[0], paramstapproval: 1 }) },
};
