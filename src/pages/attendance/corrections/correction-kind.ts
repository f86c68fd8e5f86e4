import { numbered } from '@/components/forms/choice-list';
import { rowsIn } from '@/providers/lists/server-list';
import { personText, type RequestKind, sameIn, statusText } from '@/providers/requests/request-kind';
import { shownDay } from '@/providers/texts/time-texts';
import {
  type AttApproval,
  attApproval,
  checkinoutdate,
  type CorrectableRecord,
  correctionTypes,
  storedCorrection,
} from '@/records/requests/correction';
import { requestStatus, statusCode, statuses } from '@/records/requests/request';

/** The names of the types, in the order of their numbers. */
const typeNames = ['Incomplete', 'Unregister'];
export const typeChoices = numbered(typeNames);

/** The screens that pick a record, in the same order. */
export const pickers = ['IncompletePage', 'UnregisterPage'] as const;

/** The operations on corrections take no push token, and some of them not the user's key either. */
export const noToken = { fcmtoken: undefined };
export const sessionOnly = { ...noToken, empSK: undefined };

const removal = { callSite: 314, refusal: ' Delete fail!', closes: true };

export const correctionKind: RequestKind<AttApproval> = {
  title: ['Unregister/Incomplete', 'နေရာမမှန်/မပြည့်စုံ'],
  search: (range, type = correctionTypes.incomplete) => ({
    operation:
      type === correctionTypes.unregistered
        ? 'serviceAttApproval/searchUnregAttApproval'
        : 'serviceAttApproval/searchAttApproval',
    fields: { ...noToken, callform: type, mstatus: '0', fromdate: range?.from ?? '', todate: range?.to ?? '' },
    reply: rowsIn('dataList', attApproval),
    callSite: 284,
    quietOffline: true,
  }),
  filters: { days: true, members: true, statuses, types: typeNames },
  storeKey: 'incomAndUnregNS',
  row(request, type = request.type) {
    const { refNo, empID, empName, appliedDate, approvedDate, t7, userid, username } = request;
    const status = requestStatus(request.status);
    const outcome = `${shownDay(appliedDate)} - ${t7} Hrs ${status ? statusText(request.status, approvedDate) : ''}`;
    const lines = [...(status === 'submitted' ? [] : [outcome]), ...recordLines(request, type)];
    return { refNo, empid: empID, empName, status, lines, main: mainOf(lines), decider: personText(userid, username) };
  },
  isOwn: ({ empID }, { userId }) => empID === userId,
  save: {
    operation: 'serviceAttApproval/saveAttApprovalList',
    callSite: 313,
    isSame: (correction, sent) =>
      // A day that a record lacks goes out empty.
      (['dateIn', 'dateOut'] as const).every((day) =>
        [correction[day], '', null].includes((sent as AttApproval)[day]),
      ) && sameIn<AttApproval>('timeIn', 'timeOut', 'inoutType', 'reason', 'remark')(correction, sent),
  },
  secondDecision: {
    byAnybody: true,
    sendsBack: true,
    lastDay: ({ dateOut }) => dateOut,
    fields(request, status, { userId, userName, usersyskey }) {
      const { inoutSyskey, inoutType, dateIn, dateOut, incompleteBatchNo = '', effectiveDate = '' } = request;
      return {
        ...storedCorrection(request),
        inoutSyskey,
        inoutType,
        dateIn,
        dateOut,
        incompleteBatchNo,
        effectiveDate,
        ...noToken,
        userid: userId,
        username: userName,
        usersyskey,
        status: statusCode(status),
        // What the server keeps for itself begins anew.
        approvedBy: '',
        approvedDate: '',
        createddate: '',
        modifieddate: '',
        fromdate: '',
        todate: '',
        roID: '',
        autokey: 0,
      };
    },
  },
  remove: {
    operation: 'serviceAttApproval/deleteAttApproval',
    fields: ({ syskey }, { empSK }) => ({ ...sessionOnly, syskey, empSyskey: empSK }),
    list: removal,
    form: removal,
  },
  reloadEvent: 'getAttlist',
  reloadsAtEntry: true,
  isInInbox: true,
};

/** What a row tells of a record of one type; nothing in a list of both. */
export function recordLines(record: CorrectableRecord, type: number): string[] {
  const { dateIn, timeIn, dateOut, timeOut, inoutType } = record;
  switch (type) {
    case correctionTypes.incomplete:
      return [
        `Date in ~ ${shownDay(dateIn)}`,
        `Time in ~ ${timeIn}`,
        `Date Out ~ ${shownDay(dateOut)}`,
        `Time Out ~ ${timeOut}`,
      ];
    case correctionTypes.unregistered:
      return [`Check In/Out date ~ ${shownDay(checkinoutdate(record))}`, `Attendance Type ~ ${inoutType}`];
    default:
      return [];
  }
}

/** The line that stands out: the first one that tells something, for a record may lack its time in. */
export function mainOf(lines: readonly string[]): string | undefined {
  return lines.find((line) => !/~\s*$/.test(line));
}
