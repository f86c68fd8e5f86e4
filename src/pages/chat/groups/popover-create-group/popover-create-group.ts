import { Component, input } from '@angular/core';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { OneFieldDialog } from '@/pages/chat/shared/one-field-dialog';

/** Asks for the name of a new group. Hands it back, an empty text when there is none, or "cancel". */
@Component({
  selector: 'page-popover-create-group',
  imports: [OneFieldDialog],
  template: `
    <app-one-field-dialog
      [label]="textData().name"
      [cancel]="textData().cancel"
      [submit]="textData().create"
      [written]="written()"
      (answered)="close($event)"
    />
  `,
})
export class PopoverCreateGroupPage {
  readonly close = closer<string>();

  /** The name of a group that could not be made before. */
  readonly written = input('');

  protected readonly textData = texts({
    name: ['Group Name', 'Group အမည်'],
    create: ['Create Group', 'Group ဖွဲ့မည်'],
    cancel: ['Cancel', 'ပယ်ဖျက်မည်'],
  });
}
