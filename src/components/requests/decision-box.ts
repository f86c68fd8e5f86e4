import { Component, computed, input, model } from '@angular/core';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import type { RequestRow } from '@/providers/requests/request-kind';
import { statusNames, type RequestStatus } from '@/records/requests/request';

/** Who approved or rejected a request and why, and the choice between the two for a user who may decide again. */
@Component({
  selector: 'app-decision-box',
  imports: [ChoiceList, IonTextarea],
  template: `
    @if (label(); as label) {
      <ion-textarea class="uni" disabled autoGrow [rows]="1" [label]="label" [value]="request().decider" />
      @if (request().verdict !== undefined) {
        <ion-textarea class="uni" disabled autoGrow [rows]="1" label="Reason by RO" [value]="request().verdict" />
      }
    }
    @if (canDecide()) {
      <app-choice-list label="Status" [entries]="decisions" [(value)]="decision" />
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

  protected readonly decisions: Choice<RequestStatus>[] = [
    { name: statusNames.approved, data: 'approved' },
    { name: statusNames.rejected, data: 'rejected' },
  ];
  protected readonly label = computed(() => {
    const { status, decider } = this.request();
    const decision = this.decisions.find(({ data }) => data === status);
    return decider && decision && `${decision.name} By`;
  });
}
