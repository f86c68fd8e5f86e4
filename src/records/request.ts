/** How far a request has come, by the code that its record carries: 1 is the first of these words. */
export const statuses = ['submitted', 'approved', 'rejected', 'completed'] as const;

export type RequestStatus = (typeof statuses)[number];

/** What users read where they choose or count by status. */
export const statusNames: Record<RequestStatus, string> = {
  submitted: 'Pending',
  approved: 'Approved',
  rejected: 'Rejected',
  completed: 'Completed',
};

/** The word for a status code; nothing for a code that has none. */
export function requestStatus(code: number): RequestStatus | undefined {
  return statuses[code - 1];
}

/** The code for a status word. */
export function statusCode(status: RequestStatus): number {
  return statuses.indexOf(status) + 1;
}
