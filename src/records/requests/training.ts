import { number, record, text } from '../reader.ts';

/** One request to attend a course. Days are "yyyyMMdd" texts. */
export const trainingRequest = record({
  /** The record's key; 0 for a new request. */
  syskey: number,
  /** The applicant's employee key, user id and name. */
  parentid: number,
  empid: text,
  empname: text,
  /** The day of the request, which the server sets. */
  t1: text,
  createddate: text,
  /** The name of whoever saved it last. */
  t3: text,
  /** The course. */
  t4: text,
  /** The server's own; a decision sends it back. */
  n1: number,
  /** Key and name of the class plan that the approver has chosen. */
  n2: number,
  t2: text,
  /** The status code. */
  n3: number,
});
export type TrainingRequest = ReturnType<typeof trainingRequest>;

/** A training class that the tenant has planned. */
export const trainingClassPlan = record({
  syskey: number,
  /** The class's own name, and that of its course. */
  t1: text,
  t2: text,
  /** The first and the last day. */
  t3: text,
  t4: text,
});
export type TrainingClassPlan = ReturnType<typeof trainingClassPlan>;
