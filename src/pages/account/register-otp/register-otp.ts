import { Component, computed, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { form, submit } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInputOtp } from '@ionic/angular/ion-input-otp';
import type { InputOtpInputEventDetail } from '@ionic/core';
import { arrowForward } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { PayslipAccess } from '@/providers/payslip/payslip-access';
import { closer, inFront } from '@/providers/screens/navigation';
import { OneTimeCode } from '@/providers/session/one-time-code';
import { Overlays } from '@/providers/screens/overlays';
import { SignIn, type SignInRefusal } from '@/providers/session/sign-in';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { texts } from '@/providers/texts/language';
import { plainDigits } from '@/providers/texts/number-texts';
import { Spoken } from '@/providers/texts/spoken';

/** Takes the one-time code that the user was sent: to sign in, to see their payslips, or to confirm an address. */
@Component({
  selector: 'page-register-otp',
  templateUrl: './register-otp.html',
  styleUrl: './register-otp.css',
  providers: [PayslipAccess],
  imports: [BusySpinner, IonButton, IonContent, IonIcon, IonInputOtp, Spoken, TitleBar],
})
export class RegisterOtpPage {
  /** Hands back that an address is confirmed. */
  readonly close = closer<true>();
  private readonly codes = inject(OneTimeCode);
  private readonly isInFront = inFront();
  private readonly overlays = inject(Overlays);
  protected readonly payslips = inject(PayslipAccess);
  private readonly signIn = inject(SignIn);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;

  readonly fromPage = input.required<'register' | 'payslipotp' | 'profile1'>();
  /** Where the code was sent: a phone number or an e-mail address. */
  readonly data = input('');
  /** The answer to the sign-in that asked for the code. */
  readonly resultData = input<SignInRefusal>();

  private readonly textData = texts({ sentAgain: ['A new code has been sent.', 'ကုဒ်အသစ် ပို့ပြီးပါပြီ။'] });
  // Meant: the light theme tells no payslip login from a sign-in.
  protected readonly title = computed(() =>
    this.fromPage() === 'payslipotp' && this.theme() !== 'light-theme' ? 'Payslip Login' : 'Login',
  );
  protected readonly code = form(signal(''));
  protected readonly isLoading = signal(false);
  protected readonly arrowForward = arrowForward;
  private readonly boxes = viewChild.required<unknown, ElementRef<HTMLIonInputOtpElement>>(IonInputOtp, {
    read: ElementRef,
  });

  /** The keypad is up when the code comes: that is where the phone offers it. */
  ionViewDidEnter() {
    void this.boxes().nativeElement.setFocus();
  }

  /** Goes on to the next box also from one that was filled, so that a new code can be typed over a refused one. */
  protected type({ value, event }: InputOtpInputEventDetail) {
    this.code().value.set(plainDigits(value ?? ''));
    if (!(event instanceof InputEvent) || event.data?.length !== 1) return;
    const inputs = [...this.boxes().nativeElement.querySelectorAll('input')];
    inputs[inputs.indexOf(event.target as HTMLInputElement) + 1]?.focus();
  }

  protected goConfirm() {
    return submit(this.code, async () => {
      const code = this.code().value();
      if (this.fromPage() === 'register') {
        return this.signIn.verifyOTP(this.data(), code, this.resultData()?.msgCode, this.asking());
      }
      if (this.fromPage() === 'payslipotp') await this.payslips.bySmsCode(code);
      else if (await this.codes.check(this.isLoading, code)) await this.close(true);
    });
  }

  protected onResendOtp() {
    return submit(this.code, async () => {
      if (!(await this.sendAgain())) return;
      this.code().value.set('');
      void this.boxes().nativeElement.setFocus(0);
      await this.overlays.toast(this.textData().sentAgain);
    });
  }

  private asking() {
    return { callSite: 241, busy: this.isLoading, isWanted: this.isInFront };
  }

  private async sendAgain(): Promise<boolean> {
    switch (this.fromPage()) {
      case 'register':
        return !!(await this.signIn.checkRegister(this.data(), this.asking()));
      case 'payslipotp':
        return this.codes.send(this.isLoading);
      case 'profile1':
        return this.codes.send(this.isLoading, this.data());
    }
  }
}
