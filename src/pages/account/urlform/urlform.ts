import { Component, inject, signal } from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ErrorLine } from '@/components/forms/error-line';
import { TitleBar } from '@/components/frame/title-bar';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Global } from '@/providers/global';
import { closer } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';

/** The choice of a tenant by the address of its server. */
@Component({
  selector: 'page-urlform',
  templateUrl: './urlform.html',
  imports: [ErrorLine, FormField, IonButton, IonCheckbox, IonContent, IonInput, TitleBar],
})
export class UrlformPage {
  private readonly global = inject(Global);
  private readonly close = closer();
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly textData = texts({
    insecure: ['The URL must begin with https://', 'URL သည် https:// ဖြင့် စရပါမည်။'],
  });
  private readonly address = signal({
    urlname: this.session.tenant().urlname,
    keyname: this.session.tenant().keyname,
    domainname: '',
    chkadvance: false,
  });
  protected readonly tenant = form(this.address, (tenant) =>
    validate(tenant.urlname, ({ value }) => {
      const message = this.faultIn(value().trim());
      return message ? { kind: 'address', message } : undefined;
    }),
  );

  constructor() {
    void this.restoreAdvance();
  }

  /** At the default server the advanced fields begin with its own tenant. */
  protected changeadv(chkadvance: boolean) {
    if (!chkadvance || this.address().urlname !== this.global.vantorLink) return;
    this.address.update((address) => ({ ...address, domainname: this.global.urlTenant }));
  }

  protected doSave() {
    return submit(this.tenant, async () => {
      const { urlname, keyname, domainname, chkadvance } = this.address();
      await this.session.chooseTenant({
        urlname: urlname.trim().replace(/\/+$/, ''),
        keyname,
        domain: chkadvance ? domainname : this.global.urlTenant,
        name: 'url',
      });
      if (chkadvance) await this.store.set('chkdomain', domainname);
      else await this.store.remove('chkdomain');
      await this.close();
    });
  }

  private async restoreAdvance() {
    const domainname = await this.store.get('chkdomain');
    if (!domainname || domainname === this.global.formerLink) return;
    this.address.update((address) => ({ ...address, domainname, chkadvance: true }));
  }

  private faultIn(urlname: string): string {
    if (!urlname) return 'Please enter URL';
    const beginning = this.global.plainHttpAllowed ? /^https?:\/\//i : /^https:\/\//i;
    return beginning.test(urlname) && URL.canParse(urlname) ? '' : this.textData().insecure;
  }
}
