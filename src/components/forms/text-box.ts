import { Component, input, linkedSignal, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import type { FontMode } from '@/providers/texts/language';
import { repairDoubledSign, repairDoubledSigns } from '@/providers/texts/myanmar-text';

/** A box for free text that grows with it and repairs doubled Myanmar signs. */
@Component({
  selector: 'app-text-box',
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
      [value]="typed()"
      [disabled]="disabled()"
      (ionInput)="type($event)"
      (ionBlur)="typed.set(value()); touch.emit()"
    />
  `,
})
export class TextBox implements FormValueControl<string> {
  readonly value = model('');
  readonly disabled = input(false);
  readonly maxLength = input<number>();
  readonly touch = output();

  readonly label = input('Reason');
  readonly placeholder = input('');
  /** The encoding that Myanmar text is typed in. */
  readonly font = input<FontMode>('uni');
  readonly rows = input(3);

  /** What stands in the box. */
  protected readonly typed = linkedSignal(() => this.value());

  protected type({ target, detail }: { target: HTMLIonTextareaElement; detail: { event?: Event } }) {
    const typed = target.value ?? '';
    // Keyboards double a sign for a moment as they put a syllable together, which would come apart.
    if ((detail.event as InputEvent | undefined)?.isComposing) {
      this.value.set(repairDoubledSigns(typed));
      return this.typed.set(typed);
    }
    const text = repairDoubledSign(typed);
    this.value.set(text);
    if (text === typed) return;
    // A new text would send the caret to its end.
    const box = target.querySelector('textarea')!;
    const caret = repairDoubledSign(typed.slice(0, box.selectionEnd)).length;
    box.value = target.value = text;
    box.setSelectionRange(caret, caret);
  }
}
