import { throwIfEnded } from '@/providers/session/session';

/** Waits for an answer for so many milliseconds; there is none when it comes later, or fails. */
export function within<T>(patience: number, answer: Promise<T>): Promise<T | undefined> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(resolve, patience);
    void answer
      .catch(throwIfEnded)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });
}
