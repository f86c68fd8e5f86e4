import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { PersonRow } from '@/components/people/person-row';
import { growingList } from '@/providers/lists/growing-list';
import type { SeenMember } from '@/records/chat/chat';

/** Who has seen the latest message of a conversation. */
@Component({
  selector: 'page-seen-by',
  imports: [IonContent, IonItem, IonList, LoadMore, NoData, PersonRow, TitleBar],
  template: `
    <app-title-bar text="Seen By" />
    <ion-content>
      @if (data().length > 0) {
        <ion-list tabindex="0">
          @for (member of drawn.rows(); track $index) {
            <ion-item><app-person-row [name]="member.username" [photo]="member.image" /></ion-item>
          }
        </ion-list>
        <app-load-more [pages]="drawn" />
      } @else {
        <app-no-data text="No person found!" />
      }
    </ion-content>
  `,
})
export class SeenByPage {
  readonly data = input.required<SeenMember[]>();
  protected readonly drawn = growingList(this.data);
}
