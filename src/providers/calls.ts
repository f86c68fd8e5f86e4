import { inject, Service } from '@angular/core';
import { Dialer } from '@/platform/dialer';
import { Overlays } from '@/providers/screens/overlays';

/** Calls to colleagues. */
@Service()
export class Calls {
  private readonly dialer = inject(Dialer);
  private readonly overlays = inject(Overlays);

  /** Dials a number once the user has confirmed it. Some people have an e-mail address in its place. */
  async call(number: string): Promise<void> {
    if (!number || number.includes('@')) return;
    if ((await this.overlays.alert({ title: number }, ['Cancel', 'Call'])) === 'Call') this.dialer.dial(number);
  }
}
