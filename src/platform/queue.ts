/** Work that is done one piece after the other, in the order in which it is asked for. A failure stops nothing after it. */
export class Queue {
  private last: Promise<unknown> = Promise.resolve();

  add<T>(work: () => Promise<T>): Promise<T> {
    const done = this.last.then(work);
    this.last = done.catch(() => undefined);
    return done;
  }
}

/**
 * What may ask the phone's user something as the app starts. The phone shows one question at a time, and a second one would take
 * the answer from the first.
 */
export const permissionQuestions = new Queue();
