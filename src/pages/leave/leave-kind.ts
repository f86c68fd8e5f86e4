import { personText, type RequestKind, sameIn, statusText } from '@/providers/requests/request-kind';
import { type ListQuestion, rowsIn, rowsOf } from '@/providers/lists/server-list';
import { shownDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { flag, list, record } from '@/records/reader';
import { type LeaveRow, leaveRow, nameOfLeave, storedLeave } from '@/records/requests/leave';
import { requestStatus, statusCode, statuses } from '@/records/requests/request';

export const leaveKind: RequestKind<LeaveRow> = {
  title: ['Leave', 'ခွင့်'],
  search: (range) => ({
    operation: 'serviceLeave/searchLeavetaken',
    fields: {
      callform: '0',
      mstatus: range ? '1' : '0',
      currentpage: '1',
      searchVal: '',
      fromdate: range?.from ?? '',
      todate: range?.to ?? '',
    },
    reply: rowsIn('dataList', leaveRow, { admin: flag }),
    callSite: 298,
  }),
  filters: { days: true, members: true, statuses },
  storeKey: 'searchLeavetaken',
  otherKeys: ['leavelistWithStatus', 'searchLeavetakenwp'],
  row: ({ t1, t2, t8, t11, n2, n5, type, empid, empName, apporveDate, userid, username }) => ({
    refNo: t8,
    empid,
    empName,
    status: requestStatus(n5),
    lines: [`${shownDay(t1)} - ${shownDay(t2)}`, `${n2} days of ${nameOfLeave(type)} ${statusText(n5, apporveDate)}`],
    decider: personText(userid, username),
    verdict: t11 || undefined,
  }),
  isOwn: ({ parentid }, { empSK }) => parentid === empSK,
  save: {
    operation: 'serviceLeave/saveLeavetaken',
    callSite: 301,
    isSame: (leave, sent) =>
      leave.typeSK === (sent as LeaveRow).n1 && sameIn<LeaveRow>('t1', 't2', 't5', 'n4', 'n8')(leave, sent),
  },
  secondDecision: {
    lastDay: ({ t2 }) => t2,
    fields: (leave, status, user) => ({
      ...sender(user),
      ...storedLeave(leave),
      n17: casualTypeOf(leave),
      n5: statusCode(status),
    }),
  },
  remove: {
    operation: 'serviceLeave/deleteLeavetaken',
    fields: ({ syskey, t8 }) => ({ syskey, t8 }),
    list: { callSite: 299, refusal: "Cann't Delete!" },
    form: { callSite: 307, refusal: "Cann't Delete!", closes: true },
  },
  reloadEvent: 'getleavelist',
  keepsRange: true,
  isInInbox: true,
};

/** How a leave was asked for, which only casual leave tells. */
export function casualTypeOf({ type, n17 }: LeaveRow): number {
  return type === 'Casual Leave' ? n17 : 0;
}

/** What a saved request says of the user who sends it. */
export function sender({ userId, userName, usersyskey }: UserData): object {
  return { usersyskey, recordstatus: 1, t9: `${userId}-${userName}` };
}

/** The requests for leave without pay that the user may see, of all days. */
export const leaveWithoutPay: ListQuestion<LeaveRow> = {
  ...leaveKind.search({ from: '', to: '' }),
  reply: rowsOf(
    record({ dataList: list(leaveRow) }),
    ({ dataList }) => dataList.filter(({ type }) => /without pay/i.test(type)),
    leaveRow,
  ),
  callSite: undefined,
};
