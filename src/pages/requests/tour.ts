import { menuKey } from '@sandbox/company/access/menus';
import { generalRequests } from '@sandbox/company/requests/general';
import { trainingRequests } from '@sandbox/company/requests/training';
import { travelRequests } from '@sandbox/company/requests/travel';
import { travelRow } from '@/records/requests/travel';
import type { Tour } from '@/tour/row';
import type { requestsScreens } from './screens';

export const requestsTour: Tour<typeof requestsScreens> = {
  GeneralPage: { params: (world) => ({ data: generalRequests(world)[0] }) },
  GenerallistPage: {},
  RequestmainPage: { params: () => ({ requestsys: menuKey('RequestmainPage') }) },
  RequestTrainingNewPage: { params: (world) => ({ data: trainingRequests(world)[0] }) },
  RequestTrainingPage: {},
  RequestTravelNewPage: { params: (world) => ({ data: travelRow(travelRequests(world)[0]) }) },
  RequestTravelPage: {},
};
