import { Component, input } from '@angular/core';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { PersonRow } from '@/components/people/person-row';
import { growingList } from '@/providers/lists/growing-list';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { type ReportingOfficerEntry, underRoEmployee } from '@/records/administration/administration';

/** The employees who report to one officer. */
@Component({
  selector: 'app-officer-members',
  imports: [LoadMore, NoData, PersonRow],
  template: `
    @for (member of drawn.rows(); track $index) {
      <app-person-row [name]="member.empName" [lines]="[member.empID]" />
    }
    <app-load-more [pages]="drawn" />
    @if (underRo.failed()) {
      <app-no-data [failed]="true" [refusal]="underRo.refusal()" [retry]="underRo.reload" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding-inline: 54px var(--app-space-l);
      border-bottom: 1px solid var(--app-line);
    }

    app-no-data {
      padding: var(--app-space-l) 38px var(--app-space-l) 0;
    }
  `,
})
export class OfficerMembers {
  readonly officer = input.required<ReportingOfficerEntry>();

  protected readonly underRo = serverList(() => ({
    operation: 'serviceLogin/readUnderRo',
    fields: { n1: this.officer().parentid },
    reply: rowsIn('empdata', underRoEmployee),
    callSite: 331,
    quietOffline: true,
  }));
  protected readonly drawn = growingList(this.underRo.rows);
}
