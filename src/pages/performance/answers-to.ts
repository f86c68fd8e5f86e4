import { linkedSignal, type WritableSignal } from '@angular/core';

/**
 * The answers to the questions that show. What the user has written to others is there again when those are chosen anew:
 * `questions` names them, and `blank` brings them, a moment after their choice.
 */
export function answersTo<A extends object>(
  questions: () => string,
  blank: () => A,
): WritableSignal<A> & { areWritten: () => boolean } {
  const written = new Map<string, A>();
  let shown: { name: string; answers?: A } = { name: '' };
  const answers = linkedSignal<{ name: string; blank: A }, A>({
    source: () => ({ name: questions(), blank: blank() }),
    computation: (now, before) => {
      if (before && before.value !== shown.answers) written.set(shown.name, before.value);
      if (before?.source.blank === now.blank) return before.value;
      shown = { name: now.name, answers: written.get(now.name) ?? now.blank };
      return shown.answers!;
    },
  });
  return Object.assign(answers, { areWritten: () => written.size > 0 || answers() !== shown.answers });
}
