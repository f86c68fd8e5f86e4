import { HttpErrorResponse } from '@angular/common/http';
import { SessionEnded } from '@/providers/session/session';
import { flag, optional, record, text } from '@/records/reader';
import { Refusal, replyValue } from './request-server';

/** The key of a stored record, as its server writes it. */
export type Key = number | string;

/** A clear answer; `said` are the server's words to what it has taken. Whatever is unclear throws instead. */
export type Answer = { key?: Key; said?: string; refusal?: undefined } | { refusal: string };

const verdict = record({ state: optional(flag), msgDesc: text });
const fault = record({ message: text, msgDesc: text });

/** What a server says to something that it was to do. Without a `state` nobody knows whether it is done. */
export function answerOf(reply: unknown): Answer {
  const { state, msgDesc } = verdict(reply);
  if (state || msgDesc === 'Duplicate Entry.') return {};
  if (state === undefined) throw new Error('The reply does not say whether it is done');
  return { refusal: msgDesc };
}

/** A server that finds a fault in a request has not taken it. Every other failure leaves that open, and goes on. */
export function refusalIn(failure: unknown): { refusal: string } {
  if (isUnclear(failure)) throw failure;
  return { refusal: wordsIn(failure) };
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

/** Whether a failure is an answer of the server's own, however unclear, and not the lack of one. */
export function isAnswer(failure: unknown): boolean {
  return !isWithoutNetwork(failure) && !isAway(failure);
}

/** Whether nobody has answered a request, or nobody is there any more to hear it. */
export function isWithoutNetwork(failure: unknown): boolean {
  return failure instanceof SessionEnded || (failure instanceof HttpErrorResponse && failure.status === 0);
}

/** Whether a proxy has answered that the server behind it is away. */
export function isAway(failure: unknown): boolean {
  return [502, 503, 504].includes((failure as { status?: number }).status ?? 200);
}

/** A server's words to a request that it did not do. */
export function wordsIn(failure: unknown): string {
  if (failure instanceof Refusal) return failure.message;
  if (!(failure instanceof HttpErrorResponse)) return '';
  const { message, msgDesc } = fault(replyValue(failure.error));
  return msgDesc || message;
}
