import { inject, Service, type WritableSignal } from '@angular/core';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import { flag, number, optional, record } from '@/records/reader';

/** An e-mail is on its way with a true `state`, a text message with the `status` 0. */
const sentReply = record({ state: flag, status: optional(number) });

/** One-time codes that confirm an address, or that it is the user who asks. */
@Service()
export class OneTimeCode {
  private readonly server = inject(TenantServer);

  /** Sends a code to an e-mail address or a phone number, the user's own unless given. True when it is on its way. */
  async send(busy: WritableSignal<boolean>, address = ''): Promise<boolean> {
    const isEmail = address.includes('@');
    const operation = isEmail ? 'serviceOTP/sentOTPEmail' : 'serviceOTP/sendmsg';
    const fields = address ? { t1: address } : {};
    return !!(await this.server.perform(operation, fields, {
      reply: sentReply,
      isDone: ({ state, status }) => (isEmail ? state : status === 0),
      refusal: 'Sent OTP fail!',
      callSite: 258,
      busy,
    }));
  }

  /** True for the code that was sent; otherwise the user has been told. */
  async check(busy: WritableSignal<boolean>, otpCode: string): Promise<boolean> {
    const asking = { reply: serviceReply, callSite: 241, busy };
    return !!(await this.server.perform('serviceOTP/checkOTP', { otpCode }, asking));
  }
}
