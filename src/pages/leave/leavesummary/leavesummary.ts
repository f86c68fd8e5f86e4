import { Component, computed, inject, input } from '@angular/core';
import { LeaveFigures } from '@/pages/leave/leave-figures';
import { Session } from '@/providers/session';

/** The user's leave in figures, or that of a member of the team. */
@Component({
  selector: 'page-leavesummary',
  imports: [LeaveFigures],
  template: `<app-leave-figures [otherempsk]="otherempsk()" [othername]="othername()" />`,
})
export class LeavesummaryPage {
  /** Whose leave it is: the user, or a member as the team's lists have them. */
  readonly data = input<{ empSK: number } | { syskey: number }>(inject(Session).user()!);
  /** The member's name. */
  readonly othername = input<string>();

  protected readonly otherempsk = computed(() => {
    const data = this.data();
    return 'syskey' in data ? data.syskey : data.empSK;
  });
}
