import { number, optional, record, text } from '../reader.ts';

/** An objective, key result, KPI, task or deal. Days are "yyyyMMdd". */
export const okrItem = record({
  syskey: number,
  /** The ID that people read. */
  t1: text,
  /** The description. */
  t2: text,
  /** The first day, the last day, and the day it was completed. */
  t3: text,
  t4: text,
  t6: text,
  /** Reference and memo. */
  t7: text,
  t8: text,
  /** The target and its unit. */
  n1: number,
  n2: number,
  /** What is reached, and its unit. */
  n3: number,
  n5: number,
  /** The type's code. */
  n4: text,
  /** The status. */
  n7: number,
  /** The keys of the parent objective, the key result and the period; 0 for none. */
  n8: number,
  n10: number,
  n12: number,
  /** The person in charge. */
  empName: text,
  empId: text,
});
export type OkrItem = ReturnType<typeof okrItem>;

/** A planning period: its name, and its first and last day as "yyyyMMdd". */
export const okrPeriod = record({ syskey: number, t1: text, t2: text, t3: text });
export type OKRPeriod = ReturnType<typeof okrPeriod>;

export const todoItem = record({
  syskey: number,
  /** The description. */
  t1: text,
  /** The day, as "dd MMM yyyy". */
  t2: text,
  /** The time, as "HH:mm". */
  t3: text,
  /** "High", "Medium" or "Low". */
  t4: text,
  /** The owner's key. */
  n1: number,
  /** 0 pending, 1 completed. */
  n2: number,
  /** What a list may add: the status again, and the priority in small letters. */
  complete: optional(number),
  priority: optional(text),
});
export type TodoItem = ReturnType<typeof todoItem>;
