import { Component, computed, input } from '@angular/core';
import { personAddOutline, personOutline, walkOutline } from 'ionicons/icons';
import { KeyMenu, type MenuEntry } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import type { ChatMember } from '@/records/chat/chat';
import { MemberRow } from '@/pages/chat/groups/member-row';

const icons = {
  add: personAddOutline,
  instructor: personOutline,
  removeAsInstructor: personOutline,
  kickout: walkOutline,
};
type Key = keyof typeof icons;

/** The card of somebody in a conversation, with what the user may do about them. */
@Component({
  selector: 'page-chat-profile-popover',
  imports: [KeyMenu, MemberRow],
  template: `
    <app-member-row [member]="data()" />
    <app-key-menu [entries]="entries()" (chosen)="close($event)" />
  `,
  styles: `
    app-member-row {
      padding: var(--app-space-s) var(--app-space-l);
      border-bottom: 1px solid var(--app-line);
      background: var(--ion-item-background);
    }
  `,
})
export class ChatProfilePopoverPage {
  readonly close = closer<Key>();

  readonly data = input.required<Pick<ChatMember, 't1' | 't2' | 't18'>>();
  /** Whether the user may give or take the role of an instructor, and whether this member has it. */
  readonly showInstructor = input(false);
  readonly instructorRole = input(false);
  readonly canRemove = input(false);

  private readonly textData = texts({
    add: ['Add to Contacts', 'contacts သို့ထည့်မည်'],
    instructor: ['Make Instructor', 'Instructor အဖြစ်ထည့်မည်'],
    removeAsInstructor: ['Remove as Instructor', 'Instructor အဖြစ်မှထုတ်မည်'],
    kickout: ['Remove from Group', 'အဖွဲ့မှဖယ်ထုတ်မည်'],
  });

  protected readonly entries = computed(() => {
    const keys: Key[] = ['add'];
    if (this.showInstructor()) keys.push(this.instructorRole() ? 'removeAsInstructor' : 'instructor');
    if (this.canRemove()) keys.push('kickout');
    return keys.map((key): MenuEntry<Key> => ({
      key,
      name: this.textData()[key],
      icon: icons[key],
      isDrastic: key === 'kickout',
    }));
  });
}
