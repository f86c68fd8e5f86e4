import { Component, computed } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { DetailScreen, detailTemplate } from '@/pages/approvals/deciding/detail-screen';
import { kinds } from '@/pages/approvals/kinds/kinds';

/** A request of the inbox, unless its kind has a screen of its own. `formtype` names its group. */
@Component({
  selector: 'page-pendingdetail',
  imports: [ApprovalDetail],
  template: detailTemplate,
})
export class PendingdetailPage extends DetailScreen<{ syskey: number; formtype: string }> {
  protected readonly kind = computed(() => kinds.get(this.data().formtype)!);
}
