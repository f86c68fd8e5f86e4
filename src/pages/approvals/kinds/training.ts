import { rowsOf } from '@/providers/lists/server-list';
import { recordToday, shownDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { asItCame, list } from '@/records/reader';
import { statusCode } from '@/records/requests/request';
import { type TrainingClassPlan, trainingClassPlan, type TrainingRequest } from '@/records/requests/training';
import { applicantLine, type ApprovalKind, dayField, textField } from './approval-kind';

export const training: ApprovalKind<TrainingRequest, TrainingClassPlan> = {
  icon: 'ios-bookmarks-outline',
  screen: 'PendingdetailTrainingPage',
  set: ({ traingRequestDataset: set }) => ({ rows: set.dataList, total: set.totalCount }),
  row: ({ empid, empname, t1, t4 }) => ({ id: empid, name: empname, lines: [shownDay(t1), t4] }),

  title: ['Training Details', 'သင်တန်း အချက်အလက်များ'],
  reversible: ['approved'],
  lookup: () => ({
    operation: 'serviceClassPlan/readClassPlanList',
    fields: { start: 1, size: 20, t1: recordToday() },
    reply: rowsOf(list(trainingClassPlan), (plans) => plans),
    callSite: 200,
  }),
  fields: (row, { status, listed, changes }) => [
    applicantLine(row.empid, row.empname),
    [textField('Course', row.t4)],
    [
      {
        label: 'Class plan',
        as: 'choice',
        entries: listed.map(({ syskey, t2 }) => ({ name: t2, data: syskey })),
        value: changes.classPlan ?? row.n2,
        change: status === 'approved' ? undefined : (classPlan) => ({ classPlan }),
      },
    ],
    [dayField('Applied Date', row.createddate)],
  ],
  decision: (row, { verdict, user }, { listed, changes: { classPlan = row.n2 } }) => ({
    objection: objectionTo(row, user),
    operation: 'serviceTraining/saveTraining',
    callSite: 201,
    body: () => ({
      syskey: row.syskey,
      parentid: user.empSK,
      t2: listed.findLast(({ syskey }) => syskey === classPlan)?.t1,
      t3: user.userName,
      t4: row.t4,
      n1: (asItCame(row) as TrainingRequest).n1,
      n2: classPlan,
      n3: statusCode(verdict),
      fcmtoken: undefined,
    }),
    event: 'requesttraining',
  }),
};

function objectionTo({ t4, empid }: TrainingRequest, { userId }: UserData): string | undefined {
  if (!t4) return 'Please fill course';
  return empid === userId ? "You can't approve/reject your training request" : undefined;
}
