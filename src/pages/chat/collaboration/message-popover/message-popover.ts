import { Component, computed, input } from '@angular/core';
import { KeyMenu, type MenuEntry } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';

/** Make the class active, make it inactive, delete the group, do nothing. */
type Key = '0' | '1' | '2' | '00';

/** What can be done with a group in the list of conversations. */
@Component({
  selector: 'page-message-popover',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="popoverItemList()" (chosen)="close($event)" />',
})
export class MessagePopoverPage {
  readonly close = closer<Key>();

  /** 0 for an active class, 1 for an inactive one. */
  readonly data = input(0);
  /** Whether the user is the group's admin. */
  readonly admin = input(false);
  readonly status = input.required<'class' | 'notClass'>();

  private readonly textData = texts({
    0: ['Active', 'ပေါ်မည်'],
    1: ['Inactive', 'ဖျောက်မည်'],
    2: ['Delete', 'ဖျက်မည်'],
    '00': ['Cancel', 'မလုပ်ပါ'],
  });

  protected readonly popoverItemList = computed(() => {
    const isClass = this.status() === 'class';
    const keys: Key[] = [];
    if (isClass) keys.push(this.data() === 1 ? '0' : '1');
    if (!isClass || this.admin()) keys.push('2');
    keys.push('00');
    return keys.map((key): MenuEntry<Key> => ({ key, name: this.textData()[key], isDrastic: key === '2' }));
  });
}
