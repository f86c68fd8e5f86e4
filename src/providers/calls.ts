import { inject, Service } from '@angular/core';
import { Dialer } from '@/platform/dialer';
import { Overlays } from '@/providers/screens/overlays';

/** Calls people by their sign-in id. */
@Service()
export class Calls {
  private readonly dialer = inject(Dialer);
  private readonly overlays = inject(Overlays);

  /** Whether somebody can be called: not by an e-mail address. */
  canCall(number: string): boolean {
    return !!number && !number.includes('@');
  }

  /** Dials a number once the user has confirmed it. */
  async call(number: string, title = number, [no, yes] = ['Cancel', 'Call']): Promise<void> {
    if (!this.canCall(number)) return;
    if ((await this.overlays.alert({ title }, [no, yes])) === yes) this.dialer.dial(number);
  }
}
