import { logFailures } from '@/providers/log';

/** A question whose answer is kept for the next time. */
interface KeptQuestion<Stored, Answer> {
  /** What is kept; nothing where no copy may stand in for the answer. */
  stored: () => Promise<Stored | undefined> | undefined;
  show: (stored: Stored) => void;
  ask: () => Promise<Answer | undefined>;
  /** Keeps an answer, if it is one to be kept. */
  keep: (answer: Answer) => Promise<unknown> | undefined;
  /** False once something else was asked, or nobody is there to see it. */
  isWanted: () => boolean;
}

/** Shows the stored copy, then answers what the server says; nothing when there is no answer, or none is wanted. */
export async function copyFirst<Stored, Answer>(question: KeptQuestion<Stored, Answer>): Promise<Answer | undefined> {
  const { stored, show, ask, keep, isWanted } = question;
  const copy = await stored();
  if (!isWanted()) return undefined;
  if (copy) show(copy);
  const answer = await ask();
  if (!answer || !isWanted()) return undefined;
  void logFailures('An answer is not stored', Promise.resolve(keep(answer)));
  return answer;
}
