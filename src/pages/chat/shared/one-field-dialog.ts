import { Component, input, linkedSignal, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { keepWritten } from '@/providers/forms/saving';

/** The content of a dialog that asks for one text. */
@Component({
  selector: 'app-one-field-dialog',
  imports: [IonButton, IonInput],
  template: `
    <ion-input
      class="uni"
      labelPlacement="stacked"
      enterkeyhint="done"
      [label]="label()"
      [type]="type()"
      [value]="written()"
      (ionInput)="typed.set($event.detail.value ?? '')"
      (keydown.enter)="confirm()"
    />
    <div class="halves">
      <ion-button class="uni" fill="outline" (click)="answered.emit('cancel')">{{ cancel() }}</ion-button>
      <ion-button class="uni" (click)="confirm()">{{ submit() }}</ion-button>
    </div>
  `,
  styles: ':host { display: contents }',
})
export class OneFieldDialog {
  readonly label = input.required<string>();
  readonly type = input<'text' | 'tel'>('text');
  /** The words on the two buttons. */
  readonly cancel = input('Cancel');
  readonly submit = input.required<string>();
  /** What the field begins with. */
  readonly written = input('');
  /** The answer when nothing was typed. */
  readonly blank = input('');

  /** What was typed, or "cancel". */
  readonly answered = output<string>();

  protected readonly typed = linkedSignal(() => this.written());

  constructor() {
    keepWritten(() => this.typed() !== this.written());
  }

  protected confirm() {
    this.answered.emit(isTyped(this.typed()) ? this.typed() : this.blank());
  }
}

/** Whether a dialog's answer is a text of the user's, and none of those that stand for something else. */
export function isTyped(answer: string | undefined): answer is string {
  return !!answer && answer !== 'cancel' && answer !== 'badd';
}
