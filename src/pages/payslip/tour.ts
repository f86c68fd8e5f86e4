import { payslipsOf, periodOf } from '@sandbox/areas/payslip';
import { employee } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { payslipScreens } from './screens';

export const payslipTour: Tour<typeof payslipScreens> = {
  PayslipdetailPage: {
    params: (world) => ({ carryData: payslipsOf(world, world.company.person(employee)!)[0].payslip }),
  },
  PayslipotpMailPhonePage: {},
  PayslipotpPage: {},
  RequestpayslipPage: { params: (world) => ({ carryData: periodOf(world) }) },
};
