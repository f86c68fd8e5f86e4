import { Component } from '@angular/core';
import { callOutline, chatbubblesOutline } from 'ionicons/icons';
import { KeyMenu, type MenuEntry } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';

type Key = 'Call' | 'Message';

/** The two ways to reach a contact. */
@Component({
  selector: 'page-popover-for-phone-contact',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="entries" (chosen)="close($event)" />',
})
export class PopoverForPhoneContactPage {
  readonly close = closer<Key>();

  protected readonly entries: MenuEntry<Key>[] = [
    { key: 'Call', name: 'Call', icon: callOutline },
    { key: 'Message', name: 'Message', icon: chatbubblesOutline },
  ];
}
