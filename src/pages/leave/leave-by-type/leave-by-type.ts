import { Component, computed, input } from '@angular/core';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import { rowsOf } from '@/providers/lists/server-list';
import { flag, list, record } from '@/records/reader';
import { type LeaveBalance, leaveRow } from '@/records/requests/leave';

const reply = rowsOf(record({ state: flag, dataList: list(leaveRow) }), ({ state, dataList }) =>
  state ? dataList : [],
);

/** The requests of one leave type in the period of the summary. */
@Component({
  selector: 'page-leave-summary-detail',
  imports: [LeaveRequests],
  template: `<app-leave-requests [name]="leaveData().t1" [question]="question()" />`,
})
export class LeaveByTypePage {
  readonly leaveData = input.required<LeaveBalance>();
  readonly otherempsk = input.required<number>();

  protected readonly question = computed(() => {
    const { t1: type, t9: fromdate, t10: todate } = this.leaveData();
    return {
      operation: 'serviceSummary/searchLeaveTakenByEmpSKnType',
      fields: { n1: this.otherempsk(), type, fromdate, todate },
      reply,
      callSite: 162,
    };
  });
}
