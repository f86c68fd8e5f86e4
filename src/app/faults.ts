import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { withoutKeys } from '@/providers/log';
import { Refusal } from '@/providers/servers/request-server';
import { SessionEnded } from '@/providers/session/session';

/** A place in a stack, as the web views of both phones write it. */
const places = /^( +at .+|.*@\S+:\d+:\d+)$/gm;

/**
 * Writes down what goes wrong. Who has left has broken off what they had begun: that is no fault. A failure may hold a whole
 * reply, so a release writes its text alone.
 */
export class Faults extends ErrorHandler {
  override handleError(failure: unknown): void {
    if (!(failure instanceof SessionEnded)) super.handleError(SANDBOX ? failure : faultText(failure));
  }
}

/** What kind of failure it is, its words and where it arose, and so for its causes; nothing of a record or a session. */
export function faultText(failure: unknown, causes = 3): string {
  if (typeof failure === 'string') return unquoted(failure);
  const isError = failure instanceof Error || failure instanceof HttpErrorResponse;
  if (!isError) return Object.prototype.toString.call(failure);
  const { name, stack, cause } = failure as Error;
  const lines = [`${name}: ${wordsOf(failure)}`, ...(String(stack).match(places) ?? []).map(withoutKeys)];
  if (cause && causes) lines.push(`Caused by ${faultText(cause, causes - 1)}`);
  return lines.join('\n');
}

function wordsOf(failure: Error): string {
  if (failure instanceof Refusal) return 'A server has refused';
  // Plugins may put anything there. A fault in here would have the browser write the whole failure.
  const words = String(failure.message);
  return failure instanceof SyntaxError ? unquoted(words) : withoutKeys(words);
}

/** Without what is quoted, such as the part of a reply that could not be read. */
function unquoted(words: string): string {
  return withoutKeys(words.replace(/".*/s, '…'));
}
