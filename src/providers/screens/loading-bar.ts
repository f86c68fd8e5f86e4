import { Service, signal } from '@angular/core';

/** Drives the thin bar in the footers of the home, My Day and chat screens, one for the whole app. */
@Service()
export class LoadingBarProgress {
  private readonly current = signal<'none' | 'running' | 'complete'>('none');
  readonly state = this.current.asReadonly();

  /** The bar starts to creep forward. */
  start(): void {
    this.current.set('running');
  }

  /** The bar fills and vanishes. */
  complete(): void {
    this.current.set('complete');
  }

  /** The bar vanishes as it is. */
  stop(): void {
    this.current.set('none');
  }
}
