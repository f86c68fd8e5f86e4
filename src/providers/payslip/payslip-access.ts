import { DestroyRef, ElementRef, inject, Service, signal } from '@angular/core';
import { Fingerprint } from '@/platform/fingerprint';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { OneTimeCode } from '@/providers/session/one-time-code';
import { Session } from '@/providers/session/session';
import { payslipPeriod } from '@/records/payslip';
import { flag, record, text } from '@/records/reader';

/** How the operations on e-mailed codes answer. */
const mailReply = record({ state: flag, msg: text });

/**
 * The roads to the payslips: each proves a second factor, fetches the period and opens the list. A screen provides
 * one of its own, which takes one step at a time and opens nothing once the user has left that screen.
 */
@Service({ autoProvided: false })
export class PayslipAccess {
  private readonly codes = inject(OneTimeCode);
  private readonly fingerprint = inject(Fingerprint);
  private readonly key = inject(Global).payslipKey;
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly isSameUser = inject(Session).asker();

  /** True while the server is asked. */
  readonly isLoading = signal(false);
  /** True once the phone is known to have a sensor for fingers. */
  readonly knowsFingers = signal(false);

  private isTrying = false;
  private hasLeft = false;

  constructor() {
    // A screen that is left lives on for as long as it slides out of view.
    const screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    screen.addEventListener('ionViewWillEnter', () => (this.hasLeft = false));
    screen.addEventListener('ionViewWillLeave', () => (this.hasLeft = true));
    inject(DestroyRef).onDestroy(() => (this.hasLeft = true));
  }

  /** Any finger that the phone knows stands for the factor. Without a sensor nothing happens. */
  byFinger(): Promise<void> {
    return this.attempt(async () => {
      if ((await this.hasSensor()) && this.isThere() && (await this.fingerprint.verify('My Finance')))
        await this.getPayrollPeriod(192);
    });
  }

  byPassword(password: string): Promise<void> {
    return this.attempt(async () => {
      const { encipher, isKey } = await import('./password-cipher');
      if (!isKey(this.key)) return this.overlays.toast('Contact to Administrator.');
      await this.openList('servicePaySlip/checkOTPpayslip', { password: encipher(password, this.key) }, 192);
    });
  }

  /** Has a code sent to the user's phone, and opens the screen that takes it. */
  sendSmsCode(signInId: string): Promise<void> {
    return this.attempt(async () => {
      if ((await this.codes.send(this.isLoading)) && this.isThere())
        await this.navigation.push('RegisterOtpPage', { fromPage: 'payslipotp', data: signInId });
    });
  }

  bySmsCode(code: string): Promise<void> {
    return this.attempt(async () => {
      if (await this.codes.check(this.isLoading, code)) await this.getPayrollPeriod(196);
    });
  }

  /** Has a code e-mailed to the user, and opens the screen that takes it. */
  sendMailCode(): Promise<void> {
    return this.attempt(async () => {
      if ((await this.askByMail('serviceOTP/sentOTPEmail', {}, 193)) && this.isThere())
        await this.navigation.push('PayslipotpMailPhonePage');
    });
  }

  byMailCode(otpCode: string): Promise<void> {
    return this.attempt(async () => {
      if (await this.askByMail('serviceOTP/checkOTPEmail', { otpCode }, 189)) await this.getPayrollPeriod(192);
    });
  }

  private async attempt(step: () => Promise<void>): Promise<void> {
    if (this.isTrying) return;
    this.isTrying = true;
    try {
      await step();
    } finally {
      this.isTrying = false;
    }
  }

  private isThere(): boolean {
    return !this.hasLeft && this.isSameUser();
  }

  private async hasSensor(): Promise<boolean> {
    try {
      this.knowsFingers.set(await this.fingerprint.available());
      return this.knowsFingers();
    } catch {
      const message = 'We do not support biometric for this version of your Operating System.';
      if (this.isThere()) void this.overlays.alert({ message }, ['OK']);
      return false;
    }
  }

  private async askByMail(operation: string, fields: object, callSite: number): Promise<boolean> {
    const reply = await this.server.read(operation, fields, { reply: mailReply, callSite, busy: this.isLoading });
    if (reply && !reply.state) await this.overlays.refusal(reply.msg);
    return !!reply?.state;
  }

  private async getPayrollPeriod(callSite: number): Promise<void> {
    if (this.isThere()) await this.openList('servicePaySlip/getPaySlipPeriod', {}, callSite);
  }

  /** Asks an operation that answers with the period. The list takes the place of the screens that led to it. */
  private async openList(operation: string, fields: object, callSite: number): Promise<void> {
    const [carryData] = await Promise.all([
      this.server.read(operation, fields, { reply: payslipPeriod, callSite, busy: this.isLoading }),
      // With the list's code at hand, no time is left to leave between the answer and its opening.
      this.navigation.component('RequestpayslipPage'),
    ]);
    if (!carryData || !this.isThere()) return;
    if (carryData.result) await this.navigation.pushAboveRoot('RequestpayslipPage', { carryData });
    else await this.overlays.refusal(carryData.msg);
  }
}
