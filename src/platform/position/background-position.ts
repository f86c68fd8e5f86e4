import { inject, Service } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { type Fix, Position } from '@/platform/position/position';

/** Follows the phone beside whatever screen is open, until the app leaves the foreground. */
@Service()
export class BackgroundPosition {
  private readonly appLife = inject(AppLife);
  private readonly position = inject(Position);
  private end?: () => void;

  constructor() {
    this.appLife.onPause(() => this.stop());
  }

  start(hear: (fix: Fix) => void): void {
    this.stop();
    if (this.appLife.isShown()) this.end = this.position.watch(hear);
  }

  stop(): void {
    this.end?.();
    this.end = undefined;
  }
}
