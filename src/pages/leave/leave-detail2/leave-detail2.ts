import { Component, computed, input } from '@angular/core';
import { everyLeave, isWithoutPay, leaveKind } from '@/pages/leave/leave-kind';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import { texts } from '@/providers/language';
import type { LeaveRow } from '@/records/leave';

/** An employee's requests for leave without pay. */
@Component({
  selector: 'page-leave-detail2',
  imports: [LeaveRequests],
  template: `<app-leave-requests [title]="title()" [question]="question" [filter]="belongs" />`,
})
export class WithoutPayLeavePage {
  readonly otherempsk = input.required<number>();

  private readonly textData = texts({ leave: leaveKind.title });
  protected readonly title = computed(() => `Without Pay ${this.textData().leave}`);
  protected readonly question = everyLeave;
  protected readonly belongs = (leave: LeaveRow) => isWithoutPay(leave) && leave.empSK === this.otherempsk();
}
