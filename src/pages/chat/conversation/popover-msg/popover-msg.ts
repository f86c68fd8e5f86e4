import { Component, computed, input } from '@angular/core';
import { KeyMenu } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';
import { messageKinds } from '@/records/chat/chat';

const keys = { Copy: '1', Delete: '2', DownLoad: '3', Open: '4', Edit: '5' };

/** The actions on one message as a menu, which hands back the key of the chosen one. No screen opens it at present. */
@Component({
  selector: 'page-popover-msg',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="entries()" (chosen)="close($event)" />',
})
export class PopoverMsgPage {
  readonly close = closer<string>();

  readonly data = input.required<{ t3?: string; t15?: string; t20?: number | string; popstatus?: boolean }>();
  /** "self" for a message of the user's own. */
  readonly status1 = input('');

  protected readonly entries = computed(() =>
    this.popoverItemList().map((name) => ({ key: keys[name], name, isDrastic: name === 'Delete' })),
  );
  private readonly popoverItemList = computed((): (keyof typeof keys)[] => {
    const { t3, t15, t20, popstatus } = this.data();
    if (t15) return popstatus ? ['Copy', 'Delete', 'Open'] : ['Copy', 'Delete'];
    if (t3) return ['Open', 'Delete'];
    return this.status1() === 'self' && Number(t20) !== messageKinds.checkIn ? ['Copy', 'Delete', 'Edit'] : ['Copy'];
  });
}
