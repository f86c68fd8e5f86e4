import { timeKind, timeRow } from '@/providers/requests/overtime-kind';
import { timeKinds } from '@/records/requests/overtime';

export const overtimeKind = timeKind(timeKinds.overtime, {
  title: ['Overtime', 'အချိန်ပို'],
  reloadEvent: 'getovertimelist',
  row: (overtime) => ({ ...timeRow(overtime), verdict: overtime.t17 || undefined }),
  storeKey: 'overtimeList',
});
