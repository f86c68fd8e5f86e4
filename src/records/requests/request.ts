import { list, number, record, text } from '../reader.ts';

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

/** True for a request that was approved or rejected, and has come no further. */
export function isDecided(status: RequestStatus | undefined): boolean {
  return status === 'approved' || status === 'rejected';
}

/** The code for a status word. */
export function statusCode(status: RequestStatus): number {
  return statuses.indexOf(status) + 1;
}

/** An entry of a list that the tenant has set up, such as its destinations or its cost centres. */
export const setupEntry = record({
  syskey: number,
  /** The name. */
  t2: text,
});
export type SetupEntry = ReturnType<typeof setupEntry>;

/** The reply that brings such a list. */
export const setupList = record({ datalist: list(setupEntry) });
export type SetupList = ReturnType<typeof setupList>;
