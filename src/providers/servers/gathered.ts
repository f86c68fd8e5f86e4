import { inject } from '@angular/core';
import { Session, SessionEnded } from '@/providers/session/session';

/**
 * Makes one request of all that is asked for at about the same moment, and so after the last of them. The first one waits
 * for the others for so many milliseconds.
 */
export function gathered<T, R>(ask: (all: readonly T[]) => Promise<R>, moment = 100): (one: T) => Promise<R> {
  const session = inject(Session);
  let next: { all: T[]; answer: Promise<R> } | undefined;

  const askSoon = async (all: readonly T[]): Promise<R> => {
    const isThere = session.asker();
    await new Promise((after) => setTimeout(after, moment));
    next = undefined;
    if (!isThere()) throw new SessionEnded();
    return ask(all);
  };
  return (one) => {
    if (!next) {
      const all: T[] = [];
      next = { all, answer: askSoon(all) };
    }
    next.all.push(one);
    return next.answer;
  };
}
