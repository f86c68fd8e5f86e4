import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { radioButtonOff, radioButtonOn } from 'ionicons/icons';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { closer } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';

type Choice = 'demo' | 'domain' | 'url';

/** How the tenant is chosen. Demo is one by itself; the others ask for more on a screen of their own. */
@Component({
  selector: 'page-popover',
  imports: [IonIcon, IonItem, IonLabel, IonList, IonListHeader],
  template: `
    <ion-list lines="none">
      <ion-list-header>Cloud Settings</ion-list-header>
      @for (row of rows; track row.choice) {
        <ion-item
          button
          [detail]="row.choice !== 'demo'"
          [attr.aria-current]="row.choice === current"
          (click)="choose(row.choice)"
        >
          <ion-icon slot="start" [icon]="row.choice === current ? marked : unmarked" aria-hidden="true" />
          <ion-label>{{ row.label }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
})
export class PopoverPage {
  readonly close = closer<Choice>();
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  protected readonly rows: { choice: Choice; label: string }[] = [
    { choice: 'demo', label: 'Demo' },
    { choice: 'domain', label: 'Domain' },
    { choice: 'url', label: 'URL' },
  ];
  /** A tenant that was found by a phone number goes by its own name. */
  protected readonly current =
    this.rows.find(({ choice }) => choice === this.session.tenant().name)?.choice ?? 'domain';
  protected readonly marked = radioButtonOn;
  protected readonly unmarked = radioButtonOff;

  protected async choose(choice: Choice) {
    if (choice === 'demo') {
      await this.session.chooseTenant(this.session.demoTenant);
      await this.store.set('chkdomain', '');
    }
    await this.close(choice);
  }
}
