import { overtimeKindOf, overtimeRequests } from '@sandbox/company/requests/overtime';
import type { Tour } from '@/tour/row';
import type { lateEarlyScreens } from './screens';

export const lateEarlyTour: Tour<typeof lateEarlyScreens> = {
  RequestearlyoutPage: {},
  RequestearlyoutnewPage: {},
  RequestlatearrivalPage: {},
  RequestlatearrivalnewPage: {
    params: (world) => ({
      data: overtimeRequests(world).find((row) => overtimeKindOf(row) === 'lateArrival' && row.n5 === 3),
    }),
  },
};
