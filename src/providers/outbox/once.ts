import { HttpErrorResponse } from '@angular/common/http';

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

/** Whether a failed request may have arrived all the same: the server has not refused it in so many words. */
export function isUnclear(failure: unknown): boolean {
  const status = failure instanceof HttpErrorResponse ? failure.status : 0;
  return status < 400 || status === 408 || status === 429 || status >= 500;
}
