import type { Choice } from '@/components/forms/choice-list';
import type { Decision, Verdict } from '@/pages/approvals/deciding/decision';
import type { ListQuestion } from '@/providers/lists/server-list';
import type { Attachment } from '@/providers/requests/attachments';
import { personText } from '@/providers/requests/request-kind';
import { formTime, type Span } from '@/providers/requests/span';
import type { FileForm } from '@/providers/storage/stored-files';
import type { TextPair } from '@/providers/texts/language';
import { formDay, minutesOf, shownDay, timeAt } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import type { ApprovalBundle } from '@/records/requests/approval';
import type { LeaveRow } from '@/records/requests/leave';
import type { RequestStatus, SetupEntry } from '@/records/requests/request';

/** Who decides what, at which tenant. */
export interface Deciding {
  verdict: Verdict;
  user: UserData;
  domain: string;
}

/** What the approver has changed of a request before deciding it. */
export interface ApproverChanges {
  span?: Span;
  /** The hours of the last span that had any. */
  hours?: string;
  reason?: string;
  classPlan?: number;
}

/** What a detail screen knows beside its request. */
export interface Shown<L> {
  status?: RequestStatus;
  /** The answer to the kind's `lookup`; empty until it is there. */
  listed: L[];
  changes: ApproverChanges;
}

/** A field of a detail screen: a text, unless it says otherwise. Without `change` it is only there to be read. */
export type Field =
  | {
      label: string;
      as?: 'day' | 'time';
      value: string;
      isChanged?: boolean;
      change?: (value: string) => ApproverChanges;
    }
  | {
      label: string;
      as: 'choice';
      value: number;
      entries: Choice<number>[];
      change?: (value: number) => ApproverChanges;
    };

/** How one request of a kind is shown in full and decided. */
export interface DetailKind<R extends object, L = unknown> {
  title: TextPair;
  isInEnglish?: boolean;
  /** The statuses from which a decision on one request can be reversed. */
  reversible: readonly RequestStatus[];
  /** Asks for what the request names only by its key. */
  lookup?(row: R, user: UserData): Omit<ListQuestion<L>, 'storeKey'>;
  /** The fields, line by line; `false` stands for one that this request does not have. */
  fields(row: R, shown: Shown<L>): (Field | false)[][];
  attachments?(row: R): { form: FileForm; names: Attachment[] };
  /** The leave whose applicant's summary can be opened. */
  leave?(row: R): LeaveRow;
  decision(row: R, deciding: Deciding, shown: Shown<L>): Decision;
  /** Its requests in a bundle, and how many the server counts. */
  set?(bundle: ApprovalBundle): { rows: R[]; total: number };
  closesWhenRefused?: boolean;
}

/** How the ticked requests of a kind are decided at once. */
export interface BulkKind {
  /** The statuses from which that can be reversed. */
  reversible: readonly RequestStatus[];
  /** True when rejected requests have no boxes to tick. */
  hidesRejectedTicks?: boolean;
  /** What the kind brings to the decision; `ticked` narrows a list of the bundle down. */
  decision(
    bundle: ApprovalBundle,
    ticked: <T extends { syskey: number }>(rows: T[]) => T[],
    deciding: Deciding,
  ): Pick<Decision, 'body' | 'handover'>;
}

/** A kind of request that forms a group of the inbox. */
export interface ApprovalKind<R extends { syskey: number } = { syskey: number }, L = unknown> extends DetailKind<R, L> {
  icon: string;
  /** The screen that shows one request, where that is not the usual one. */
  screen?: 'PendingDetailDailylogPage' | 'PendingdetailTrainingPage';
  set(bundle: ApprovalBundle): { rows: R[]; total: number };
  /** True when only reporting officers are shown its requests. */
  isForOfficers?: boolean;
  /**
   * A request in the inbox: what it goes by, whose it is, a few lines, and one that is cut where it is long. The
   * applicant's ID is missing where the request goes by that.
   */
  row(row: R): { id: string; userId?: string; name: string; lines: string[]; excerpt?: string };
  bulk?: BulkKind;
}

/**
 * Whether requests stand in a bundle as they were read. One that waits no more has been decided or taken back; those of
 * another status may be missing because they are older.
 */
export function areCurrent<R extends { syskey: number }, L>(
  kind: DetailKind<R, L>,
  read: readonly R[],
  status: RequestStatus | undefined,
  bundle: ApprovalBundle,
): boolean {
  const textOf = (row: R) => JSON.stringify(kind.fields(row, { status, listed: [], changes: {} }));
  const current = new Map(kind.set?.(bundle).rows.map((row) => [row.syskey, row]));
  return read.every((row) => {
    const now = current.get(row.syskey);
    return now ? textOf(now) === textOf(row) : status !== 'submitted';
  });
}

export function textField(label: string, value: string | number) {
  return { label, value: String(value) } satisfies Field;
}

export function dayField(label: string, yyyyMMdd: string) {
  return { label, as: 'day', value: formDay(yyyyMMdd) } satisfies Field;
}

export function timeField(label: string, time: string) {
  const value = /[AP]M/i.test(time) ? timeAt(minutesOf(time)) : formTime(time);
  return { label, as: 'time', value } satisfies Field;
}

/** The first line of most details: who has asked. */
export function applicantLine(userId: string, name: string): Field[] {
  return [textField('Employee', personText(userId, name))];
}

/** The first and the last day of a request, which need not have a last one. */
export function daysLine(first: string, last: string): (Field | false)[] {
  return [dayField('Start Date', first), !!last && dayField('End Date', last)];
}

/** The days of a request, as its row in the inbox tells them. */
export function daysText(first: string, last: string): string {
  return `(${shownDay(first)} - ${shownDay(last)})`;
}

/** The name behind a key; empty when the list does not have it. */
export function nameIn(entries: SetupEntry[], key: number): string {
  return entries.find(({ syskey }) => syskey === key)?.t2 ?? '';
}
