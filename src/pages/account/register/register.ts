import { Component, inject, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { ErrorLine } from '@/components/forms/error-line';
import { AppIcon } from '@/components/menus/app-icon';
import { Global } from '@/providers/global';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { SignIn } from '@/providers/session/sign-in';
import { TenantServer } from '@/providers/servers/tenant-server';
import { faultIn, signInId } from '@/providers/session/sign-in-id';
import { Spoken } from '@/providers/texts/spoken';
import { flag, optional, record, text } from '@/records/reader';
import { TenantLookup } from './tenant-lookup';

/** Whether this tenant's server looks up the tenants of a phone number. */
const tenantFlag = record({ state: optional(flag), autoDomain: optional(flag), msgDesc: text });

/** Where everybody begins who is not signed in: one id, and the tenant that it belongs to. */
@Component({
  selector: 'page-register',
  templateUrl: './register.html',
  styleUrl: './register.css',
  imports: [
    AppIcon,
    BusySpinner,
    ErrorLine,
    FormField,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonInput,
    IonToolbar,
    Spoken,
  ],
})
export class RegisterPage {
  private readonly global = inject(Global);
  private readonly isInFront = inFront();
  private readonly lookup = inject(TenantLookup);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly signIn = inject(SignIn);

  private readonly typed = signal('');
  protected readonly email = form(this.typed);
  protected readonly isLoading = signal(false);
  /** Set once the tenants of a phone number have been looked up: the next try goes to the chosen one. */
  private lookedUp = false;

  constructor() {
    void this.leaveFormerServer();
  }

  protected gotoReg() {
    return submit(this.email, async () => {
      const typed = this.typed().trim();
      const message = faultIn(typed);
      if (message) return { kind: 'id', message };

      const id = signInId(typed);
      this.typed.set(id);
      if (!id.includes('@') && !(await this.settleTenant(id))) return undefined;
      const wanted = await this.signIn.checkRegister(id, {
        callSite: 252,
        busy: this.isLoading,
        isWanted: this.isInFront,
      });
      if (wanted) await this.navigation.push('RegisterOtpPage', { fromPage: 'register', data: id, resultData: wanted });
      // Whom this tenant does not know may belong to another one.
      else this.lookedUp = false;
      return undefined;
    });
  }

  /** The menu beside the title leads to the choice of the tenant. */
  protected async presentPopover(event: Event) {
    if ((await this.navigation.menu('SettingpopoverPage', event)) !== 'cloud') return;
    const choice = await this.navigation.menu('PopoverPage', event);
    if (choice === 'domain') await this.navigation.push('DomainpopoverPage');
    if (choice === 'url') await this.navigation.push('UrlformPage');
  }

  /** False when it is not known which tenant the phone number belongs to. */
  private async settleTenant(phone: string): Promise<boolean> {
    const asking = { callSite: 251, busy: this.isLoading };
    if (this.lookedUp) return true;
    const flags = await this.server.inquire(
      'serviceDomain/checkFlagAutoDomain',
      {},
      {
        ...asking,
        reply: tenantFlag,
        // A refusal does not say; without a word it is a no.
        isDone: ({ state, autoDomain, msgDesc }) => state !== false || autoDomain !== undefined || !msgDesc.trim(),
      },
    );
    if (!flags?.autoDomain) return !!flags;
    const outcome = await this.lookup.getDomain(phone, asking, this.isInFront);
    // The number of somebody who has chosen another tenant must not go to this one at the next try.
    this.lookedUp = outcome !== 'not found';
    return outcome === 'settled';
  }

  private async leaveFormerServer() {
    const { formerLink, movedTenant } = this.global;
    if (this.session.tenant().urlname !== formerLink) return;
    await this.session.chooseTenant({ ...this.session.demoTenant, domain: movedTenant, name: movedTenant });
  }
}
