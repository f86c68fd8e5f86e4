import { Component, inject } from '@angular/core';
import { EmployeePicker } from '@/components/people/employee-picker';
import { Events } from '@/providers/events';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { closer } from '@/providers/screens/navigation';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { type EmployeeListItem, employeeListItem } from '@/records/account/employee';
import { list, number, record } from '@/records/reader';

const pageSize = 20;
const listReply = record({ totalCount: number, dataList: list(employeeListItem) });

/** Picks the employee whom a new flexible appraisal is about. */
@Component({
  selector: 'page-employee-list',
  imports: [EmployeePicker],
  template: `
    <app-employee-picker
      label="Employee"
      placeholder="Search Employee Name"
      [list]="employees"
      [persons]="employees.drawn.rows()"
      [pages]="employees.drawn"
      (typed)="searchChange($event)"
      (searched)="searchEmployee($event)"
      (picked)="getEmployee($event)"
    />
  `,
})
export class EmployeeListPage {
  private readonly close = closer();
  private readonly events = inject(Events);
  private readonly server = inject(TenantServer);

  protected readonly employees = new PagedList<EmployeeListItem>(
    (page, callSite) => this.getEmployeeList(page, callSite),
    { key: 'empsyskey', callSite: '' },
  );
  private searchval = '';
  private hasChosen = false;

  constructor() {
    this.searchEmployee('');
  }

  /** While the user types, a single character is not searched for yet. */
  protected searchChange(text: string) {
    if (text.trim() && text.length >= 2) this.searchEmployee(text);
  }

  protected searchEmployee(text: string) {
    this.searchval = text.trim() ? text : '';
    void this.employees.restart(this.searchval);
  }

  protected async getEmployee(employee: EmployeeListItem) {
    if (this.hasChosen) return;
    this.hasChosen = true;
    this.events.publish('employeeChange', employee);
    await this.close();
  }

  private async getEmployeeList(page: number, callSite?: CallSite): Promise<Page<EmployeeListItem> | undefined> {
    const start = page === 0 ? 1 : this.employees.rows().length + 1;
    const end = start + pageSize - 1;
    const reply = await this.server.readRows(
      'serviceEmployee/getEmployeeList',
      { start, end, searchval: this.searchval },
      { reply: listReply, callSite },
    );
    if (!reply) return undefined;
    const rows = reply.totalCount > 0 ? reply.dataList : [];
    return { rows, more: rows.length > 0 && reply.totalCount > end };
  }
}
