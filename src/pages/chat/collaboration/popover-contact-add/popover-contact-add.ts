import { Component, input } from '@angular/core';
import { closer } from '@/providers/screens/navigation';
import { OneFieldDialog } from '@/pages/chat/shared/one-field-dialog';

/** Asks for the number of a new contact. Hands it back, "badd" when there is none, or "cancel". */
@Component({
  selector: 'page-popover-contact-add',
  imports: [OneFieldDialog],
  template: `
    <app-one-field-dialog
      label="Mobile Number"
      type="tel"
      blank="badd"
      [written]="written()"
      [submit]="select() ? 'Add Member' : 'Add'"
      (answered)="close($event)"
    />
  `,
})
export class PopoverContactAddPage {
  readonly close = closer<string>();

  /** Given when the contact is to join a group too. */
  readonly select = input<'select'>();
  /** A number that could not be added before. */
  readonly written = input('');
}
