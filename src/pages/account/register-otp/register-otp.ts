import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInputOtp } from '@ionic/angular/ion-input-otp';
import { arrowForward } from 'ionicons/icons';
import { BusySpinner } from '@/components/busy-spinner';
import { TitleBar } from '@/components/title-bar';
import { Navigation } from '@/providers/navigation';
import { Overlays } from '@/providers/overlays';
import { SignIn, type SignInRefusal } from '@/providers/sign-in';
import { TenantServer } from '@/providers/tenant-server';
import { ThemeSettingProvider } from '@/providers/theme';

/** Takes the one-time code that the user was sent, to sign in or to see their payslips. */
@Component({
  selector: 'page-register-otp',
  templateUrl: './register-otp.html',
  styleUrl: './register-otp.css',
  imports: [BusySpinner, IonButton, IonContent, IonIcon, IonInputOtp, TitleBar],
})
export class RegisterOtpPage {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly signIn = inject(SignIn);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;

  readonly fromPage = input.required<'register' | 'payslipotp'>();
  /** Where the code was sent: a phone number or an e-mail address. */
  readonly data = input('');
  /** The answer to the sign-in that asked for the code. */
  readonly resultData = input<SignInRefusal>();

  private readonly paysliplogin = computed(() => this.fromPage() === 'payslipotp');
  protected readonly title = computed(() =>
    this.paysliplogin() && this.theme() !== 'light-theme' ? 'Payslip Login' : 'Login',
  );
  protected readonly code = signal('');
  protected readonly isLoading = signal(false);
  protected readonly arrowForward = arrowForward;

  protected async goConfirm() {
    if (this.isLoading()) return;
    if (this.paysliplogin()) await this.payslipLogin();
    else await this.signIn.verifyOTP(this.data(), this.code(), this.resultData()?.msgCode, this.asking(241));
  }

  protected async onResendOtp() {
    if (this.isLoading()) return;
    const isSent = this.paysliplogin()
      ? await this.resendForPayslip()
      : await this.signIn.checkRegister(this.data(), this.asking(241));
    if (isSent) this.code.set('');
  }

  private async payslipLogin() {
    if (!(await this.server.ask('serviceOTP/checkOTP', { otpCode: this.code() }, this.asking(241)))) return;
    const carryData = await this.server.read<{ result: boolean; msg: string }>(
      'servicePaySlip/getPaySlipPeriod',
      {},
      this.asking(196),
    );
    if (carryData?.result) await this.navigation.pushByName('RequestpayslipPage', { carryData });
    else if (carryData) await this.overlays.toast(carryData.msg);
  }

  private async resendForPayslip(): Promise<boolean> {
    const reply = await this.server.read<{ status: number }>('serviceOTP/sendmsg', {}, this.asking(258));
    if (reply && reply.status !== 0) await this.overlays.toast('Sent OTP fail!');
    return reply?.status === 0;
  }

  private asking(callSite: number) {
    return { callSite, busy: this.isLoading };
  }
}
