import { Component, computed, input } from '@angular/core';
import { leaveKind } from '@/pages/leave/leave-kind';
import { LeaveRequests } from '@/pages/leave/leave-requests';
import { texts } from '@/providers/language';
import type { LeaveBalance } from '@/records/leave';

/** The requests of one leave type in the period of the summary. */
@Component({
  selector: 'page-leave-summary-detail',
  imports: [LeaveRequests],
  template: `<app-leave-requests [title]="title()" [question]="question()" />`,
})
export class LeaveByTypePage {
  readonly leaveData = input.required<LeaveBalance>();
  readonly otherempsk = input.required<number>();

  private readonly textData = texts({ leave: leaveKind.title });
  protected readonly title = computed(() => {
    const { t1 } = this.leaveData();
    return /leave/i.test(t1) ? t1 : `${t1} ${this.textData().leave}`;
  });
  protected readonly question = computed(() => {
    const { t1: type, t9: fromdate, t10: todate } = this.leaveData();
    return {
      operation: 'serviceSummary/searchLeaveTakenByEmpSKnType',
      fields: { n1: this.otherempsk(), type, fromdate, todate },
      callSite: 162,
    };
  });
}
