import { Component, inject } from '@angular/core';
import { scheduleKind } from '@/pages/group-tracking/references/setup-kinds';
import { pageSize, SetupList } from '@/pages/group-tracking/references/setup-list';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { shownDay } from '@/providers/texts/time-texts';
import type { ReferenceSchedule } from '@/records/chat/group-tracking';

/** When and where the tenant's references hold. */
@Component({
  selector: 'page-schedulelist',
  imports: [SetupList],
  template: '<app-setup-list [kind]="kind" [list]="list" [lines]="lines" (gotoDetail)="gotoDetail($event)" />',
})
export class SchedulelistPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  protected readonly kind = scheduleKind;
  protected readonly lines = ({ t2, t3, t4, t5, t6 }: ReferenceSchedule) => [`${t2} ~ ${t3}`, `${t4} ~ ${t5}`, t6];
  protected readonly list = new PagedList(
    async (page, callSite) => {
      // The number of the page, and its size.
      const pager = { current: page + 1, size: pageSize };
      const { operation, reply } = this.kind.search;
      const answer = await this.server.readRows(operation, { searchVal: '', pager }, { reply, callSite });
      return (
        answer && { rows: answer.rows.map(withShownDays), more: answer.says.totalCount > pager.current * pageSize }
      );
    },
    { key: 'syskey', callSite: this.kind.search.callSite },
  );

  protected gotoDetail(sdata?: ReferenceSchedule) {
    return this.navigation.push('SchedulePage', { sdata });
  }
}

function withShownDays(schedule: ReferenceSchedule): ReferenceSchedule {
  return { ...schedule, t2: shownDay(schedule.t2), t3: shownDay(schedule.t3 || schedule.t2) };
}
