import {
  booleanAttribute,
  Component,
  computed,
  inject,
  InjectionToken,
  input,
  model,
  output,
  signal,
  type WritableSignal,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModal } from '@ionic/angular/ion-modal';
import { format, isValid, parseISO } from 'date-fns';
import { calendarOutline, timeOutline } from 'ionicons/icons';
import { Proposal } from '@/providers/forms/proposal';
import { texts } from '@/providers/texts/language';
import { endFrom, formToday } from '@/providers/texts/time-texts';

/** The clock keeps to its earliest time only when both lie on the same day. */
const today = (time: string) => `${formToday()}T${time}`;

/** The last day that the user has chosen for a request; empty while it is about one day, as most are, which moves as a whole. */
export const lastDay = new InjectionToken<WritableSignal<string>>('lastDay');

/**
 * A field that holds a day as "yyyy-MM-dd", or with `time` a time of day as "HH:mm". A tap opens the calendar, where
 * the tap on a day is the choice, or the clock. A text that is neither shows as it stands.
 */
@Component({
  selector: 'app-date-field',
  imports: [IonButton, IonButtons, IonDatetime, IonIcon, IonInput, IonModal],
  template: `
    <ion-input
      class="uni"
      role="combobox"
      aria-haspopup="dialog"
      readonly
      [label]="label()"
      [placeholder]="placeholder()"
      [value]="shown()"
      [disabled]="disabled()"
      (mousedown)="leaveFocus($event)"
      (click)="open()"
      (keydown.enter)="open()"
    >
      <ion-icon slot="end" [icon]="icon()" aria-hidden="true" />
    </ion-input>
    <ion-modal
      class="dialog"
      [isOpen]="isOpen()"
      (willPresent)="nameDialog($event, label())"
      (didDismiss)="nameDialog($event, null); close()"
    >
      <ng-template>
        <ion-datetime
          #picker
          [presentation]="time() ? 'time' : 'date'"
          [value]="start()"
          [min]="first()"
          [max]="time() ? undefined : latest()"
          [minuteValues]="minuteValues()"
          [hourCycle]="timeFormat().includes('a') ? 'h12' : 'h23'"
          locale="en-US"
          (ionChange)="pick($event.detail.value)"
          (click)="isOnDay($event) && picker.confirm(true)"
        >
          <ion-buttons slot="buttons">
            <ion-button class="uni" (click)="picker.cancel(true)">{{ textData().cancel }}</ion-button>
            @if (time()) {
              <ion-button class="uni" (click)="picker.confirm(true)">{{ textData().done }}</ion-button>
            }
          </ion-buttons>
        </ion-datetime>
      </ng-template>
    </ion-modal>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }

    /* Half of a narrow screen has just room for a day and its sign. */
    ion-input.md {
      --padding-end: var(--app-space-s);
    }

    ion-input ion-icon[slot='end'] {
      margin-inline-start: 0;
    }
  `,
})
export class DateField implements FormValueControl<string> {
  private readonly lastDay = inject(lastDay, { optional: true });
  private readonly proposal = inject(Proposal, { optional: true });

  readonly value = model('');
  readonly disabled = input(false);
  readonly touch = output();

  readonly label = input.required<string>();
  readonly placeholder = input('');
  readonly time = input(false, { transform: booleanAttribute });
  /** How a day and a time show, as patterns of date-fns. */
  readonly dateFormat = input('dd MMM yyyy');
  readonly timeFormat = input('h:mm a');
  /** The first and the last day that can be chosen. */
  readonly earliest = input('2000-01-01');
  readonly latest = input(`${new Date().getFullYear() + 1}-12-31`);
  /** The last day of the span that this day begins: it moves along when this one passes it. */
  readonly spanEnd = input<WritableSignal<string>>();
  /** The first time that can be chosen, as "HH:mm". */
  readonly earliestTime = input<string>();
  /** The minutes that a time can be chosen at, such as "0,30"; all of them when absent. */
  readonly minuteValues = input<string>();

  protected readonly textData = texts({ cancel: ['Cancel', 'မလုပ်ပါ'], done: ['Done', 'ပြီးပြီ'] });
  protected readonly isOpen = signal(false);
  protected readonly icon = computed(() => (this.time() ? timeOutline : calendarOutline));
  protected readonly picked = computed(() => {
    const date = parseISO(this.time() ? today(this.value()) : this.value());
    return this.value() && isValid(date) ? date : undefined;
  });
  protected readonly shown = computed(() => {
    const date = this.picked();
    return date ? format(date, this.time() ? this.timeFormat() : this.dateFormat()) : this.value();
  });
  protected readonly first = computed(() => {
    const earliestTime = this.earliestTime();
    return this.time() ? earliestTime && today(earliestTime) : this.earliest();
  });
  /** Where the picker opens: the clock never before its earliest time. */
  private readonly opening = computed(() => {
    if (!this.picked()) return undefined;
    if (!this.time()) return this.value();
    const earliestTime = this.earliestTime() ?? '';
    return today(this.value() < earliestTime ? earliestTime : this.value());
  });
  /** Where it opened: a new proposal at midnight does not turn it back under the user's thumb. */
  protected readonly start = signal<string | undefined>(undefined);

  /**
   * A text box that kept the focus would get it back from Ionic later, and open the keyboard. The field itself gets it once
   * its picker has closed.
   */
  protected leaveFocus(press: Event) {
    press.preventDefault();
    (document.activeElement as HTMLElement | null)?.blur();
  }

  protected open() {
    this.start.set(this.opening());
    this.isOpen.set(!this.disabled());
  }

  /** Ionic would give the name to a closed picker as well, and that of the language of the first visit. */
  protected nameDialog({ target }: Event, name: string | null) {
    (target as HTMLIonModalElement).shadowRoot!.querySelector('[role=dialog]')!.ariaLabel = name;
  }

  protected close() {
    this.isOpen.set(false);
    this.touch.emit();
  }

  protected isOnDay(tap: Event): boolean {
    return tap.composedPath().some((element) => element instanceof Element && element.part.contains('calendar-day'));
  }

  protected pick(value: IonDatetime['value']) {
    const text = (this.time() ? /\d\d:\d\d/ : /\d{4}-\d\d-\d\d/).exec(String(value))?.[0];
    if (!text) return;
    this.proposal?.choose(this.time() ? 'time' : 'day', text);
    if (!this.time()) this.moveEnd(text);
    this.value.set(text);
  }

  private moveEnd(day: string) {
    const end = this.spanEnd();
    // A request has no other day to choose but its last.
    if (!end) return this.lastDay?.set(day);
    if (!this.lastDay) return end.update((before) => endFrom(day, before));
    if (end() !== this.value()) this.lastDay.update((last) => last || end());
    end.set(endFrom(day, this.lastDay() || day));
  }
}
