import { rowsOf } from '@/providers/lists/server-list';
import {
  appliedDay,
  personText,
  type RequestKind,
  type RequestRow,
  sameIn,
  statusText,
} from '@/providers/requests/request-kind';
import { formTime, type Span } from '@/providers/requests/span';
import { formDay, minutesOf, type Moment, recordDay, shownDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { flag, list, record } from '@/records/reader';
import { type OvertimeRow, overtimeRow } from '@/records/requests/overtime';
import { requestStatus, type RequestStatus, statusCode, statuses } from '@/records/requests/request';

type Kind = RequestKind<OvertimeRow>;

/** A kind that asks for nothing but a span of time and a reason. */
export interface TimeKind extends Kind {
  /** What its records hold in place of a claim's type and amount. */
  marks: { n1: number; n2: 0; n3: 0; n4: '' };
}

const searchReply = rowsOf(record({ state: flag, admin: flag, data: list(overtimeRow) }), ({ state, data }) =>
  state ? data : [],
);

/** What the kinds have in common that travel as an overtime record. `callform` tells the server which is listed. */
export function overtimeBasis(callform: number, callSite: number) {
  return {
    search: (range) => ({
      operation: 'serviceOvertime/SearchOvertime',
      fields: {
        callform: String(callform),
        mstatus: '0',
        currentpage: '1',
        fromdate: range?.from ?? '',
        todate: range?.to ?? '',
      },
      reply: searchReply,
      callSite,
      quietOffline: true,
    }),
    filters: { days: true, members: true, statuses },
    isOwn: ({ empid }, { userId }) => empid === userId,
    isKeptFor: ({ parentId }, { empSK }) => parentId === empSK,
    isInInbox: true,
  } satisfies Partial<Kind>;
}

/** How such a request is saved. A server may write the times of a span otherwise. */
export const overtimeSave = {
  operation: 'serviceOvertime/saveOvertime',
  isSame(row, sent) {
    const asked = overtimeRow(sent);
    return JSON.stringify(spanOf(row)) === JSON.stringify(spanOf(asked)) && sameIn<OvertimeRow>('t5', 'n2')(row, asked);
  },
} satisfies Partial<Kind['save']>;

/** How such a request is deleted. */
export const overtimeRemoval = {
  operation: 'serviceOvertime/deleteOvertime',
  fields: ({ t6 }, { userId, userName }) => ({ t6, userId, userName }),
} satisfies Partial<Kind['remove']>;

/** What shows of such a request, but for the lines of its row. An approval shows its reason also when it has none. */
export function overtimeHead({
  t6,
  t17,
  n5,
  empid,
  empName,
  userId,
  userName,
}: OvertimeRow): Omit<RequestRow, 'lines'> {
  const status = requestStatus(n5);
  const verdict = t17 || (status === 'approved' ? '' : undefined);
  return { refNo: t6, empid, empName, status, decider: personText(userId, userName), verdict };
}

/** What the applicant's save says whatever the fields hold: of a new request, or of the stored one that it changes. */
export function overtimeApplication(stored: OvertimeRow | undefined, { empSK }: UserData, now: Moment): object {
  const { syskey = 0, t6 = 'TBA' } = stored ?? {};
  return { recordStatus: 1, syskey, parentId: empSK, t3: appliedDay(stored?.t3, now), t6, n5: statusCode('submitted') };
}

/** A stored request with another status, as it is sent. Its kind adds `n1` to `n4`. */
export function overtimeDecision(row: OvertimeRow, status: RequestStatus): object {
  const { syskey, parentId, t3, t5, t6, t7, t10, t13, t14 } = row;
  const stored = { syskey, parentId, t3, t5, t6, t7, t10, t13, t14 };
  return { recordStatus: 1, ...stored, ...spanFields(spanOf(row)), n5: statusCode(status) };
}

/** The span of a stored request, as forms hold it. */
export function spanOf({ t1, t2, t8, t9 }: OvertimeRow): Span {
  return { startDate: formDay(t1), endDate: formDay(t2), startTime: formTime(t8), endTime: formTime(t9) };
}

/** A span as the record carries it. */
export function spanFields({ startDate, endDate, startTime, endTime }: Span) {
  return {
    t1: recordDay(startDate),
    t2: recordDay(endDate),
    t8: startTime,
    t9: endTime,
    n8: minutesOf(startTime),
    n9: minutesOf(endTime),
  };
}

export function timeRow(row: OvertimeRow): RequestRow {
  return { ...overtimeHead(row), lines: [`${shownDay(row.t1)} - ${row.t7} Hrs ${statusText(row.n5, row.t4)}`] };
}

/** Overtime, late arrival or early out, by its entry of `timeKinds`. */
export function timeKind(n1: number, own: Pick<Kind, 'title' | 'reloadEvent'> & Partial<Kind>): TimeKind {
  const marks = { n1, n2: 0, n3: 0, n4: '' } as const;
  return {
    ...overtimeBasis(n1, 311),
    marks,
    row: timeRow,
    save: { ...overtimeSave, callSite: 313 },
    secondDecision: {
      lastDay: ({ t2 }) => t2,
      fields: (row, status) => ({ ...overtimeDecision(row, status), ...marks }),
    },
    remove: {
      ...overtimeRemoval,
      list: { callSite: 312, refusal: "Can't Delete!" },
      form: { callSite: 314, refusal: ' Delete fail!', closes: true },
    },
    ...own,
  };
}
