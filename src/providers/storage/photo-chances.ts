import { inject, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { skip } from 'rxjs';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from '@/platform/network/network';

/**
 * Counts the moments at which photos that could not be had may be had after all: their user returns, the network does, or
 * a list was read.
 */
@Service()
export class PhotoChances {
  private readonly given = signal(0);
  readonly count = this.given.asReadonly();

  constructor() {
    const appLife = inject(AppLife);
    appLife.onResume(() => this.give());
    const networkChanges = toObservable(inject(NetworkProvider).online).pipe(skip(1));
    networkChanges.subscribe((isOnline) => isOnline && appLife.isShown() && this.give());
  }

  give(): void {
    this.given.update((count) => count + 1);
  }
}
