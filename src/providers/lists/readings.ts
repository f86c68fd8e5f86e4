import { DestroyRef, inject } from '@angular/core';
import { Session } from '@/providers/session/session';

/**
 * The readings of something that changes meanwhile. A slow one ends before what it may lack is read: whoever asks often
 * would otherwise never see an answer.
 */
export class Readings {
  private readonly owner = inject(DestroyRef);
  private readonly session = inject(Session);
  private latest?: Promise<unknown>;

  /** True when something may have been missed since the latest reading began. */
  hasMissed = false;

  /** Takes what begins a reading for those who asked while one was under way. */
  constructor(private readonly readAgain: () => unknown) {}

  /** Begins a reading at once. One that is under way no longer counts. */
  async begin<T>(read: () => Promise<T>): Promise<T> {
    const isThere = this.session.asker();
    this.hasMissed = false;
    const reading = (this.latest = read());
    try {
      return await reading;
    } finally {
      if (reading === this.latest) {
        this.latest = undefined;
        if (this.hasMissed && isThere() && !this.owner.destroyed) this.readAgain();
      }
    }
  }

  /** For a reading that is just made again before its answer counts: what was missed until then stands there. */
  readonly repeats = (): boolean => {
    this.hasMissed = false;
    return true;
  };

  /** Has what may have been missed read: at once, or after the reading that is under way. */
  readInTurn(): void {
    this.hasMissed = true;
    if (!this.latest) this.readAgain();
  }
}
