import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { callOutline } from 'ionicons/icons';
import { PersonRow } from '@/components/people/person-row';
import { Spoken } from '@/providers/texts/spoken';
import type { UserData } from '@/records/account/session';
import { Calls } from '@/providers/calls';

/** The card of a user of the tenant, who can be called from it. No screen opens it at present. */
@Component({
  selector: 'page-group-profile-popover',
  imports: [IonButton, IonIcon, PersonRow, Spoken],
  template: `
    <app-person-row [name]="data().userName" [photo]="data().t8" [lines]="lines()">
      @if (calls.canCall(data().t1)) {
        <ion-button slot="end" fill="clear" [attr.aria-label]="'Call' | spoken" (click)="calls.call(data().t1)">
          <ion-icon slot="icon-only" aria-hidden="true" [icon]="callOutline" />
        </ion-button>
      }
    </app-person-row>
  `,
  styles: `
    app-person-row {
      padding: var(--app-space-m) 0 var(--app-space-m) var(--app-space-m);
      background: var(--ion-item-background);
    }
  `,
})
export class GroupProfilePopoverPage {
  protected readonly calls = inject(Calls);

  readonly data = input.required<Pick<UserData, 'userName' | 't1' | 't8' | 'phonedata'>>();

  protected readonly callOutline = callOutline;
  protected readonly lines = computed(() => {
    const { t1, phonedata } = this.data();
    return [t1, phonedata?.position ?? '', phonedata?.department ?? ''];
  });
}
