import {
  booleanAttribute,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  model,
  output,
  type ResourceStatus,
  type Signal,
  signal,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { ChoiceSearch } from '@/components/forms/choice-search';
import { texts } from '@/providers/texts/language';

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

/** Where the entries of a choice list come from: a `resource` or a `ServerList`. */
export type ChoiceSource = { isLoading: Signal<boolean>; status?: Signal<ResourceStatus>; reload(): unknown } & (
  { value: Signal<unknown> } | { rows: Signal<unknown> }
);

type Entry<Value> = Value extends readonly (infer One)[] ? One : Value;

/**
 * More entries than this are searched: a cheap phone draws a window of 2,000 for more than a minute. The half-hours of a
 * day are few, and open at the chosen one.
 */
const few = 50;

/** A choice of one entry, or with `multiple` of several: its value is then a list, in their order. */
@Component({
  selector: 'app-choice-list',
  imports: [ChoiceSearch, IonSelect, IonSelectOption],
  template: `
    <ion-select
      class="uni"
      interface="popover"
      [interfaceOptions]="listWindow"
      labelPlacement="stacked"
      [label]="label()"
      [placeholder]="hint() ?? placeholder()"
      [selectedText]="chosenName()"
      [multiple]="multiple()"
      [value]="shown()"
      [disabled]="disabled()"
      [style.pointer-events]="entries().length > 0 ? null : 'none'"
      (click)="watch($event)"
      (ionChange)="value.set($event.detail.value)"
      (ionDismiss)="touch.emit()"
    >
      @for (entry of offered(); track entry.data) {
        <ion-select-option class="uni" [value]="entry.data" [disabled]="entry.disabled ?? false">{{
          entry.name
        }}</ion-select-option>
      }
    </ion-select>
    @defer (when isLong()) {
      <app-choice-search
        [label]="label()"
        [entries]="entries()"
        [chosen]="chosen()"
        [multiple]="multiple()"
        [isOpen]="isSearching()"
        (picked)="take($event)"
        (closed)="leave()"
      />
    }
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
  /** What the chosen entry was called when it was chosen, where the field is to say that. */
  readonly chosenName = input<string>();
  /** What counts as chosen as long as the value is none of the entries. */
  readonly preset = input<T>();
  readonly entries = input.required<readonly Choice<Entry<T>>[]>();
  readonly multiple = input(false, { transform: booleanAttribute });
  /** Where the entries come from, if a server has them: as long as it has given none, a touch asks again. */
  readonly source = input<ChoiceSource>();

  /** The user has taken an entry, also when it is the one that was chosen before. To look at the list is none. */
  readonly taken = output();

  protected readonly shown = computed(() => {
    const [value, preset] = [this.value(), this.preset()];
    return preset === undefined || this.entries().some(({ data }) => data === value) ? value : preset;
  });

  protected readonly chosen = computed(() => (this.multiple() ? (this.shown() as unknown[]) : [this.shown()]));

  protected readonly isLong = computed(() => this.entries().length > few);
  /** What the field itself holds: of a long list only what is chosen. */
  protected readonly offered = computed(() => {
    const chosen = new Set(this.chosen());
    return this.isLong() ? this.entries().filter(({ data }) => chosen.has(data)) : this.entries();
  });
  protected readonly isSearching = signal(false);
  /** In a window that "covers" its field, Ionic lays entries under the status bar. This one is as wide by its style. */
  protected readonly listWindow = { size: 'auto' } as const;

  private readonly textData = texts({
    loading: ['Loading…', 'ဖွင့်နေသည်…'],
    missing: ['Not loaded. Tap to try again.', 'မရရှိသေးပါ။ ထပ်ကြိုးစားရန် နှိပ်ပါ။'],
  });
  /** How the reading of the entries stands; nothing once they are there. */
  private readonly reading = computed(() => {
    const source = this.source();
    // Where nothing is asked, such as the seats before a room is chosen, nothing has failed.
    if (!source || this.disabled() || source.status?.() === 'idle') return undefined;
    if (source.isLoading()) return 'loading';
    const read = 'rows' in source ? source.rows() : source.value();
    return !read || (Array.isArray(read) && read.length === 0) ? 'missing' : undefined;
  });
  protected readonly hint = computed(() => {
    const reading = this.entries().length === 0 && this.reading();
    return reading ? this.textData()[reading] : undefined;
  });

  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    field.addEventListener('click', (click) => this.press(click), { capture: true });
  }

  /** Opens a long list in place of the field's own window, and nothing for a list without entries. */
  private press(click: Event) {
    if (this.reading() === 'missing') this.source()!.reload();
    if (this.disabled() || (this.entries().length > 0 && !this.isLong())) return;
    click.stopPropagation();
    // The field's label would pass the click on to its button.
    click.preventDefault();
    this.isSearching.set(this.isLong());
  }

  protected take(picked: Entry<T>[]) {
    this.value.set((this.multiple() ? picked : picked[0]) as T);
    this.taken.emit();
    this.isSearching.set(false);
  }

  protected leave() {
    this.isSearching.set(false);
    this.touch.emit();
  }

  /** Waits for the list that is about to open, beside its field and as wide, and for its end. */
  protected watch({ currentTarget: field }: Event) {
    const { top, bottom, width } = (field as HTMLElement).getBoundingClientRect();
    const { style } = document.documentElement;
    style.setProperty('--app-choice-width', `${width}px`);
    style.setProperty('--app-choice-top', `${top}px`);
    style.setProperty('--app-choice-bottom', `${bottom}px`);
    document.addEventListener('ionPopoverDidPresent', focusChoice, { once: true });
    document.addEventListener('ionPopoverWillDismiss', this.tell, { once: true });
  }

  private readonly tell = ({ detail }: CustomEventInit<{ role?: string }>) => {
    if (detail?.role !== 'backdrop') this.taken.emit();
  };
}

/** Lets a keyboard begin at what is chosen. Ionic tries to before the list can be focused. */
function focusChoice({ target }: Event): void {
  const choices = [...(target as Element).querySelectorAll<HTMLIonRadioElement>('ion-radio, ion-checkbox')];
  void (choices.find(({ ariaChecked }) => ariaChecked === 'true') ?? choices[0])?.setFocus();
}
