import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { Proposal } from '@/providers/forms/proposal';
import { keepWritten } from '@/providers/forms/saving';
import { spanOfNow } from '@/providers/requests/span';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { endFrom } from '@/providers/texts/time-texts';
import {
  dateError,
  firstError,
  type Plan,
  type PlanErrors,
  timeError,
  weekdays,
  whileEditing,
  type Wording,
} from './plan';
import { timetableTexts } from './timetable-texts';

/** The form that makes many entries of a timetable at once. It fills a screen below its title. */
@Component({
  selector: 'app-plan-form',
  templateUrl: './plan-form.html',
  styles: `
    :host {
      display: contents;
    }

    .days {
      display: grid;
      grid-template-columns: repeat(4, auto);
      gap: var(--app-space-xl) var(--app-space-xs);
      margin: 0;
    }

    .form {
      container-type: inline-size;
    }

    @container (width < 13rem) {
      .days {
        grid-template-columns: repeat(2, auto);
      }
    }

    ion-checkbox::part(label) {
      margin-inline: var(--app-space-s) 0;
    }
  `,
  imports: [BusySpinner, DateField, ErrorLine, FormFooter, IonCheckbox, IonContent, Spoken],
})
export class PlanForm {
  protected readonly close = closer();

  /** The word on the button that sends it, and what is said when that is refused. */
  readonly action = input.required<string>();
  readonly wording = input.required<Wording>();
  readonly busy = input(false);

  readonly planned = output<Plan>();

  protected readonly textData = texts(timetableTexts);
  protected readonly weekdays = weekdays.map((name, index) => ({ key: index + 1, title: name.slice(0, 3) }));
  private readonly moment = inject(Proposal).moment;
  private readonly entered = signal<Partial<Plan>>({});
  protected readonly plan = computed((): Plan => ({ ...spanOfNow(this.moment()), days: [], ...this.entered() }));
  protected readonly errors = signal<PlanErrors>({});

  constructor() {
    keepWritten(() => Object.keys(this.entered()).length > 0);
  }

  protected startDateChange(startDate: string) {
    this.dateChange({ startDate, endDate: endFrom(startDate, this.plan().endDate) });
  }

  protected dateChange(change: Partial<Plan>) {
    this.change(change);
    this.say({ dates: dateError(this.plan(), whileEditing) });
  }

  protected timeChange(change: Partial<Plan>) {
    this.change(change);
    this.say({ times: timeError(this.plan(), whileEditing) });
  }

  protected dayChange(key: number, isChecked: boolean) {
    const others = this.plan().days.filter((day) => day !== key);
    this.change({ days: isChecked ? [...others, key].sort() : others });
  }

  protected goSave() {
    const error = firstError(this.plan(), this.wording());
    if (error) return this.say(error);
    this.errors.set({});
    this.planned.emit(this.plan());
  }

  private change(change: Partial<Plan>) {
    this.entered.update((entered) => ({ ...entered, ...change }));
  }

  private say(errors: PlanErrors) {
    this.errors.update((before) => ({ ...before, ...errors }));
  }
}
