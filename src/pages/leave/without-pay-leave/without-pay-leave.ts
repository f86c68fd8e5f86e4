import { Component, input } from '@angular/core';
import { leaveWithoutPay } from '@/pages/leave/leave-kind';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import type { ListQuestion } from '@/providers/lists/server-list';
import type { LeaveRow } from '@/records/requests/leave';

/** An employee's requests for leave without pay. */
@Component({
  selector: 'page-leave-detail2',
  imports: [LeaveRequests],
  template: `<app-leave-requests name="Without Pay" [question]="question" [filter]="belongs" />`,
})
export class WithoutPayLeavePage {
  readonly otherempsk = input.required<number>();

  protected readonly question: ListQuestion<LeaveRow> = {
    ...leaveWithoutPay,
    callSite: 160,
    quietOffline: true,
    storeKey: 'searchLeavetakenwp',
  };
  protected readonly belongs = (leave: LeaveRow) => leave.empSK === this.otherempsk();
}
