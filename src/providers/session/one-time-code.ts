import { inject, Service, type WritableSignal } from '@angular/core';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';

/** One-time codes that confirm an address, or that it is the user who asks. */
@Service()
export class OneTimeCode {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  /** Sends a code to an e-mail address or a phone number, the user's own unless given. True when it is on its way. */
  async send(busy: WritableSignal<boolean>, address = ''): Promise<boolean> {
    const operation = address.includes('@') ? 'serviceOTP/sentOTPEmail' : 'serviceOTP/sendmsg';
    const fields = address ? { t1: address } : {};
    const reply = await this.server.read<{ state?: boolean; status?: number }>(operation, fields, {
      callSite: 258,
      busy,
    });
    const isSent = !!reply?.state || reply?.status === 0;
    if (reply && !isSent) await this.overlays.toast('Sent OTP fail!');
    return isSent;
  }

  /** True for the code that was sent; otherwise the user has been told. */
  async check(busy: WritableSignal<boolean>, otpCode: string): Promise<boolean> {
    return !!(await this.server.ask('serviceOTP/checkOTP', { otpCode }, { callSite: 241, busy }));
  }
}
