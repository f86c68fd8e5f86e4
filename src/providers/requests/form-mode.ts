import type { RequestKind } from '@/providers/requests/request-kind';
import { recordToday } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { isDecided } from '@/records/requests/request';

/** What a form lets the user do with a request: fill in, change or delete, decide again, or only look. */
export type FormMode = 'new' | 'own' | 'decide' | 'look';

/** The mode of a form with a request, or with none; `mayDecide` lets the user decide about others. */
export function formMode<R extends object>(
  kind: RequestKind<R>,
  record: R | undefined,
  user: UserData,
  mayDecide: boolean,
  today = recordToday(),
): FormMode {
  if (!record) return 'new';
  const { status } = kind.row(record);
  if (kind.isOwn(record, user)) {
    const isOpen = status === 'submitted' || kind.goesByOwner;
    return isOpen && (kind.isKeptFor?.(record, user) ?? true) ? 'own' : 'look';
  }
  const again = kind.secondDecision;
  return isDecided(status) && again && (mayDecide || again.byAnybody) && today <= again.lastDay(record)
    ? 'decide'
    : 'look';
}

/** True when the fields of the form only show the request. */
export function isLocked(mode: FormMode): boolean {
  return mode === 'look' || mode === 'decide';
}
