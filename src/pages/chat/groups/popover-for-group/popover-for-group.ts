import { Component, computed, inject, input } from '@angular/core';
import { KeyMenu } from '@/components/menus/key-menu';
import { closer } from '@/providers/screens/navigation';
import { Language, type TextPair } from '@/providers/texts/language';

const entries = [
  { key: 0, label: ['Group Information', 'အဖွဲ့၏အချက်အလက်'], forClass: false },
  { key: 7, label: ['Group QR', 'အဖွဲ့ QR'], forClass: false },
  { key: 1, label: ['Schedule', 'အချိန်ဇယား'], forClass: true },
  { key: 2, label: ['Add Members', 'အဖွဲ့ဝင်အသစ်များထည့်ရန်'], forClass: false },
  { key: 3, label: ['View Members', 'အဖွဲ့ဝင်များကြည့်ရန်'], forClass: false },
  { key: 5, label: ["Others' Attendance", 'အခြားတက်ရောက်စာရင်း'], forClass: true },
  { key: 6, label: ['Summary', 'လမ်းကြောင်း'], forClass: true },
] as const satisfies { key: number; label: TextPair; forClass: boolean }[];

/** The menu of a group's conversation. */
@Component({
  selector: 'page-popover-for-group',
  imports: [KeyMenu],
  template: '<app-key-menu [entries]="entries()" (chosen)="close($event)" />',
})
export class PopoverForGroupPage {
  readonly close = closer<(typeof entries)[number]['key']>();
  private readonly language = inject(Language);

  /** True for a class, which has a timetable and attendance. */
  readonly showTrack = input(false);

  protected readonly entries = computed(() =>
    entries
      .filter(({ forClass }) => !forClass || this.showTrack())
      .map(({ key, label }) => ({ key, name: this.language.text(label) })),
  );
}
