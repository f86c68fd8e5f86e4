import { Component, inject, signal } from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ErrorLine } from '@/components/forms/error-line';
import { TitleBar } from '@/components/frame/title-bar';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { closer } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';

/** The choice of a tenant of the default server by its code. */
@Component({
  selector: 'page-domainpopover',
  imports: [ErrorLine, FormField, IonButton, IonContent, IonInput, TitleBar],
  template: `
    <app-title-bar text="Domain" />
    <ion-content>
      <form class="form" novalidate (submit)="$event.preventDefault(); doSave()">
        <ion-input label="Domain" autocapitalize="off" [formField]="domain" />
        <app-error-line [field]="domain" />
        <ion-button type="submit">OK</ion-button>
      </form>
    </ion-content>
  `,
})
export class DomainpopoverPage {
  private readonly close = closer();
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly domaindata = signal(this.session.tenant().domain);
  protected readonly domain = form(this.domaindata, (domain) =>
    validate(domain, ({ value }) => (value().trim() ? undefined : { kind: 'blank', message: 'Please enter domain' })),
  );

  protected doSave() {
    return submit(this.domain, async () => {
      await this.session.chooseTenant({ ...this.session.demoTenant, domain: this.domaindata(), name: 'domain' });
      await this.store.set('chkdomain', '');
      await this.close();
    });
  }
}
