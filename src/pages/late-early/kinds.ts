import { timeKind } from '@/providers/requests/overtime-kind';
import { timeKinds } from '@/records/requests/overtime';

export const lateArrivalKind = timeKind(timeKinds.lateArrival, {
  title: ['Late Arrival', 'နောက်ကျရန်'],
  reloadEvent: 'getLateArrivalList',
  reloadsAtEntry: true,
});

export const earlyOutKind = timeKind(timeKinds.earlyOut, {
  title: ['Early Out', 'စောထွက်ရန်'],
  reloadEvent: 'getEarlyOutList',
  reloadsAtEntry: true,
});
