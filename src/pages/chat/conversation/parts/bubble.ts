import { Component, computed, type ElementRef, inject, input, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  callOutline,
  checkmarkDone,
  close,
  documentTextOutline,
  locationOutline,
  refreshOutline,
} from 'ionicons/icons';
import { LongPress } from '@/components/lists/long-press';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Browser } from '@/platform/browser';
import { MapService } from '@/providers/places/map-service';
import { texts } from '@/providers/texts/language';
import { inFront } from '@/providers/screens/navigation';
import { Spoken } from '@/providers/texts/spoken';
import { messageKinds } from '@/records/chat/chat';
import { Documents } from '@/pages/chat/conversation/actions/documents';
import { MemberCards } from '@/pages/chat/conversation/actions/member-cards';
import { MessageActions } from '@/pages/chat/conversation/actions/message-actions';
import type { HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { type MessagePlace, placeOf } from '@/pages/chat/conversation/rules/place';
import { summary } from '@/pages/chat/conversation/rules/reactions';
import { isDocument, segments, typedText } from '@/pages/chat/conversation/rules/words';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { MediaAddresses } from '@/pages/chat/conversation/state/media-addresses';
import { Player } from '@/pages/chat/conversation/state/player';
import { Sender } from '@/pages/chat/conversation/state/sender';
import { VoiceMessage } from './voice-message';

/** What the attendance messages are called, and in which colour. A time is nothing but its line, place and photo. */
const attendanceKinds: Partial<Record<number, { label: string; tone: string; isTime: boolean }>> = {
  [messageKinds.checkIn]: { label: 'Check in', tone: 'check-in', isTime: false },
  [messageKinds.timeIn]: { label: 'Time in', tone: 'time-in', isTime: true },
  [messageKinds.timeOut]: { label: 'Time out', tone: 'time-out', isTime: true },
};

/** One message of any kind: the user's own at the right, the others' at the left beside their photos. */
@Component({
  selector: 'app-bubble',
  imports: [IonIcon, LongPress, Spoken, StoredPhoto, VoiceMessage],
  templateUrl: './bubble.html',
  styleUrl: './bubble.css',
  host: { class: 'uni', '[class.own]': 'isOwn()' },
})
export class Bubble {
  private readonly isInFront = inFront();
  private readonly maps = inject(MapService);
  private readonly me = inject(Channel).me;
  protected readonly actions = inject(MessageActions);
  protected readonly addresses = inject(MediaAddresses);
  protected readonly browser = inject(Browser);
  protected readonly cards = inject(MemberCards);
  protected readonly documents = inject(Documents);
  protected readonly player = inject(Player);
  protected readonly sender = inject(Sender);

  private readonly video = viewChild<ElementRef<HTMLVideoElement>>('video');

  readonly message = input.required<HeldMessage>();
  /** True while the actions on this message are offered. */
  readonly isPressed = input(false);

  protected readonly isOwn = computed(() => this.message().t5 === this.me && this.message().n1 === 0);
  protected readonly attendance = computed(() => attendanceKinds[this.message().t20]);
  protected readonly media = computed(() => this.addresses.shownFrom(this.message()));
  protected readonly place = computed(() => placeOf(this.message().t16));
  protected readonly isDocument = computed(() => isDocument(this.message().t2));
  protected readonly segments = computed(() => segments(this.message().t2));
  protected readonly note = computed(() => typedText(this.message().t2));
  protected readonly postEmo = computed(() => summary(this.message()));
  protected readonly icons = {
    callOutline,
    checkmarkDone,
    close,
    documentTextOutline,
    locationOutline,
    refreshOutline,
  };
  protected readonly textData = texts({ again: ['Send again', 'ပြန်ပို့မည်'] });

  protected offerActions(press: Event) {
    return this.actions.getMsgSetings(this.message(), this.isOwn(), press, this.video()?.nativeElement);
  }

  protected async showTrackMap({ name, position }: MessagePlace) {
    if (position) await this.maps.showPlace({ ...position, na: name }, this.isInFront);
  }
}
