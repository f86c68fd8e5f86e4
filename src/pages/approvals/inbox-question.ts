import type { DayRange } from '@/providers/lists/chosen-days';
import { type RequestStatus, statusCode } from '@/records/requests/request';

/** Asks for the approver's requests with a status: those of some days, or all. The reply is an `ApprovalBundle`. */
export function inboxQuestion(status: RequestStatus, days?: DayRange) {
  const isWaiting = status === 'submitted';
  return {
    operation: isWaiting ? 'serviceApproval/pendingcount' : 'serviceApproval/rejectcount',
    fields: { n1: statusCode(status), t9: days?.from ?? '', t10: days?.to ?? '' },
    callSite: isWaiting ? 213 : 212,
  };
}
