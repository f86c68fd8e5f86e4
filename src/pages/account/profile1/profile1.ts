import { Component, computed, inject, input, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { ChatUserRegistration } from '@/providers/chat/chat-user-registration';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { OneTimeCode } from '@/providers/session/one-time-code';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { SignIn } from '@/providers/session/sign-in';
import { signInId } from '@/providers/session/sign-in-id';
import { TenantServer } from '@/providers/servers/tenant-server';
import { resultReply, serviceReply, type UserData, userData } from '@/records/account/session';

/**
 * Asks a newly registered user for their name, and for the address that they did not sign in with.
 * No screen opens it at present.
 */
@Component({
  selector: 'page-profile1',
  imports: [BusySpinner, FormField, FormFooter, IonContent, IonInput, TitleBar],
  template: `
    <app-title-bar text="Registration" />
    <ion-content>
      <app-busy-spinner [busy]="isLoading()" />
      <div class="form">
        <ion-input disabled [label]="type() === 'phone' ? 'Phone' : 'Email'" [value]="param_ph()" />
        <ion-input label="Name" class="uni" [formField]="profile.empName" />
        <ion-input [label]="type() === 'phone' ? 'Email' : 'Phone'" [formField]="profile.other" />
      </div>
    </ion-content>
    <app-form-footer submit="Save" cancel="Cancel" (goCancel)="close()" (btnsubmit)="editData()" />
  `,
})
export class Profile1Page {
  private readonly chatUser = inject(ChatUserRegistration);
  private readonly codes = inject(OneTimeCode);
  protected readonly close = closer();
  private readonly isInFront = inFront();
  protected readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly signIn = inject(SignIn);

  /** The sign-in id. */
  readonly param_ph = input.required<string>();
  /** The user's keys, where they are not signed in yet. */
  readonly paramsk = input<Pick<UserData, 'empSK' | 'personSK'>>();

  protected readonly type = computed(() => (this.param_ph().includes('+959') ? 'phone' : 'email'));
  protected readonly isLoading = signal(false);
  private readonly typed = signal({ empName: '', other: '' });
  protected readonly profile = form(this.typed);

  protected editData() {
    return submit(this.profile, async () => {
      const empname = this.typed().empName.trim();
      const typed = this.typed().other.trim();
      const other = typed && this.type() === 'email' ? signInId(typed) : typed;
      if (!empname) return this.overlays.toast('Please fill  name.', 2000);
      if (!other || (await this.isConfirmed(other))) await this.save(empname, other);
    });
  }

  /** An address must be nobody else's, and the user's own. */
  private async isConfirmed(address: string): Promise<boolean> {
    const [operation, taken] =
      this.type() === 'email'
        ? ['serviceLogin/checkPhnoexit', 'Mobile number already exists!']
        : ['serviceLogin/checkmailandsendOTP', 'Email already exists!'];
    const isFree = await this.server.inquire(
      operation,
      { t1: address },
      { ...this.asking(229), reply: resultReply, isDone: ({ result }) => result, refusal: taken },
    );
    if (!isFree || !(await this.codes.send(this.isLoading, address)) || !this.isInFront()) return false;
    return !!(await this.navigation.ask('RegisterOtpPage', { fromPage: 'profile1', data: address }));
  }

  private async save(empname: string, other: string): Promise<void> {
    const id = this.param_ph();
    const user = this.session.user();
    const { empSK, personSK: n1 } = this.paramsk() ?? user!;
    const addresses = this.type() === 'email' ? { t1: id, t20: other } : { t1: other, t20: '' };
    const fields = { syskey: 0, empSK, n1, empname, ...addresses, t2: '', t3: '', t4: '' };
    const asking = { ...this.asking(227), reply: serviceReply, refusal: 'Update Failed' };
    if (!(await this.server.perform('serviceLogin/updateProfile', fields, asking))) return;

    if (user?.n7) {
      await this.session.update({ userName: empname });
      await this.chatUser.updateUserToMessageDb();
      return this.close();
    }
    const accepted = await this.server.inquire(
      'serviceLogin/readByEmail',
      { t1: id },
      { ...this.asking(232), reply: userData, isDone: ({ sessionID }) => sessionID !== '' },
    );
    if (accepted && this.isInFront()) await this.signIn.gotohome(id, accepted);
  }

  private asking(callSite: number) {
    return { callSite, busy: this.isLoading };
  }
}
