import { Component, computed } from '@angular/core';
import { KeyMenu, type MenuEntry } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';

/** The menu of a timetable. It answers 0 to delete all of it, and 1 to add to it. */
@Component({
  selector: 'page-popover-for-schedule',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="entries()" (chosen)="close($event)" />',
})
export class PopoverForSchedulePage {
  readonly close = closer<0 | 1>();

  private readonly textData = texts({
    deleteAll: ['Delete All', 'အားလုံးဖျက်ရန်'],
    add: ['Add Schedule', 'အချိန်ဇယားထပ်ထည့်ရန်'],
  });
  protected readonly entries = computed((): MenuEntry<0 | 1>[] => [
    { key: 0, name: this.textData().deleteAll, isDrastic: true },
    { key: 1, name: this.textData().add },
  ]);
}
