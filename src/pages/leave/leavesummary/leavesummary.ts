import { Component, computed, inject, input } from '@angular/core';
import { LeaveFigures } from '@/pages/leave/leave-figures';
import { Session } from '@/providers/session/session';

/** The user's leave in figures, or that of a member of the team. */
@Component({
  selector: 'page-leavesummary',
  imports: [LeaveFigures],
  template: `<app-leave-figures [otherempsk]="otherempsk()" [othername]="othername()" />`,
})
export class LeavesummaryPage {
  /** Whose leave it is: the user's own record, or that of a member as the team's screens have it. */
  readonly data = input<Partial<Record<'empSK' | 'syskey', number>>>(inject(Session).user()!);
  /** "myteaminfo" for a member of the team, whose employee key is the `syskey` of their record. */
  readonly frompage = input<'myteaminfo'>();
  /** The member's name. */
  readonly othername = input<string>();

  protected readonly otherempsk = computed(() => {
    const { empSK, syskey } = this.data();
    return (this.frompage() === 'myteaminfo' ? syskey : empSK)!;
  });
}
