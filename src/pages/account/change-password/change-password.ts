import { Component, inject, signal } from '@angular/core';
import { form, FormField, minLength, required, submit, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { NetworkProvider } from '@/platform/network/network';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { resultReply } from '@/records/account/session';
import { number, record } from '@/records/reader';

const resetReply = record({
  ...resultReply.fields,
  /** 95 offers to send the new password to the phone. */
  msgCode: number,
});

/** A new password, or one that the server sends. */
@Component({
  selector: 'page-change-password',
  templateUrl: './change-password.html',
  providers: [Saving],
  imports: [BusySpinner, ErrorLine, FormField, FormFooter, IonButton, IonContent, IonInput, TitleBar],
})
export class ChangePasswordPage {
  protected readonly close = closer();
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);

  protected readonly textData = texts({
    unclear: [
      'Your password may have been changed all the same. If the old one is refused, the new one counts.',
      'လျှို့ဝှက်နံပါတ် ပြောင်းပြီးဖြစ်နိုင်ပါသည်။ အဟောင်းကို လက်မခံပါက အသစ်ကို သုံးပါ။',
    ],
    changed: ['Your password has been changed.', 'လျှို့ဝှက်နံပါတ် ပြောင်းပြီးပါပြီ။'],
    reset: ['Your password has been reset.', 'လျှို့ဝှက်နံပါတ် ပြန်လည်သတ်မှတ်ပြီးပါပြီ။'],
    unsendable: ['Please use only English letters, numbers and signs', 'အင်္ဂလိပ်စာလုံး၊ ဂဏန်းနှင့် သင်္ကေတများသာ သုံးပါ။'],
    title: ['Change Password', 'လျှိူ့ဝှက်နံပါတ်ပြောင်းရန်'],
  });
  protected readonly isLoading = signal(false);
  /** Whether a new password may have left the phone, and got no answer. */
  private mayCount = false;
  private readonly typed = signal({ oldpass: '', newpass: '', confirmpass: '' });
  protected readonly passwords = form(this.typed, ({ oldpass, newpass, confirmpass }) => {
    required(oldpass, { message: 'Please Enter Old Password' });
    required(newpass, { message: 'Please Enter New Password' });
    minLength(newpass, 6, { message: 'Password must be at least six characters' });
    required(confirmpass, { message: 'Please Enter Confirm Password' });
    validate(confirmpass, ({ value, valueOf }) =>
      value() === valueOf(newpass) ? undefined : { kind: 'mismatch', message: "Password doesn't match" },
    );
    // A password travels as one byte for each character.
    for (const password of [oldpass, newpass])
      validate(password, ({ value }) =>
        /^[\0-\xff]*$/.test(value()) ? undefined : { kind: 'unsendable', message: this.textData().unsendable },
      );
  });

  constructor() {
    keepWritten(() => this.passwords().dirty());
  }

  /** The Update button. */
  protected getConfirmChangePass() {
    return submit(this.passwords, async () => {
      if (!(await this.saving.run(() => this.change()))) return;
      // What was typed has done its job.
      this.passwords().reset();
      // The user reads the good news before the screen goes, and cannot change the password again meanwhile.
      await new Promise((read) => setTimeout(read, 3000));
      await this.close();
    });
  }

  /** True once the new password counts. */
  private async change(): Promise<boolean> {
    const { oldpass, newpass, confirmpass } = this.typed();
    const hadNetwork = this.network.watch();
    const reply = await this.server.read(
      'servicePassword/changePassword',
      { oldPassword: btoa(oldpass), newPassword: btoa(newpass), confirmPassword: btoa(confirmpass) },
      { reply: resultReply, callSite: 44, busy: this.isLoading },
    );
    if (!reply) {
      // No operation tells which password counts, once a new one may have left the phone.
      this.mayCount ||= hadNetwork();
      if (this.mayCount) await this.overlays.toast(this.textData().unclear, 8000);
      return false;
    }
    if (reply.result) await this.overlays.toast(reply.msg || this.textData().changed, 5000);
    else await this.overlays.refusal(reply.msg);
    return reply.result;
  }

  protected async resetPassword(operation = 'servicePassword/resetPassword'): Promise<void> {
    if (this.isLoading()) return;
    const reply = await this.server.read(operation, {}, { reply: resetReply, callSite: 45, busy: this.isLoading });
    if (!reply) return;
    if (!reply.result && reply.msgCode === 95) {
      const answer = await this.overlays.alert({ title: reply.msg }, ['Cancel', 'Ok']);
      return answer === 'Ok' ? this.resetPassword('servicePassword/resetPasswordwithPhone') : undefined;
    }
    if (!reply.result) return this.overlays.refusal(reply.msg);
    // A second press would void the password that is on its way.
    await this.close();
    await this.overlays.toast(reply.msg || this.textData().reset);
  }
}
