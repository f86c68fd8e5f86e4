import { Component, computed, input, model } from '@angular/core';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { filterLabels } from '@/components/requests/filter-labels';
import type { RequestRow } from '@/providers/requests/request-kind';
import { texts } from '@/providers/texts/language';
import { statusNames, type RequestStatus } from '@/records/requests/request';

/** Who approved or rejected a request and why, and the choice between the two for a user who may decide again. */
@Component({
  selector: 'app-decision-box',
  imports: [ChoiceList, IonTextarea],
  template: `
    @if (verdict(); as verdict) {
      @if (request().decider; as decider) {
        <ion-textarea class="uni" disabled autoGrow [rows]="1" [label]="verdict.name + ' By'" [value]="decider" />
      }
      @if (request().verdict !== undefined) {
        <ion-textarea class="uni" disabled autoGrow [rows]="1" label="Reason by RO" [value]="request().verdict" />
      }
    }
    @if (canDecide()) {
      <app-choice-list [label]="labels().status" [entries]="decisions" [(value)]="decision" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class DecisionBox {
  readonly request = input.required<RequestRow>();
  readonly canDecide = input.required<boolean>();
  readonly decision = model.required<RequestStatus | undefined>();

  protected readonly labels = texts(filterLabels);
  protected readonly decisions: Choice<RequestStatus>[] = [
    { name: statusNames.approved, data: 'approved' },
    { name: statusNames.rejected, data: 'rejected' },
  ];
  protected readonly verdict = computed(() => this.decisions.find(({ data }) => data === this.request().status));
}
