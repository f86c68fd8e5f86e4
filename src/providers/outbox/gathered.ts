import { inject } from '@angular/core';
import { Session, SessionEnded } from '@/providers/session/session';

/** How long the first one waits for others, in milliseconds. */
const moment = 100;

/** Makes one request of all that is asked for at about the same moment. It is asked for after the last of them. */
export function gathered<T, R>(ask: (all: readonly T[]) => Promise<R>): (one: T) => Promise<R> {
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
