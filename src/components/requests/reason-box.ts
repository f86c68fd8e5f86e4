import { Component, input, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import type { FontMode } from '@/providers/texts/language';
import { repairDoubledSign } from '@/providers/texts/myanmar-text';

/** A box for free text that grows with it and repairs doubled Myanmar signs. */
@Component({
  selector: 'app-reason-box',
  imports: [IonTextarea],
  template: `
    <ion-textarea
      autoGrow
      [class]="font()"
      [label]="label()"
      [placeholder]="placeholder()"
      [rows]="rows()"
      [maxlength]="maxLength()"
      [counter]="!!maxLength() && !disabled()"
      [value]="value()"
      [disabled]="disabled()"
      (ionInput)="type($event)"
      (ionBlur)="touch.emit()"
    />
  `,
})
export class ReasonBox implements FormValueControl<string> {
  readonly value = model('');
  readonly disabled = input(false);
  readonly maxLength = input<number>();
  readonly touch = output();

  readonly label = input('Reason');
  readonly placeholder = input('');
  /** The encoding that Myanmar text is typed in. */
  readonly font = input<FontMode>('uni');
  readonly rows = input(3);

  protected type({ target }: { target: HTMLIonTextareaElement }) {
    const typed = target.value ?? '';
    const text = repairDoubledSign(typed);
    if (text !== typed) {
      // A new text would send the caret to its end.
      const box = target.querySelector('textarea')!;
      const caret = repairDoubledSign(typed.slice(0, box.selectionEnd)).length;
      box.value = target.value = text;
      box.setSelectionRange(caret, caret);
    }
    this.value.set(text);
  }
}
