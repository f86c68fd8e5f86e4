import { Component, computed, inject, input } from '@angular/core';
import { callOutline, chatbubblesOutline } from 'ionicons/icons';
import { KeyMenu, type MenuEntry } from '@/components/menus/key-menu';
import { Calls } from '@/providers/calls';
import { closer } from '@/providers/screens/navigation';
import type { ChatContact } from '@/records/chat/chat';

type Key = 'Call' | 'Message';

const message: MenuEntry<Key> = { key: 'Message', name: 'Message', icon: chatbubblesOutline };
const call: MenuEntry<Key> = { key: 'Call', name: 'Call', icon: callOutline };

/** The ways to reach a contact. */
@Component({
  selector: 'page-popover-for-phone-contact',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="entries()" (chosen)="close($event)" />',
})
export class PopoverForPhoneContactPage {
  private readonly calls = inject(Calls);
  readonly close = closer<Key>();

  readonly data = input.required<Pick<ChatContact, 't1'>>();

  protected readonly entries = computed(() => (this.calls.canCall(this.data().t1) ? [call, message] : [message]));
}
