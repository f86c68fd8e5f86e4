import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import type { ChatChannel } from '@/records/chat/chat';
import { GroupQr } from '@/pages/chat/groups/group-qr';

/** A group's code, for others to scan. */
@Component({
  selector: 'page-chat-addmember-qr',
  imports: [GroupQr, IonContent, TitleBar],
  template: `
    <app-title-bar text="QR" />
    <ion-content>
      <div class="card">
        <app-group-qr [group]="data()" [size]="200" />
        <h2 class="uni">{{ data().t2 }}</h2>
      </div>
    </ion-content>
  `,
  styles: `
    .card {
      padding-top: var(--app-space-xl);
      overflow-wrap: break-word;
      text-align: center;
    }
  `,
})
export class ChatAddmemberQrPage {
  readonly data = input.required<Partial<ChatChannel>>();
}
