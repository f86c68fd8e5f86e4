import { assets } from '@sandbox/areas/workplace/assets';
import { bookings } from '@sandbox/areas/workplace/reservations';
import { employee } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { workplaceScreens } from './screens';

const dataorg = { syskey: employee, t2: 'Ma Aye Chan' };

export const workplaceTour: Tour<typeof workplaceScreens> = {
  AssetAssignmentModifyPage: { params: () => ({ dataorg }) },
  AssetAssignmentPage: {
    params: (world) => {
      const setupData = assets(world).find(({ holder }) => holder === employee)!;
      return { dataorg, setupData, data: setupData.assetAssignmentDataset.datalist[0] };
    },
  },
  DoorLockPage: {},
  ReservationListPage: {},
  ReservationNewPage: { params: (world) => ({ type: 0, passData: { data: bookings(world)[0] } }) },
};
