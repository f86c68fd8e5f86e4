import { Component, input } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { training } from '@/pages/approvals/kinds/training';
import type { TrainingRequest } from '@/records/requests/training';

/** A training request of the inbox, with the choice of its class. */
@Component({
  selector: 'page-pendingdetail-training',
  imports: [ApprovalDetail],
  template: `<app-approval-detail
    [kind]="kind"
    [data]="data()"
    [status]="paramstapproval()"
    [mayReverse]="isadmin()"
  />`,
})
export class PendingdetailTrainingPage {
  protected readonly kind = training;

  readonly data = input.required<TrainingRequest>();
  readonly paramstapproval = input.required<number | string>();
  readonly isadmin = input(false);
}
