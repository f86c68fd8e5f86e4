import { Component, computed, input, output, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ErrorLine } from '@/components/forms/error-line';
import { LoadMore } from '@/components/lists/load-more';
import { matching } from '@/providers/lists/matching';
import { growingList } from '@/providers/lists/growing-list';
import { Spoken } from '@/providers/texts/spoken';
import type { EmployeeNameEntry } from '@/records/administration/administration';

/** A field for an employee's name, with the names that fit what is typed under it. */
@Component({
  selector: 'app-employee-field',
  imports: [ErrorLine, IonInput, LoadMore, Spoken],
  template: `
    <ion-input
      class="uni"
      [label]="label()"
      [value]="text()"
      (ionFocus)="entered.emit()"
      (click)="entered.emit()"
      (ionInput)="type($event.detail.value ?? '')"
    />
    <app-error-line [text]="error()" />
    @if (open() && offered.rows().length > 0) {
      <div role="group" [attr.aria-label]="'… choices' | spoken: label()">
        @for (entry of offered.rows(); track entry.empsyskey) {
          <button type="button" class="uni" (click)="take(entry)">
            {{ entry.t2 }} <span class="muted">{{ entry.t1 }}</span>
          </button>
        }
        <app-load-more [pages]="offered" />
      </div>
    }
  `,
  styleUrl: './employee-field.css',
})
export class EmployeeField {
  readonly label = input.required<string>();
  readonly employees = input.required<readonly EmployeeNameEntry[]>();
  readonly error = input<string>();
  /** Whether the names show. */
  readonly open = signal(false);
  /** The user has come to the field. */
  readonly entered = output();

  readonly text = signal('');
  private readonly tapped = signal<EmployeeNameEntry | undefined>(undefined);

  /** Who is meant: the entry that was tapped while its name stands, else the only one of that very name. */
  readonly chosen = computed(() => {
    if (this.tapped()?.t2 === this.text()) return this.tapped();
    const namesakes = this.employees().filter(({ t2 }) => t2 === this.text());
    return namesakes.length === 1 ? namesakes[0] : undefined;
  });

  /** What narrows the names down: nothing once one was tapped. */
  private readonly typed = signal('');
  protected readonly offered = growingList(
    computed(() => matching(this.employees(), this.typed(), ({ t2 }) => [t2])),
    { question: () => [this.typed(), this.open()] },
  );

  protected type(text: string) {
    this.text.set(text);
    this.typed.set(text);
    if (!text.trim()) this.open.set(false);
  }

  protected take(entry: EmployeeNameEntry) {
    this.tapped.set(entry);
    this.text.set(entry.t2);
    this.typed.set('');
    this.open.set(false);
  }
}
