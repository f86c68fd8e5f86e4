import { booleanAttribute, Component, input, model, output } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';

/** An entry of a choice list: what it is called and what it stands for. */
export interface Choice<T> {
  name: string;
  data: T;
  /** Shows, but cannot be chosen. */
  disabled?: boolean;
}

/** Names that stand for their places, counted from `first`. */
export function numbered(names: readonly string[], first = 0): Choice<number>[] {
  return names.map((name, place) => ({ name, data: first + place }));
}

type Entry<Value> = Value extends readonly (infer One)[] ? One : Value;

/** A choice of one of a few entries, or with `multiple` of several: its value is then a list, in their order. */
@Component({
  selector: 'app-choice-list',
  imports: [IonSelect, IonSelectOption],
  template: `
    <ion-select
      class="uni"
      interface="popover"
      labelPlacement="stacked"
      [label]="label()"
      [placeholder]="placeholder()"
      [multiple]="multiple()"
      [value]="value()"
      [disabled]="disabled()"
      [style.pointer-events]="entries().length > 0 ? null : 'none'"
      (ionChange)="value.set($event.detail.value)"
      (ionDismiss)="touch.emit()"
    >
      @for (entry of entries(); track entry.data) {
        <ion-select-option class="uni" [value]="entry.data" [disabled]="entry.disabled ?? false">{{
          entry.name
        }}</ion-select-option>
      }
    </ion-select>
  `,
  styles: `
    ion-select::part(text) {
      white-space: normal;
    }
  `,
})
export class ChoiceList<T> implements FormValueControl<T> {
  readonly value = model.required<T>();
  readonly disabled = input(false);
  readonly touch = output();

  readonly label = input.required<string>();
  /** What shows until something is chosen. */
  readonly placeholder = input('');
  readonly entries = input.required<readonly Choice<Entry<T>>[]>();
  readonly multiple = input(false, { transform: booleanAttribute });
}
