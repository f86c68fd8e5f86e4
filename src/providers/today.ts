import { DestroyRef, effect, inject, Service, signal, untracked } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { recordToday } from '@/providers/texts/time-texts';

/** How often the clock is looked at: it may also be set, or come into another time zone. */
const rhythm = 60_000;

/** The phone's day, "yyyyMMdd", for what stays open at midnight or sleeps over it. */
@Service()
export class Today {
  private readonly now = signal(recordToday());
  readonly day = this.now.asReadonly();

  constructor() {
    const appLife = inject(AppLife);
    // Screens ask their servers about a new day.
    const look = () => appLife.isShown() && this.now.set(recordToday());
    appLife.onResume(look);
    const looking = setInterval(look, rhythm);
    inject(DestroyRef).onDestroy(() => clearInterval(looking));
  }
}

/** Does something whenever a new day has begun, for as long as the screen lives that asks for it. */
export function onNewDay(begin: () => unknown): void {
  const { day } = inject(Today);
  let current = day();
  effect(() => {
    if (day() === current) return;
    current = day();
    untracked(begin);
  });
}
