import { type RequestKind, statusText } from '@/providers/requests/request-kind';
import type { ListQuestion } from '@/providers/requests/server-list';
import { shownDay } from '@/providers/time-texts';
import type { LeaveRow } from '@/records/leave';
import { requestStatus } from '@/records/request';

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
    callSite: 298,
    storeKey: range ? undefined : 'searchLeavetaken',
  }),
  row: ({ t1, t2, t8, t11, n2, n5, type, empName, apporveDate, userid, username }) => ({
    status: requestStatus(n5),
    heading: `${t8} ~ ${empName}`,
    lines: [`${shownDay(t1)} - ${shownDay(t2)}`, `${n2} days of ${nameOfLeave(type)} ${statusText(n5, apporveDate)}`],
    decider: `${userid}_${username}`,
    verdict: t11,
  }),
  isOwn: ({ parentid }, { empSK }) => parentid === empSK,
  lastDay: ({ t2 }) => t2,
  save: { operation: 'serviceLeave/saveLeavetaken', callSite: 301 },
  remove: {
    operation: 'serviceLeave/deleteLeavetaken',
    callSite: 299,
    fields: ({ syskey, t8 }) => ({ syskey, t8 }),
    refusal: "Cann't Delete!",
  },
  reloadEvent: 'getleavelist',
  isInInbox: true,
};

/** "Casual Leave" as "casual leave", and "Medical" as "medical leave". */
function nameOfLeave(type = ''): string {
  const name = type.toLowerCase();
  return name.includes('leave') ? name : `${name} leave`;
}

/** Every leave request that the user may see, of all days. */
export const everyLeave: ListQuestion<LeaveRow> = {
  ...leaveKind.search({ from: '', to: '' }),
  callSite: 160,
  storeKey: 'searchLeavetakenwp',
};

export function isWithoutPay({ type }: LeaveRow): boolean {
  return /without pay/i.test(type ?? '');
}
