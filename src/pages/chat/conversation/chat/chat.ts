import { Component, inject, input, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, ellipsisVertical } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatChannel } from '@/records/chat/chat';
import { Attachments } from '@/pages/chat/conversation/actions/attachments';
import { ClassCheckIn } from '@/pages/chat/conversation/actions/class-check-in';
import { Documents } from '@/pages/chat/conversation/actions/documents';
import { GroupActions } from '@/pages/chat/conversation/actions/group-actions';
import { MemberCards } from '@/pages/chat/conversation/actions/member-cards';
import { MessageActions } from '@/pages/chat/conversation/actions/message-actions';
import { Recordings } from '@/pages/chat/conversation/actions/recordings';
import { Arrivals } from '@/pages/chat/conversation/parts/arrivals';
import { Composer } from '@/pages/chat/conversation/parts/composer';
import { MessageList } from '@/pages/chat/conversation/parts/message-list';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Conversation } from '@/pages/chat/conversation/state/conversation';
import { MediaAddresses } from '@/pages/chat/conversation/state/media-addresses';
import { OfflineCopy } from '@/pages/chat/conversation/state/offline-copy';
import { Player } from '@/pages/chat/conversation/state/player';
import { Receipts } from '@/pages/chat/conversation/state/receipts';
import { Sender } from '@/pages/chat/conversation/state/sender';

const state = [Channel, Conversation, MediaAddresses, OfflineCopy, Player, Receipts, Sender];
const actions = [Attachments, ClassCheckIn, Documents, GroupActions, MemberCards, MessageActions, Recordings];

/** One conversation, between two people or in a group. */
@Component({
  selector: 'page-chat',
  imports: [Arrivals, Composer, IonButton, IonContent, IonIcon, ListStatus, MessageList, Refresher, Spoken, TitleBar],
  providers: [state, actions],
  template: `
    <app-title-bar [text]="channel.data().t2" [subtitle]="channel.memberNames()">
      @if (channel.isGroup()) {
        <ion-button [attr.aria-label]="'Group menu' | spoken" (click)="group.presentPopover($event)">
          <ion-icon slot="icon-only" aria-hidden="true" [icon]="icons.ellipsisVertical" />
        </ion-button>
      } @else {
        <ion-button [attr.aria-label]="'New group' | spoken" (click)="group.createGroup()">
          <ion-icon slot="icon-only" aria-hidden="true" [icon]="icons.add" />
        </ion-button>
      }
    </app-title-bar>
    <ion-content (click)="composer.onDisappear()">
      <app-refresher [doRefresh]="conversation.loadOlder" />
      <app-list-status none="No message found!" [list]="status" />
      <app-message-list #list />
    </ion-content>
    <app-composer #composer (writing)="list.place.scrollToBottom()" />
    <app-arrivals />
  `,
  host: { '(keydown.escape)': 'actions.withdraw()' },
})
export class ChatPage implements OnDestroy, OnInit {
  private readonly player = inject(Player);
  private readonly sender = inject(Sender);
  protected readonly channel = inject(Channel);
  protected readonly conversation = inject(Conversation);
  protected readonly group = inject(GroupActions);
  protected readonly actions = inject(MessageActions);

  /** An entry of the conversation list; for a contact, their chat key and name are enough. */
  readonly data = input.required<Partial<ChatChannel>>();

  protected readonly icons = { add, ellipsisVertical };
  protected readonly status: LoadedList = {
    rows: this.conversation.messages,
    isLoading: this.conversation.isLoading,
    failed: this.conversation.failed,
    refusal: this.conversation.refusal,
    asOf: this.conversation.asOf,
    reload: this.conversation.loadNewest,
  };

  ngOnInit() {
    this.channel.open(this.data());
    this.sender.restoreDraft();
    void this.conversation.loadNewest();
  }

  ngOnDestroy() {
    this.sender.keepDraft();
  }

  ionViewWillEnter() {
    this.channel.refresh();
    if (this.conversation.isInFront) return;
    this.conversation.isInFront = true;
    void this.conversation.loadNewest();
  }

  ionViewWillLeave() {
    this.conversation.turnAway();
    this.player.stop();
  }
}
