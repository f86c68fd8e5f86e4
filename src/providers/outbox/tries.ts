import { HttpErrorResponse } from '@angular/common/http';
import { Refusal, replyValue } from '@/providers/servers/request-server';
import { SessionEnded } from '@/providers/session/session';
import { record, text } from '@/records/reader';

/** How often something was tried without a clear answer, and since when. */
export interface Tries {
  count: number;
  since: number;
  /** When it was counted last. Older versions have not kept that. */
  last?: number;
}

/** After so many tries, and a day, nothing more is expected. */
const many = 12;
const hour = 60 * 60 * 1000;
const day = 24 * hour;
/** How long the second try of a file is followed by none. Each later one doubles that: it may cost its user megabytes. */
const pause = 30_000;

const fault = record({ message: text, msgDesc: text });

/** Whether nobody has answered a request, or nobody is there any more to hear it. */
export function isWithoutNetwork(failure: unknown): boolean {
  return failure instanceof SessionEnded || (failure instanceof HttpErrorResponse && failure.status === 0);
}

/** Whether a proxy has answered that the server behind it is away. */
export function isAway(failure: unknown): boolean {
  return [502, 503, 504].includes((failure as { status?: number }).status ?? 200);
}

/** Whether a failure is an answer of the server's own, however unclear, and not the lack of one. */
export function isAnswer(failure: unknown): boolean {
  return !isWithoutNetwork(failure) && !isAway(failure);
}

export function oneMore(tries?: Tries): Tries {
  const last = Date.now();
  return { count: (tries?.count ?? 0) + 1, since: tries?.since ?? last, last };
}

/** As `oneMore`, for what is tried all the time: all that a server answers while it is down for minutes counts once. */
export function oneMoreHour(tries?: Tries): Tries {
  return tries && ageOf(tries.last ?? tries.since) < hour ? tries : oneMore(tries);
}

export function isHopeless({ count, since }: Tries): boolean {
  return count >= many && ageOf(since) >= day;
}

/** Whether it is time to try a file again. */
export function isFileDue({ count, since, last = since }: Tries = { count: 0, since: 0 }): boolean {
  return count < 2 || ageOf(last) >= pause * 2 ** (count - 2);
}

/** The last try of a file comes more than eight hours after the first. */
export function isFileHopeless({ count }: Tries): boolean {
  return count >= many;
}

/** How long ago a moment is. The phone's clock may have been put back. */
function ageOf(moment: number): number {
  return Math.abs(Date.now() - moment);
}

/** A server's words to a request that it did not do. */
export function wordsIn(failure: unknown): string {
  if (failure instanceof Refusal) return failure.message;
  if (!(failure instanceof HttpErrorResponse)) return '';
  const { message, msgDesc } = fault(replyValue(failure.error));
  return msgDesc || message;
}

/**
 * Whether a failed request may have arrived all the same, or may do so the next time: its server has not refused it in so
 * many words. While that is being renewed, something else answers 404 in its place.
 */
export function isUnclear(failure: unknown): boolean {
  if (!(failure instanceof HttpErrorResponse)) return true;
  const { status, error } = failure;
  // A gateway refuses some texts, and files that are too large, on a page of its own: that holds.
  if (status === 403 || status === 413) return false;
  return status < 400 || status === 408 || status === 429 || status >= 500 || !record({}).fits(replyValue(error));
}
