import { officer } from '@sandbox/company/people';
import { overtimeRequests } from '@sandbox/company/requests/overtime';
import type { Tour } from '@/tour/row';
import type { claimsOvertimeScreens } from './screens';

export const claimsOvertimeTour: Tour<typeof claimsOvertimeScreens> = {
  ClaimPolicyPage: {},
  RequestclaimPage: {},
  RequestclaimnewPage: {
    as: officer,
    params: (world) => ({
      data: overtimeRequests(world).find(({ type, n5 }) => type === 'Taxi' && n5 === 2),
      mayDecide: true,
    }),
  },
  RequestovertimePage: {},
  RequestovertimenewPage: {},
};
