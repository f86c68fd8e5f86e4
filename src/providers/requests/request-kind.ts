import type { AppEvents } from '@/providers/events';
import type { TextPair } from '@/providers/texts/language';
import type { DayRange } from '@/providers/lists/chosen-days';
import type { ListKey, ListQuestion } from '@/providers/lists/server-list';
import { type Moment, recordDay, shownDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { isDecided, requestStatus, type RequestStatus } from '@/records/requests/request';

/** What lists and forms show of one request, whatever its kind. */
export interface RequestRow {
  /** The reference number, where the kind has one. */
  refNo?: string;
  /** User id and name of the applicant. */
  empid: string;
  empName: string;
  status?: RequestStatus;
  /** The lines of the list's row, under the reference number and the name. */
  lines: string[];
  /** The line that stands out; where none is named, the one with the status, or else the last. */
  main?: string;
  /** One more line, in the colour of good or of bad news. */
  notice?: { text: string; color: 'success' | 'danger' };
  /** Who decided it, and why, where the kind tells. */
  decider?: string;
  verdict?: string;
}

/** What a list can be narrowed by. */
export interface RequestFilters {
  /** The server is asked for the chosen days. */
  days?: boolean;
  /** The user's own requests show, or for a reporting officer the team's too. Without this choice all show. */
  members?: boolean;
  statuses?: readonly RequestStatus[];
  /** The names of the types that the server is asked for one at a time. A type's number is its place, from 0. */
  types?: readonly string[];
}

/** How a request is deleted at one place: in its list or in its form. */
interface Removal {
  callSite: number;
  /** What the user reads when the server refuses, in place of the server's own words. */
  refusal?: string;
  /** True when the form closes after a refusal too. */
  closes?: boolean;
}

/** The events that carry nothing. */
type PlainEvent = { [E in keyof AppEvents]: AppEvents[E] extends void ? E : never }[keyof AppEvents];

/** What one kind of request does in its own way; its list and its form share the rest with every other kind. */
export interface RequestKind<R extends object> {
  title: TextPair;
  /** Asks for all that the user may see, or for those of some days, of the chosen type. `admin` lets them decide. */
  search(range?: DayRange, type?: number): ListQuestion<R, object & { admin?: boolean }>;
  filters?: RequestFilters;
  /** Where the list is kept for the next time, if it is. */
  storeKey?: ListKey<R>;
  /** Where further lists of its requests are kept. */
  otherKeys?: readonly ListKey<R>[];
  /** What shows of a request. A list with types tells which of them it lists. */
  row(record: R, type?: number): RequestRow;
  /** What others have made of a request, where its row has no status that tells it. */
  outcome?(record: R): string;
  /** True when its requests have no reference numbers. */
  isUnnumbered?: boolean;
  /** True when the user is the one who asked. */
  isOwn(record: R, user: UserData): boolean;
  /** True when the record lies under the user's own key too, where a kind wants that before they change or delete it. */
  isKeptFor?(record: R, user: UserData): boolean;
  /** True when the one who asked may change and delete a request whatever its status, not only a submitted one. */
  goesByOwner?: boolean;
  save: {
    operation: string;
    callSite: number;
    /** Whether a listed request holds what was sent, but for its key: the answer to a save can get lost. */
    isSame(record: R, sent: object): boolean;
  };
  /** How a decided request is decided again; missing where the first decision stands. */
  secondDecision?: {
    /** The last day that the request is about, as "yyyyMMdd": the decision can be changed until that day is over. */
    lastDay(record: R): string;
    /** The stored request with its new status, as it is sent. */
    fields(record: R, status: RequestStatus, user: UserData): object;
    /** True when the server's list has no `admin`: everybody who sees the request may decide, but its applicant. */
    byAnybody?: boolean;
    /** True when there is nothing to choose: the request becomes a submitted one again. */
    sendsBack?: boolean;
    /** The number of the request, where it is not that of every save. */
    callSite?: number;
  };
  remove: {
    operation: string;
    fields(record: R, user: UserData): object;
    list: Removal;
    form: Removal;
  };
  /** Tells its lists to load again. */
  reloadEvent: PlainEvent;
  /** True when its list then asks for the chosen days again, not for all. */
  keepsRange?: boolean;
  /** True when its list begins again whenever the user comes back to it. */
  reloadsAtEntry?: boolean;
  /** True when the approval inbox shows this kind. */
  isInInbox: boolean;
}

/** For records that are listed under the same names as they are sent: these fields tell one request from another. */
export function sameIn<R extends object>(...fields: (keyof R)[]) {
  return (record: R, sent: object): boolean =>
    fields.every((field) => String(record[field] ?? '').trim() === String((sent as Partial<R>)[field] ?? '').trim());
}

/** The day on which a request was made, as "yyyyMMdd": the stored one, and for a new request the form's today. */
export function appliedDay(stored: string | undefined, [today]: Moment): string {
  return stored ?? recordDay(today);
}

/** A person as requests name them: user id, "_" and name, as far as they are known. */
export function personText(userId: string, name: string): string {
  return [userId, name].filter(Boolean).join('_');
}

/** A status as a row reads it, with the day of the decision; a code without a word shows as it stands. */
export function statusText(code: number, decidedOn: string): string {
  const status = requestStatus(code);
  return isDecided(status) && decidedOn ? `${status} (${shownDay(decidedOn)})` : (status ?? String(code));
}
