import { Component, computed, inject, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { DateField } from '@/components/forms/date-field';
import { Proposal } from '@/providers/forms/proposal';
import { appliedDay } from '@/providers/requests/request-kind';
import type { Span } from '@/providers/requests/span';
import { formDay } from '@/providers/texts/time-texts';
import type { OvertimeRow } from '@/records/requests/overtime';
import { isDecided, requestStatus } from '@/records/requests/request';

/**
 * The days of a request that travels as an overtime record: when it was made, what it is about, and when it was
 * decided. What is put inside stands under the two that can be chosen.
 */
@Component({
  selector: 'app-request-days',
  imports: [DateField, FormField],
  template: `
    <app-date-field label="Applied Date" [disabled]="true" [value]="applied()" />
    <div class="halves">
      <app-date-field label="Start Date" [spanEnd]="span().endDate().value" [formField]="span().startDate" />
      <app-date-field label="End Date" [formField]="span().endDate" />
    </div>
    <ng-content />
    @if (decided() !== undefined) {
      <app-date-field label="Approved Date" [disabled]="true" [value]="decided()!" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RequestDays {
  private readonly now = inject(Proposal).now;

  /** The request; none for a new one. */
  readonly data = input.required<OvertimeRow | undefined>();
  readonly span = input.required<FieldTree<Span>>();

  protected readonly applied = computed(() => formDay(appliedDay(this.data()?.t3, this.now())));
  protected readonly decided = computed(() => {
    const data = this.data();
    return data && isDecided(requestStatus(data.n5)) ? formDay(data.t4) : undefined;
  });
}
