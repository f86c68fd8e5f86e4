import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircle, notificationsOff, person } from 'ionicons/icons';
import { GroupPicture } from '@/components/chat/group-picture';
import { Spoken } from '@/providers/texts/spoken';
import { getTransformDate, kindOf, lastMessageOf, type ListEntry, picturedIn, titleOf } from './entry';

/** A conversation of any kind in the list. */
@Component({
  selector: 'app-conversation-row',
  imports: [GroupPicture, IonIcon, Spoken],
  templateUrl: './conversation-row.html',
  styleUrl: './conversation-row.css',
  host: { '[class.unread]': 'entry().noti' },
})
export class ConversationRow {
  readonly entry = input.required<ListEntry>();
  readonly isAdmin = input.required<boolean>();
  /** True where a message of the user was not sent. */
  readonly hasUnsent = input(false);
  /** Given where somebody else in the list has the same name. */
  readonly signInId = input<string>();
  readonly opened = output();

  protected readonly icons = { alertCircle, notificationsOff, person };
  protected readonly shown = computed(() => {
    const entry = this.entry();
    return {
      pictured: picturedIn(entry),
      title: titleOf(entry),
      lastMessage: lastMessageOf(entry),
      date: getTransformDate(entry.modifiedDate),
      isInactive: kindOf(entry) !== 'direct' && entry.isClassGroup === 1 && entry.isClassActive === 1,
    };
  });
}
