import { Component, inject } from '@angular/core';
import { referenceKind } from '@/pages/group-tracking/references/setup-kinds';
import { pageSize, SetupList } from '@/pages/group-tracking/references/setup-list';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { JobReference } from '@/records/chat/group-tracking';

/** The tenant's references. */
@Component({
  selector: 'page-createjob-list',
  imports: [SetupList],
  template: '<app-setup-list [kind]="kind" [list]="list" [lines]="lines" (gotoDetail)="gotoDetail($event)" />',
})
export class CreatejobListPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  protected readonly kind = referenceKind;
  protected readonly lines = ({ t2, t3 }: JobReference) => [t3, t2];
  protected readonly list = new PagedList(
    async (page, callSite) => {
      // The numbers of the first and of the last row.
      const pager = { current: page * pageSize + 1, size: (page + 1) * pageSize };
      const { operation, reply } = this.kind.search;
      const answer = await this.server.readRows(operation, { searchVal: '', pager }, { reply, callSite });
      return answer && { rows: answer.rows, more: answer.says.totalCount > pager.size };
    },
    { key: 'syskey', callSite: this.kind.search.callSite },
  );

  protected gotoDetail(data?: JobReference) {
    return this.navigation.push('CreateJobPage', { data });
  }
}
