import type { TextPair } from '@/providers/texts/language';
import type { CheckSummaryCounts, OfficerCounts, SummaryListKey } from '@/records/attendance/summaries';

/** One kind of attendance: how it shows, and where the two summaries find its count and its people. */
export interface Category {
  /** Names the category to its list. */
  paramNo: number;
  label: TextPair;
  colour: string;
  /** Counts some of the people of the category before it. */
  isPart?: boolean;
  /** Tenants without it get no count of it, and no entry. */
  isOptional?: boolean;
  admin: {
    count: keyof CheckSummaryCounts;
    operation: string;
    /** How the rows of a page are named: in a `pager`, or by `start` and `size`. */
    paging: 'pager' | 'size';
    /** The list is asked for the summary's day; the others are of the server's. */
    isDated?: boolean;
    /** Fields in which its request differs from the others. */
    fields?: object;
    storeKey?: SummaryListKey;
    callSite: number;
  };
  officer?: {
    count: keyof OfficerCounts;
    n1: number;
    storeKey: SummaryListKey;
    label?: TextPair;
    isOptional?: boolean;
  };
}

export const timeIn: TextPair = ['Time In', 'အလုပ်ဝင်'];
export const timeOut: TextPair = ['Time Out', 'အလုပ်ဆင်း'];

/** The title of a list of no known category. */
export const untitled: TextPair = ['TimeSummaryDetail', 'TimeSummaryDetail'];

/** In the order in which they show. */
export const categories: readonly Category[] = [
  {
    paramNo: 1,
    label: ['Absence', 'ပျက်ကွက်'],
    colour: '#f53d3d',
    admin: {
      count: 'absentcount',
      operation: 'serviceAdmin/getAbsentList',
      paging: 'pager',
      isDated: true,
      fields: { fcmtoken: undefined },
      storeKey: 'getAbsentListNS1',
      callSite: 362,
    },
    officer: { count: 't5', n1: 5, storeKey: 'getAbsentListNS1', isOptional: true },
  },
  {
    paramNo: 12,
    label: ['Leave', 'ခွင့်'],
    colour: 'hsl(37, 94%, 44%)',
    isOptional: true,
    admin: { count: 'm_leavecount', operation: 'serviceSummary/getLeaveCount', paging: 'size', callSite: 369 },
    officer: { count: 't3', n1: 3, storeKey: 'getLeaveDetailsList' },
  },
  {
    paramNo: 13,
    label: ['Duty Off', 'နားရက်'],
    colour: '#5473b7',
    isOptional: true,
    admin: { count: 'm_dutyofcount', operation: 'serviceSummary/getDutyoff', paging: 'size', callSite: 369 },
    officer: { count: 't4', n1: 4, storeKey: 'getDutyOffList' },
  },
  {
    paramNo: 2,
    label: ['Time In - Duty On', 'အလုပ်ဝင် - တာဝန်ရက်'],
    colour: '#56b056',
    admin: {
      count: 'timeincount',
      operation: 'serviceAdmin/getTimeInList',
      paging: 'pager',
      isDated: true,
      storeKey: 'getTimeInListNS1',
      callSite: 363,
    },
    officer: { count: 't1', n1: 1, storeKey: 'getTimeInListNS1', label: timeIn },
  },
  {
    paramNo: 3,
    label: ['Late Arrival', 'နောက်ကျ'],
    colour: '#f7d661',
    isPart: true,
    admin: {
      count: 'latecount',
      operation: 'serviceAdmin/getLateList',
      paging: 'pager',
      isDated: true,
      storeKey: 'getLateListNS1',
      callSite: 364,
    },
    officer: { count: 't9', n1: 8, storeKey: 'getLateListNS1' },
  },
  {
    paramNo: 20,
    label: ['Time In - Duty Off', 'အလုပ်ဝင် - နားရက်'],
    colour: '#808080',
    admin: {
      count: 'm_timeinnoduty',
      operation: 'serviceAdmin/getTimeDutyOff',
      paging: 'size',
      storeKey: 'getTimeInDutyOffList',
      callSite: 368,
    },
  },
  {
    paramNo: 11,
    label: timeOut,
    colour: '#808080',
    admin: {
      count: 'm_timeOutcount',
      operation: 'serviceAdmin/getTimeOutList',
      paging: 'pager',
      isDated: true,
      storeKey: 'getTimeOutListNS1',
      callSite: 367,
    },
    officer: { count: 't2', n1: 2, storeKey: 'getTimeOutListNS1' },
  },
  {
    paramNo: 10,
    label: ['Outstanding', 'မပြည့်စုံသေး'],
    colour: '#2f4f4f',
    admin: {
      count: 'm_incomplete',
      operation: 'serviceAdmin/getIncompleteListforMobile',
      paging: 'pager',
      isDated: true,
      storeKey: 'getIncompleteListforMobileNS1',
      callSite: 366,
    },
    officer: { count: 't6', n1: 6, storeKey: 'getIncompleteListforMobileNS1' },
  },
  {
    paramNo: 7,
    label: ['Customer Sites and Events', 'ဖောက်သည်နေရာများနှင့် ပွဲများ'],
    colour: '#745898',
    admin: {
      count: 'csande',
      operation: 'serviceAdmin/getCSandEList',
      paging: 'pager',
      storeKey: 'getCSandEListNS1',
      callSite: 365,
    },
    officer: { count: 't7', n1: 7, storeKey: 'getCSandEListNS1' },
  },
];

export function categoryOf(paramNo: number): Category | undefined {
  return categories.find((category) => category.paramNo === paramNo);
}
