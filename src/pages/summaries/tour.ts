import { administrator, employee, officer } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { summariesScreens } from './screens';

export const summariesTour: Tour<typeof summariesScreens> = {
  AbsentListPage: { as: officer, params: () => ({ status: 'Absent', otherempsk: employee }) },
  CheckSummaryPage: { as: administrator },
  CheckSummaryRoPage: { as: officer, params: () => ({ empsk: officer }) },
  SummaryDetailPage: { as: administrator, params: () => ({ paramNo: 2, orgsys: 0, orgname: 'All' }) },
  SummaryDetailRoPage: { as: officer, params: () => ({ paramNo: 1, empsk: officer }) },
};
