import { HttpErrorResponse } from '@angular/common/http';
import { computed, type Signal } from '@angular/core';
import { resource } from '@/providers/resource';
import { isAnswer } from '@/providers/servers/answers';
import { type Asking, Refusal } from '@/providers/servers/request-server';

/** Something that a form can't be sent without, such as a policy of the tenant's, or a list that it chooses from. */
export interface Needed<T = unknown> {
  readonly value: Signal<T | undefined>;
  readonly isLoading: Signal<boolean>;
  /** True while the server has not said, and the form wants to know; also at the next press after it went on without. */
  readonly isMissing: () => boolean;
  /** True when the answer brings something that the user has to see before it is sent. */
  readonly isNews: () => boolean;
  reload(): unknown;
  /** Asks once more, and waits for the answer. False when the form can't go on. */
  readAgain(): Promise<boolean>;
}

interface Need<T, P> {
  /** What it is asked for; nothing as long as the form can do without. */
  params?: () => P | undefined;
  /**
   * Asks the server. Nothing when that does not say, which the user has been told: a no and an empty list are answers.
   * What a form can be sent without hands `again` on, which comes with the second question.
   */
  read: (params: P, again?: Again) => Promise<T | undefined>;
  isNews?: (answer: T) => boolean;
}

export type Again = Pick<Asking, 'forgives'>;

/** Some servers lack an operation, or break down on it each time. A page in place of a reply may be anybody's. */
const isForgivable = (failure: unknown) =>
  failure instanceof Refusal || (failure instanceof HttpErrorResponse && isAnswer(failure));

/** Reads what a form needs as it opens. The form asks once more at Save if it is missing then, and sends nothing without. */
export function needed<T, P = true>({ params = () => true as P, read, isNews }: Need<T, P>): Needed<T> {
  const asked = computed(params);
  /** Whether the form does without the answer, for one press: its server may have been down for a moment only. */
  let isForgiven = false;
  const again: Again = { forgives: (failure) => (isForgiven = isForgivable(failure)) };
  const ask = (now: P, how?: Again) => {
    isForgiven = false;
    return read(now, how);
  };
  const source = resource({ params: asked, loader: (asking) => ask(asking.params as P) });
  return {
    value: source.value,
    isLoading: source.isLoading,
    isMissing: () => asked() !== undefined && (isForgiven || source.value() === undefined),
    isNews: () => {
      const answer = source.value();
      return answer !== undefined && !!isNews?.(answer);
    },
    reload: () => source.reload(),
    readAgain: async () => {
      const now = asked();
      if (now === undefined) return true;
      source.set(await ask(now, again));
      return source.value() !== undefined;
    },
  };
}
