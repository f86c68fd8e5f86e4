import { Component, inject, input, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { PersonRow } from '@/components/people/person-row';
import { PagedList } from '@/providers/lists/paged-list';
import { ChatServer } from '@/providers/servers/chat-server';
import { refusable } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { type ChatMessage, reactingMember } from '@/records/chat/chat';
import { list, record } from '@/records/reader';
import { symbolOf } from '@/pages/chat/conversation/rules/reactions';

const reply = refusable(record({ data: list(reactingMember) }));

/** Who has reacted to a message, and how. */
@Component({
  selector: 'page-message-like-person',
  imports: [IonContent, IonItem, IonList, ListStatus, LoadMore, PersonRow, TitleBar],
  template: `
    <app-title-bar text="People who reacted" />
    <ion-content>
      <app-list-status none="Retrieve Like Person Failed" [list]="people" />
      @if (people.rows().length > 0) {
        <ion-list tabindex="0">
          @for (person of people.drawn.rows(); track $index) {
            <ion-item>
              <app-person-row [name]="person.t2" [lines]="[person.t1]" [photo]="person.t18">
                <span slot="end">{{ symbolOf(person.t20) }}</span>
              </app-person-row>
            </ion-item>
          }
        </ion-list>
        <app-load-more [pages]="people.drawn" />
      }
    </ion-content>
  `,
  styles: 'span { font-size: 24px }',
})
export class MessageLikePersonPage implements OnInit {
  private readonly chat = inject(ChatServer);
  private readonly me = inject(Session).user()?.n7 ?? 0;

  readonly data = input.required<ChatMessage>();
  readonly channelKey = input.required<number>();

  protected readonly people = new PagedList(
    async (_, callSite) => {
      const query = { msgsysKey: this.data().syskey, empSK: this.me, channelKey: this.channelKey() };
      const answer = await this.chat.get('serviceMessage/getLikePerson', query, { reply, callSite });
      return answer && { rows: answer.data, more: false };
    },
    { callSite: 175 },
  );
  protected readonly symbolOf = symbolOf;

  ngOnInit() {
    void this.people.reload();
  }
}
