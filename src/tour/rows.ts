import type { Screens } from '@/app/screens';
import { accountTour } from '@/pages/account/tour';
import { administrationTour } from '@/pages/administration/tour';
import { approvalsTour } from '@/pages/approvals/tour';
import { attendanceTour } from '@/pages/attendance/tour';
import { chatTour } from '@/pages/chat/tour';
import { checkinTour } from '@/pages/checkin/tour';
import { claimsOvertimeTour } from '@/pages/claims-overtime/tour';
import { dailyLogTour } from '@/pages/daily-log/tour';
import { groupTrackingTour } from '@/pages/group-tracking/tour';
import { homeTour } from '@/pages/home/tour';
import { lateEarlyTour } from '@/pages/late-early/tour';
import { learningTour } from '@/pages/learning/tour';
import { leaveTour } from '@/pages/leave/tour';
import { locationsTour } from '@/pages/locations/tour';
import { payslipTour } from '@/pages/payslip/tour';
import { performanceTour } from '@/pages/performance/tour';
import { requestsTour } from '@/pages/requests/tour';
import { shellTour } from '@/pages/shell/tour';
import { workplaceTour } from '@/pages/workplace/tour';
import { summariesTour } from '@/pages/summaries/tour';
import { teamTour } from '@/pages/team/tour';
import type { Tour } from '@/tour/row';

/** Every screen has its row. */
export const rows: Tour<Screens> = {
  ...accountTour,
  ...administrationTour,
  ...approvalsTour,
  ...attendanceTour,
  ...chatTour,
  ...checkinTour,
  ...claimsOvertimeTour,
  ...dailyLogTour,
  ...groupTrackingTour,
  ...homeTour,
  ...lateEarlyTour,
  ...learningTour,
  ...leaveTour,
  ...locationsTour,
  ...payslipTour,
  ...performanceTour,
  ...requestsTour,
  ...shellTour,
  ...workplaceTour,
  ...summariesTour,
  ...teamTour,
};
