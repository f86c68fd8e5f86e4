import { Component, input } from '@angular/core';
import { everyLeave, isWithoutPay } from '@/pages/leave/leave-kind';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import type { LeaveRow } from '@/records/leave';

/** An employee's requests for leave without pay. */
@Component({
  selector: 'page-leave-detail2',
  imports: [LeaveRequests],
  template: `<app-leave-requests name="Without Pay" [question]="question" [filter]="belongs" />`,
})
export class WithoutPayLeavePage {
  readonly otherempsk = input.required<number>();

  protected readonly question = everyLeave;
  protected readonly belongs = (leave: LeaveRow) => isWithoutPay(leave) && leave.empSK === this.otherempsk();
}
