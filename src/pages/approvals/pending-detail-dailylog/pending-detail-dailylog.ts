import { Component, input } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { dailyLog } from '@/pages/approvals/kinds/daily-log';
import type { DailyLogEntry } from '@/records/attendance/daily-log';

/** An entry of the daily log in the inbox. */
@Component({
  selector: 'page-pending-detail-dailylog',
  imports: [ApprovalDetail],
  template: `<app-approval-detail
    [kind]="kind"
    [data]="data()"
    [status]="paramstapproval()"
    [mayReverse]="isadmin()"
  />`,
})
export class PendingDetailDailylogPage {
  protected readonly kind = dailyLog;

  readonly data = input.required<DailyLogEntry>();
  readonly paramstapproval = input.required<number | string>();
  readonly isadmin = input(false);
}
