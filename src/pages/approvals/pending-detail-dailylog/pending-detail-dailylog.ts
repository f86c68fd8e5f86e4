import { Component } from '@angular/core';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { DetailScreen, detailTemplate } from '@/pages/approvals/deciding/detail-screen';
import { dailyLog } from '@/pages/approvals/kinds/daily-log';
import type { DailyLogEntry } from '@/records/attendance/daily-log';

/** An entry of the daily log in the inbox. */
@Component({
  selector: 'page-pending-detail-dailylog',
  imports: [ApprovalDetail],
  template: detailTemplate,
})
export class PendingDetailDailylogPage extends DetailScreen<DailyLogEntry> {
  protected readonly kind = () => dailyLog;
}
