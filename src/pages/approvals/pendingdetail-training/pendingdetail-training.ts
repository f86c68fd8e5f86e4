import { Component } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { DetailScreen, detailTemplate } from '@/pages/approvals/deciding/detail-screen';
import { training } from '@/pages/approvals/kinds/training';
import type { TrainingRequest } from '@/records/requests/training';

/** A training request of the inbox, with the choice of its class. */
@Component({
  selector: 'page-pendingdetail-training',
  imports: [ApprovalDetail],
  template: detailTemplate,
})
export class PendingdetailTrainingPage extends DetailScreen<TrainingRequest> {
  protected readonly kind = () => training;
}
