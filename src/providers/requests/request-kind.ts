import type { AppEvents } from '@/providers/events';
import type { TextPair } from '@/providers/language';
import type { ListKey, ListQuestion } from '@/providers/server-list';
import { shownDay } from '@/providers/time-texts';
import { requestStatus, type RequestStatus } from '@/records/request';
import type { UserData } from '@/records/session';

/** The days that a list is narrowed to, as "yyyyMMdd". */
export interface DayRange {
  from: string;
  to: string;
}

/** What lists and forms show of one request, whatever its kind. */
export interface RequestRow {
  refNo: string;
  /** User id and name of the applicant. */
  empid: string;
  empName: string;
  status: RequestStatus | undefined;
  /** The lines of the list's row, under the reference number and the name. */
  lines: string[];
  /** Who decided it, and why. */
  decider: string;
  verdict: string;
}

/** The events that carry nothing. */
type PlainEvent = { [E in keyof AppEvents]: AppEvents[E] extends void ? E : never }[keyof AppEvents];

/** What one kind of request does in its own way; its list and its form share the rest with every other kind. */
export interface RequestKind<R extends object> {
  title: TextPair;
  /** Asks for all that the user may see, or for those of some days. */
  search(range?: DayRange): ListQuestion<R>;
  /** Where the list is kept for the next time. */
  storeKey: ListKey<R>;
  row(record: R): RequestRow;
  /** True when the user is the one who asked. */
  isOwn(record: R, user: UserData): boolean;
  /** The last day it is about, as "yyyyMMdd": a decision can be changed until that day is over. */
  lastDay(record: R): string;
  save: { operation: string; callSite: number };
  /** The stored request as a user sends it who has decided it again. */
  decided(record: R, decision: RequestStatus, user: UserData): object;
  remove: {
    operation: string;
    fields(record: R, user: UserData): object;
    /** The numbers of the request where it is sent from. */
    callSites: { list: number; form: number };
    refusal: string;
  };
  /** Tells its lists to load again. */
  reloadEvent: PlainEvent;
  /** True when the approval inbox shows this kind. */
  isInInbox: boolean;
}

/** A status as a row reads it, with the day of the decision; a code without a word shows as it stands. */
export function statusText(code: number, decidedOn: string | undefined): string {
  const status = requestStatus(code);
  const isDecided = status === 'approved' || status === 'rejected';
  return isDecided && decidedOn ? `${status} (${shownDay(decidedOn)})` : (status ?? String(code));
}
