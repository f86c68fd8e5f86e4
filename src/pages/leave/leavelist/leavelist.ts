import { Component, input } from '@angular/core';
import { LeaveFigures } from '@/pages/leave/leave-figures';
import type { LeaveRow } from '@/records/requests/leave';

/** The leave of an applicant in figures, for the user who decides on the request. */
@Component({
  selector: 'page-leavelist',
  imports: [LeaveFigures],
  template: `<app-leave-figures isApplicant [otherempsk]="data().empSK" />`,
})
export class LeavelistPage {
  readonly data = input.required<LeaveRow>();
}
