import { inject, Service } from '@angular/core';
import { type Fix, Position } from '@/platform/position/position';

/** Follows the phone beside whatever screen is open. The app stops it when it leaves the foreground. */
@Service()
export class BackgroundPosition {
  private readonly position = inject(Position);
  private end?: () => void;

  start(hear: (fix: Fix) => void): void {
    this.stop();
    this.end = this.position.watch(hear);
  }

  stop(): void {
    this.end?.();
    this.end = undefined;
  }
}
