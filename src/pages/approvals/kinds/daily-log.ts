import { typedText } from '@/providers/daily-log/word-mask';
import { rowsIn } from '@/providers/lists/server-list';
import { type DailyLogEntry, type DailyLogType, dailyLogType } from '@/records/attendance/daily-log';
import { statusCode } from '@/records/requests/request';
import { applicantLine, type ApprovalKind, dayField, daysText, nameIn, textField, timeField } from './approval-kind';

export const dailyLog: ApprovalKind<DailyLogEntry, DailyLogType> = {
  icon: 'ios-calendar-outline',
  screen: 'PendingDetailDailylogPage',
  set: ({ dailylog }) => ({ rows: dailylog.res, total: dailylog.totalcount }),
  row: (row) => ({
    id: row.userId,
    name: row.userName,
    lines: [daysText(row.t1, row.t2), `(${row.t3} - ${row.t4})`],
    excerpt: description(row),
  }),
  bulk: {
    reversible: [],
    decision({ dailylog }, ticked) {
      const blank = { sessionID: '', fcmtoken: '', domain: '', n19: 0, n20: 0 };
      const datalist = ticked(dailylog.res).map(({ syskey, t6, n1 }) => ({ syskey, t6, n1, ...blank }));
      // Unlike every other, this body does not name the approver as `syskey`.
      return { body: () => ({ dailydataset: { datalist }, syskey: undefined }) };
    },
  },

  title: ['Daily Log Details', 'နေ့စဉ်မှတ်တမ်း အချက်အလက်များ'],
  reversible: [],
  lookup: () => ({
    operation: 'serviceAttendance/readbyDailylogtypevantor',
    reply: rowsIn('dataList', dailyLogType),
    callSite: 291,
  }),
  fields: (row, { listed }) => [
    applicantLine(row.userId, row.userName),
    [dayField('Applied Date', row.t11)],
    [dayField('Start Date', row.t1), dayField('End Date', row.t2)],
    [timeField('Start Time', row.t3), timeField('End Time', row.t4)],
    [textField('Type', nameIn(listed, row.n2))],
    [textField('Class', row.t10)],
    [textField('Daily Log', description(row))],
  ],
  decision: ({ syskey, t6, n1 }, { verdict, user }) => ({
    operation: 'serviceAttendance/updateDailyLog',
    callSite: 201,
    // The approver travels as `n20`, and only so.
    body: () => ({ syskey, t6, n1, n19: statusCode(verdict), n20: user.empSK, empSK: undefined }),
  }),
};

function description({ t6 }: DailyLogEntry): string {
  return typedText(t6);
}
