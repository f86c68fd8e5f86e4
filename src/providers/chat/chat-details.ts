import { inject, Service } from '@angular/core';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';

/** The chat server knows somebody by their name and their phone number, at a tenant. */
@Service()
export class ChatDetails {
  private readonly overlays = inject(Overlays);
  private readonly tenant = inject(Session).tenant;

  /** True when neither the tenant nor any of the details is blank; otherwise the user has been told. */
  async areWhole(...details: unknown[]): Promise<boolean> {
    if (details.every(Boolean) && this.tenant().domain) return true;
    const title =
      'Please, check phone number or name.If your phone number or name is blank, you need to logout or try again.';
    await this.overlays.alert({ title }, ['OK']);
    return false;
  }
}
