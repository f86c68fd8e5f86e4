import { computed, effect, inject, Injector, runInInjectionContext, Service, signal, untracked } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from '@/platform/network/network';
import { scattered } from '@/platform/scattered';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { Box } from './box';
import { isDone } from './item';
import type { Kind } from './kind';
import { Shelf } from './shelf';

/** How often what waits is tried again. */
const rhythm = 30_000;

/** Holds all that users make until their servers have it, and tries again whenever that may have become possible. */
@Service()
export class Outbox {
  private readonly injector = inject(Injector);
  private readonly network = inject(NetworkProvider);
  private readonly appLife = inject(AppLife);
  private readonly session = inject(Session);
  private readonly shelf = inject(Shelf);

  private readonly boxes = signal<readonly Box<never>[]>([]);

  /** How much of the user's work has not reached its server. All of it stands in some list. */
  readonly count = computed(() => this.boxes().reduce((count, box) => count + box.items().length, 0));

  /** Opens the place of a kind, once in a run. */
  open<B, R>(kind: Kind<B, R>): Box<B, R> {
    const box = runInInjectionContext(this.injector, () => new Box(kind));
    this.boxes.update((boxes) => [...boxes, box as unknown as Box<never>]);
    return box;
  }

  /** Tries from now on at a sign-in, when the network comes, on return to the app, and in a steady rhythm. */
  begin(): void {
    this.appLife.onResume(() => void this.run());
    const occasion = computed(() => this.network.online() && [this.session.id(), this.boxes().length].join());
    const isWaiting = computed(() => this.network.online() && this.boxes().some((box) => box.isWaiting()));
    const options = { injector: this.injector };
    effect(() => void (occasion() && untracked(() => this.run())), options);
    effect((onCleanup) => {
      if (!isWaiting()) return;
      const trying = setInterval(() => void this.run(), scattered(rhythm));
      onCleanup(() => clearInterval(trying));
    }, options);
  }

  /** Tries all that waits, each lane for itself, until there turns out to be no network. */
  async run(): Promise<void> {
    try {
      await Promise.all(this.boxes().map((box) => box.run()));
    } catch (failure) {
      log.info('What waits stays for the next time', failure);
    }
  }

  /** What is delivered is remembered for one session only. */
  async forgetDelivered(): Promise<void> {
    for (const item of this.shelf.items().filter(isDone)) await this.shelf.drop(item);
  }

  /** The names of the files that are still to be sent, whoever has made them. Fails when they can't be known. */
  async waitingFiles(): Promise<string[]> {
    if (!(await this.shelf.restored)) throw new Error('Nobody knows what waits');
    return this.shelf.items().flatMap(({ files }) => files);
  }
}
