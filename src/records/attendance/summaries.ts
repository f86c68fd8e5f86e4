import { list, number, optional, record, text } from '../reader.ts';

/** A count shows as it comes; one that is missing is not 0. */
const count = optional(text);

/** Only in a stored copy: the day that was counted. */
const copyDay = optional(text);

/** Today's attendance of a whole tenant, or of one of its organisations. */
export const checkSummaryCounts = record({
  m_totalEmpCount: count,
  absentcount: count,
  m_leavecount: count,
  m_dutyofcount: count,
  timeincount: count,
  latecount: count,
  m_timeinnoduty: count,
  m_timeOutcount: count,
  m_incomplete: count,
  /** At customer sites and events. */
  csande: count,
  timeinnightcount: count,
  timeoutnightcount: count,
  day: copyDay,
});
export type CheckSummaryCounts = ReturnType<typeof checkSummaryCounts>;

/** Today's attendance of those who report to one officer. */
export const officerCounts = record({
  /** Time in, time out, leave, duty off and absence. */
  t1: count,
  t2: count,
  t3: count,
  t4: count,
  t5: count,
  /** Outstanding, customer sites and events, everybody, and late arrival. */
  t6: count,
  t7: count,
  t8: count,
  t9: count,
  day: copyDay,
});
export type OfficerCounts = ReturnType<typeof officerCounts>;

/** Somebody behind a count. What the texts under the heading say is up to the server. */
const summaryListRow = record({
  /** The heading. */
  t2: text,
  t1: text,
  t3: text,
  t4: text,
  t5: text,
  t6: text,
  /** File name of the photo. */
  t8: text,
  /** In an officer's list, the status of a request. */
  n5: number,
});
export type SummaryListRow = ReturnType<typeof summaryListRow>;

/** The people behind a count: an administrator gets them by pages in `dataList`, an officer at once in `rosummary`. */
export const summaryList = record({
  dataList: optional(list(summaryListRow)),
  m_totalCount: optional(number),
  rosummary: optional(list(summaryListRow)),
});
export type SummaryList = ReturnType<typeof summaryList>;

/** Where such a list is stored. Most of these keys serve both kinds of list. */
export type SummaryListKey =
  | 'getAbsentListNS1'
  | 'getCSandEListNS1'
  | 'getDutyOffList'
  | 'getIncompleteListforMobileNS1'
  | 'getLateListNS1'
  | 'getLeaveDetailsList'
  | 'getTimeInDutyOffList'
  | 'getTimeInListNS1'
  | 'getTimeOutListNS1';

/** A day on which somebody was absent, came late or left early. */
export const absenceListRow = record({
  /** The server spells it so. */
  effectiviedate: text,
  empName: text,
  /** Only on a late day: the hours of work, and two texts on how they were missed. */
  wpTimeIn: text,
  wpTimeOut: text,
  t1: text,
  t2: text,
});
