import { rowsIn } from '@/providers/lists/server-list';
import { type RequestKind, sameIn } from '@/providers/requests/request-kind';
import { shownDay } from '@/providers/texts/time-texts';
import { statuses } from '@/records/requests/request';
import { type TrainingRequest, trainingRequest } from '@/records/requests/training';

export const trainingKind: RequestKind<TrainingRequest> = {
  title: ['Training Request', 'သင်တန်း'],
  search: () => ({
    operation: 'serviceTraining/readTrainingRequest',
    reply: rowsIn('dataList', trainingRequest),
    callSite: 270,
    quietOffline: true,
  }),
  storeKey: 'trainingNS',
  row: ({ t1, t4, n3, empid, empname }) => ({
    empid,
    empName: empname,
    // A training is never marked as completed.
    status: statuses.slice(0, 3)[n3 - 1],
    lines: [shownDay(t1), t4],
  }),
  isUnnumbered: true,
  isOwn: ({ parentid }, { empSK }) => parentid === empSK,
  save: { operation: 'serviceTraining/saveTraining', callSite: 268, isSame: sameIn('t4') },
  remove: {
    operation: 'serviceTraining/deleteTraining',
    fields: ({ syskey }) => ({ syskey }),
    list: { callSite: 272 },
    form: { callSite: 269 },
  },
  reloadEvent: 'requesttraining',
  isInInbox: true,
};
