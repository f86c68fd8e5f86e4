import { HttpErrorResponse } from '@angular/common/http';
import { replyValue } from '@/providers/servers/request-server';
import { record } from '@/records/reader';

/** How something reaches its server. Both fail when there is no clear answer. */
export interface Way<B, A> {
  send(body: B): Promise<A>;
  /** Whether the server holds what was sent. */
  look(sent: B): Promise<boolean>;
}

/** What the server turned out to hold when its answer was lost. */
export interface Found<B> {
  found: B;
}

/**
 * Brings what a form makes to its server once. After an answer that leaves open whether it has arrived it looks at once,
 * and again before every later try. It lasts as long as its form: what is to outlive that belongs into an outbox.
 */
export class Once<B> {
  /** What has left without a clear answer. */
  private sent?: B;

  /** True while nobody knows whether what has left is there. */
  get isOpen(): boolean {
    return this.sent !== undefined;
  }

  /** Fails when the thing is not known to be there. What is found may be older than what is to be sent now. */
  async deliver<A extends object>(body: B, { look, send }: Way<B, A>): Promise<A | Found<B>> {
    if (this.sent !== undefined && (await look(this.sent))) return this.found(this.sent);
    try {
      const answer = await send(body);
      this.sent = undefined;
      return answer;
    } catch (failure) {
      this.sent = isUnclear(failure) ? body : undefined;
      if (this.sent !== undefined && (await look(body).catch(() => false))) return this.found(body);
      throw failure;
    }
  }

  private found(found: B): Found<B> {
    this.sent = undefined;
    return { found };
  }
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
