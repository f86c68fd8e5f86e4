import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { arrowForward, fingerPrint, lockClosedOutline } from 'ionicons/icons';
import { ErrorLine } from '@/components/forms/error-line';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { PayslipAccess } from '@/providers/payslip/payslip-access';
import { resource } from '@/providers/resource';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { accessMode } from './access-mode';
import { Spoken } from '@/providers/texts/spoken';

/** "My Finance": the gate to the payslips, which asks for the tenant's second factor or for a finger. */
@Component({
  selector: 'page-payslipotp',
  templateUrl: './payslipotp.html',
  styleUrl: '../factor.css',
  providers: [PayslipAccess],
  imports: [BusySpinner, ErrorLine, FormField, IonButton, IonContent, IonIcon, IonInput, NoData, Spoken, TitleBar],
})
export class PayslipotpPage {
  protected readonly access = inject(PayslipAccess);
  private readonly config = inject(TenantConfig);
  private readonly user = inject(Session).user()!;

  /** The user's sign-in id, which the screen for a code by SMS shows. */
  readonly data = input<string>();

  protected readonly icons = { arrowForward, fingerPrint, lockClosedOutline };
  protected readonly textData = texts({
    title: ['My Finance', 'လစာ'],
    password: ['Enter password', 'လျှို့ဝှက်နံပါတ် ရိုက်ထည့်ရန်'],
  });

  /** Always the server's: a stored copy may name a weaker factor. */
  protected readonly configList = resource({ loader: () => this.config.read({ callSite: 198 }) });
  protected readonly retry = () => this.configList.reload();
  protected readonly otpUse = computed(() => accessMode(this.configList.value() ?? [], this.user.t1));

  protected readonly password = form(signal(''));
  protected readonly errormsg = signal('');
  private readonly passwordField = viewChild(IonInput);
  private readonly hasEntered = signal(false);

  constructor() {
    effect(() => {
      if (this.otpUse()) untracked(() => void this.access.byFinger());
    });
    afterRenderEffect(() => {
      // A field that has only just come has no input to take the focus yet.
      if (this.hasEntered())
        void this.passwordField()
          ?.getInputElement()
          .then((input) => input.focus());
    });
  }

  ionViewDidEnter() {
    this.hasEntered.set(true);
  }

  protected async getconfirm() {
    const password = this.password().value();
    this.errormsg.set(password ? '' : 'Enter password');
    if (password) await this.access.byPassword(password);
  }

  protected requestCode() {
    return this.otpUse() === 'mailuse'
      ? this.access.sendMailCode()
      : this.access.sendSmsCode(this.data() || this.user.t1);
  }
}
