import { Component, model, output } from '@angular/core';
import { DateField } from '@/components/forms/date-field';

/** The first and the last day that a list shows, as "yyyy-MM-dd". */
@Component({
  selector: 'app-date-range-bar',
  imports: [DateField],
  template: `
    <div class="halves">
      <app-date-field label="Start Date" [spanEnd]="end" [(value)]="start" (valueChange)="dateChange.emit()" />
      <app-date-field label="End Date" [(value)]="end" (valueChange)="dateChange.emit()" />
    </div>
  `,
})
export class DateRangeBar {
  readonly start = model.required<string>();
  readonly end = model.required<string>();
  /** The user has chosen another day. */
  readonly dateChange = output();
}
