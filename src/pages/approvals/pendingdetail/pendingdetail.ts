import { Component, computed, input } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { kinds } from '@/pages/approvals/kinds/kinds';

/** A request of the inbox, unless its kind has a screen of its own. */
@Component({
  selector: 'page-pendingdetail',
  imports: [ApprovalDetail],
  template: `<app-approval-detail
    [kind]="kind()"
    [data]="data()"
    [status]="paramstapproval()"
    [mayReverse]="isadmin()"
  />`,
})
export class PendingdetailPage {
  /** The request, with the name of its group. */
  readonly data = input.required<{ syskey: number; formtype: string }>();
  /** The code of the status under which it was listed. */
  readonly paramstapproval = input.required<number | string>();
  readonly isadmin = input(false);

  protected readonly kind = computed(() => kinds.get(this.data().formtype)!);
}
