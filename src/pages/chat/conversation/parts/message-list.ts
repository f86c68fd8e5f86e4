import { afterRenderEffect, Component, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { arrowDown } from 'ionicons/icons';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { MessageActions } from '@/pages/chat/conversation/actions/message-actions';
import { dayLabel, inDays } from '@/pages/chat/conversation/rules/held-message';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Conversation } from '@/pages/chat/conversation/state/conversation';
import { Receipts } from '@/pages/chat/conversation/state/receipts';
import { Sender } from '@/pages/chat/conversation/state/sender';
import { Bubble } from './bubble';
import { KeepPlace } from './keep-place';
import { Spoken } from '@/providers/texts/spoken';

/** The messages of a conversation under their days, and who has seen the latest. */
@Component({
  selector: 'app-message-list',
  imports: [Bubble, IonButton, IonIcon, Spoken, StoredPhoto],
  hostDirectives: [KeepPlace],
  templateUrl: './message-list.html',
  styleUrl: './message-list.css',
})
export class MessageList {
  private readonly me = inject(Channel).me;
  private readonly navigation = inject(Navigation);
  protected readonly conversation = inject(Conversation);
  protected readonly offer = inject(MessageActions).offer;
  protected readonly seenByUser = inject(Receipts).seenByUser;
  /** How many pictures show: those of a large group would push the last message off the screen. A tap lists everybody. */
  protected readonly mostSeen = 40;

  protected readonly textData = texts({
    older: ['Earlier messages', 'ယခင်စာများ'],
    newer: ['New messages', 'စာအသစ်များ'],
  });
  protected readonly isLoadingOlder = signal(false);
  protected readonly dayLabel = dayLabel;
  protected readonly arrowDown = arrowDown;

  readonly place = inject(KeepPlace);
  protected readonly drawn = this.place.around(this.conversation.messages);
  protected readonly days = computed(() => inDays(this.drawn.rows()));

  /** The latest message that somebody else has written. */
  private readonly latest = computed(
    () => this.conversation.messages().findLast(({ syskey, t5 }) => syskey && t5 !== this.me)?.syskey ?? 0,
  );
  /** The latest of those that the reader has had in view. */
  private readonly seen = linkedSignal<{ latest: number; isAtEnd: boolean }, number>({
    source: () => ({ latest: this.latest(), isAtEnd: this.place.isAtEnd() }),
    computation: ({ latest, isAtEnd }, before) => (isAtEnd || !before ? latest : before.value),
  });
  protected readonly hasNews = computed(() => this.latest() > this.seen());

  constructor() {
    this.conversation.isAtEnd = this.place.isAtEnd;
    // The notice of a failure comes above the list, and moves it.
    afterRenderEffect(() => {
      void [this.conversation.failed(), this.conversation.refusal()];
      untracked(() => this.place.restore());
    });
    inject(Sender)
      .sending.pipe(takeUntilDestroyed())
      .subscribe(() => this.place.scrollToBottom({ awaitsRow: true }));
    const { key } = inject(Channel);
    inject(Events).on('chatpush', (pushed) => pushed === key() && this.place.scrollToBottom());
  }

  protected async loadOlder() {
    this.isLoadingOlder.set(true);
    await this.conversation.loadOlder();
    this.isLoadingOlder.set(false);
  }

  protected readByUser() {
    return this.navigation.push('SeenByPage', { data: this.seenByUser() });
  }
}
