import { Component, computed, input } from '@angular/core';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import { type ListQuestion, rowsIn } from '@/providers/lists/server-list';
import { type LeaveRow, leaveRow } from '@/records/requests/leave';
import { requestStatus, statusNames } from '@/records/requests/request';

/** An employee's leave requests of one status. */
@Component({
  selector: 'page-leave-detail1',
  imports: [LeaveRequests],
  template: `<app-leave-requests [name]="name()" [question]="question()" [copyFilter]="belongs" />`,
})
export class LeaveByStatusPage {
  /** The status code as text. */
  readonly leaveType = input.required<string>();
  readonly otherempsk = input.required<number>();

  private readonly code = computed(() => +this.leaveType());
  protected readonly name = computed(() => statusNames[requestStatus(this.code())!]);
  protected readonly question = computed((): ListQuestion<LeaveRow> => ({
    operation: 'serviceSummary/getLeaveTakenByEmpSKnStatus',
    fields: { n1: this.otherempsk(), mstatus: this.leaveType() },
    reply: rowsIn('dataList', leaveRow),
    callSite: 158,
    quietOffline: false,
    storeKey: 'leavelistWithStatus',
  }));

  /** The stored copy may be of another status or employee. */
  protected readonly belongs = ({ n5, empSK }: LeaveRow) => n5 === this.code() && empSK === this.otherempsk();
}
