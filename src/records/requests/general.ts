import { number, record, text } from '../reader.ts';

/** The priorities and the statuses of a general request. Lists get the word; its place here, from 0, is sent. */
export const generalPriorities = ['-', 'High', 'Medium', 'Low'];
export const generalStatuses = ['-', 'Submitted', 'Processing', 'Approved', 'Rejected', 'Completed'];

/** One request for a service of the organisation, as its list gets it back. */
export const generalRequest = record({
  /** The record's key; 0 for a new request. */
  syskey: number,
  /** The reference number; "TBA" until the server has given one. */
  t1: text,
  /** What is asked for. */
  t2: text,
  /** The photo. */
  t3: text,
  /** The reply. */
  t4: text,
  /** The day of the request, as "yyyyMMdd". */
  t5: text,
  /** The applicant's user id and name. */
  empID: text,
  empName: text,
  /** The names of what was sent by key, as `n1` to `n5` in this order; "-" for none. */
  service: text,
  costcenter: text,
  priority: text,
  status: text,
  request: text,
});
export type GeneralRequest = ReturnType<typeof generalRequest>;
