import { Component, input } from '@angular/core';
import { TimeForm } from '@/components/requests/time-form';
import { lateArrivalKind } from '@/pages/late-early/kinds';
import { Proposal } from '@/providers/forms/proposal';
import { TimeRequest } from '@/providers/requests/time-request';
import type { OvertimeRow } from '@/records/requests/overtime';

/** One request to come late. */
@Component({
  selector: 'page-requestlatearrivalnew',
  providers: [Proposal],
  imports: [TimeForm],
  template: '<app-time-form [request]="request" />',
})
export class RequestlatearrivalnewPage {
  /** The request; none for a new one. */
  readonly data = input<OvertimeRow>();
  /** True when the server lets the user decide about the requests of others. */
  readonly mayDecide = input(false);

  protected readonly request: TimeRequest = new TimeRequest(lateArrivalKind, this, () => ({ refusesEqualTimes: true }));
}
