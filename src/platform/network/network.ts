import { Service, signal } from '@angular/core';
import { Network } from '@capacitor/network';

/** Whether the phone has a network. Until the phone has answered, it has one. */
@Service()
export class NetworkProvider {
  private readonly present = signal(true);
  readonly online = this.present.asReadonly();

  constructor() {
    void this.follow();
  }

  /** For code that asks once, such as a failed request that decides what to tell the user. */
  checkNetwork(): boolean {
    return this.present();
  }

  private async follow(): Promise<void> {
    const take = (status: { connectionType: string }) => this.present.set(status.connectionType !== 'none');
    await Network.addListener('networkStatusChange', take);
    take(await Network.getStatus());
  }
}
