import { HttpErrorResponse } from '@angular/common/http';

/** What a form sends. Looking and sending fail when there is no clear answer. */
export interface Sending<A> {
  /** Whether the server holds it by now. */
  look: () => Promise<boolean>;
  send: () => Promise<A>;
}

/**
 * Brings what a form makes to its server once. After an answer that leaves open whether it has arrived it looks at once,
 * and again before every later try. It lasts as long as its form: what is to outlive that belongs into an outbox.
 */
export class Once<A> {
  /** Looks for what may have arrived. */
  private open?: () => Promise<boolean>;

  /** The server's answer, or "there" when that got lost and the thing was found. Fails when it is not known to be there. */
  async deliver({ look, send }: Sending<A>): Promise<A | 'there'> {
    if (await this.open?.()) return this.found();
    try {
      const answer = await send();
      this.open = undefined;
      return answer;
    } catch (failure) {
      this.open = isUnclear(failure) ? look : undefined;
      if (await this.open?.().catch(() => false)) return this.found();
      throw failure;
    }
  }

  private found(): 'there' {
    this.open = undefined;
    return 'there';
  }
}

/** Whether a failed request may have arrived all the same: the server has not refused it in so many words. */
export function isUnclear(failure: unknown): boolean {
  const status = failure instanceof HttpErrorResponse ? failure.status : 0;
  return status < 400 || status === 408 || status === 429 || status >= 500;
}
