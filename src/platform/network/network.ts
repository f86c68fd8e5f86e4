import { Service, signal } from '@angular/core';
import { Network } from '@capacitor/network';
import { isPhone } from '@/platform/phone';

/** How long after a phone has said that it has no network it is asked again: one that wakes up may say so too early. */
const doubt = 5000;

/** Whether the phone has a network. Until the phone has answered, it has one. */
@Service()
export class NetworkProvider {
  private readonly present = signal(true);
  readonly online = this.present.asReadonly();
  /** How often the phone has said that it has one. */
  private comings = 0;

  constructor() {
    void this.follow();
  }

  /** For code that asks once, such as a failed request that decides what to tell the user. */
  checkNetwork(): boolean {
    return this.present();
  }

  /** Remembers the moment. The answer tells whether the phone has had a network at any time since. */
  watch(): () => boolean {
    const { comings } = this;
    const isThere = this.present();
    return () => isThere || comings !== this.comings;
  }

  private async follow(): Promise<void> {
    let asking: ReturnType<typeof setTimeout> | undefined;
    const ask = async () => take(await Network.getStatus());
    const take = (status: { connectionType: string }) => {
      this.present.set(status.connectionType !== 'none');
      if (this.present()) this.comings++;
      clearTimeout(asking);
      if (isPhone && !this.present()) asking = setTimeout(() => void ask(), doubt);
    };
    await Network.addListener('networkStatusChange', take);
    await ask();
  }
}
