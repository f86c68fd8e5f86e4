import { Component, computed, inject, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { PersonRow } from '@/components/people/person-row';
import { growingList } from '@/providers/lists/growing-list';
import { ChatServer } from '@/providers/servers/chat-server';
import { Refusal, refusable, refused } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { type ChatMessage, reactingMember } from '@/records/chat/chat';
import { list, record } from '@/records/reader';
import { symbolOf } from '@/pages/chat/conversation/rules/reactions';

/** Who has reacted to a message, and how. */
@Component({
  selector: 'page-message-like-person',
  imports: [IonContent, IonItem, IonList, ListStatus, LoadMore, PersonRow, TitleBar],
  template: `
    <app-title-bar text="People who reacted" />
    <ion-content>
      <app-list-status none="Retrieve Like Person Failed" [list]="people" />
      @if (rows().length > 0) {
        <ion-list tabindex="0">
          @for (person of drawn.rows(); track $index) {
            <ion-item>
              <app-person-row [name]="person.t2" [lines]="[person.t1]" [photo]="person.t18">
                <span slot="end">{{ symbolOf(person.t20) }}</span>
              </app-person-row>
            </ion-item>
          }
        </ion-list>
        <app-load-more [more]="drawn.more()" [doInfinite]="drawn.next" />
      }
    </ion-content>
  `,
  styles: 'span { font-size: 24px }',
})
export class MessageLikePersonPage {
  private readonly chat = inject(ChatServer);
  private readonly me = inject(Session).user()?.n7 ?? 0;

  readonly data = input.required<ChatMessage>();
  readonly channelKey = input.required<number>();

  private readonly reply = resource({
    params: () => ({ msgsysKey: this.data().syskey, empSK: this.me, channelKey: this.channelKey() }),
    loader: ({ params }) =>
      this.chat
        .get('serviceMessage/getLikePerson', params, {
          reply: refusable(record({ data: list(reactingMember) })),
          callSite: 175,
        })
        .catch(refused),
  });

  protected readonly rows = computed(() => {
    const reply = this.reply.value();
    return reply && !(reply instanceof Refusal) ? reply.data : [];
  });
  private readonly refusal = computed(() => {
    const reply = this.reply.value();
    return reply instanceof Refusal ? reply.message : '';
  });
  protected readonly drawn = growingList(this.rows);
  protected readonly people: LoadedList = {
    rows: this.rows,
    isLoading: this.reply.isLoading,
    failed: computed(() => !this.reply.value() || this.reply.value() instanceof Refusal),
    refusal: this.refusal,
    reload: () => this.reply.reload(),
  };
  protected readonly symbolOf = symbolOf;
}
