import { attachmentsOf } from '@/providers/requests/attachments';
import { asItCame } from '@/records/reader';
import { type LeaveRow, nameOfLeave, storedLeave } from '@/records/requests/leave';
import { statusCode } from '@/records/requests/request';
import { applicantLine, type ApprovalKind, dayField, daysLine, daysText, textField, timeField } from './approval-kind';

const reversible = ['approved', 'rejected', 'completed'] as const;

export const leave: ApprovalKind<LeaveRow> = {
  icon: 'ios-clipboard-outline',
  set: ({ leavedataset }) => ({ rows: leavedataset.data, total: leavedataset.totalCount }),
  row: ({ t1, t2, t8, n2, empid, empName, type }) => ({
    id: t8,
    userId: empid,
    name: empName,
    lines: [daysText(t1, t2), `${n2} days of ${nameOfLeave(type)}`],
  }),
  leave: (row) => row,
  bulk: {
    reversible,
    decision({ leavedataset }, ticked, { verdict, domain }) {
      const rows = ticked(leavedataset.dataList).map((row) => ({ ...asItCame(row), n5: statusCode(verdict), domain }));
      return { handover: rows, body: (t11) => ({ leavedataset: { dataList: rows.map((row) => ({ ...row, t11 })) } }) };
    },
  },

  title: ['Leave Details', 'ခွင့် အချက်အလက်များ'],
  reversible,
  fields: (row) => [
    applicantLine(row.empid, row.empName),
    [textField('Ref No.', row.t8), textField('Leave Type', row.type)],
    [textField('Handover Person', row.t12)],
    [dayField('Applied Date', row.t3), timeField('Applied Time', row.t10)],
    daysLine(row.t1, row.t2),
    [!!row.fromtime && textField('Start Time', row.fromtime), !!row.totime && textField('End Time', row.totime)],
    [textField('Duration', row.n2)],
    [textField('Reason', row.t5)],
    [textField('Remark', row.t6)],
  ],
  attachments: ({ t7, type }) => ({
    form: 'leave',
    names: attachmentsOf(t7).slice(0, type.includes('Medical') ? undefined : 1),
  }),
  decision(row, { verdict, user: { usersyskey, empSK }, domain }) {
    const entry = {
      ...storedLeave(row),
      usersyskey,
      empSK,
      domain,
      recordstatus: 1,
      n5: statusCode(verdict),
    };
    return {
      handover: [entry],
      reason: {},
      operation: 'serviceLeave/saveLeavetaken',
      callSite: 204,
      body: (t11) => ({ ...entry, t11 }),
    };
  },
};
