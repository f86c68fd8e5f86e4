import { Component, computed, inject, input, signal } from '@angular/core';
import { EmployeePicker } from '@/components/people/employee-picker';
import { texts } from '@/providers/texts/language';
import { growingList } from '@/providers/lists/growing-list';
import { matching } from '@/providers/lists/matching';
import { closer } from '@/providers/screens/navigation';
import { type ListQuestion, rowsIn, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { type EmployeeListItem, employeeListItem } from '@/records/account/employee';

/** The least number of characters that are searched for. */
const leastText = 4;

/** Picks the colleague who takes over during a leave. */
@Component({
  selector: 'page-handover-person-list',
  templateUrl: './handover-person-list.html',
  imports: [EmployeePicker],
})
export class HandoverPersonListPage {
  readonly close = closer<EmployeeListItem>();
  private readonly user = inject(Session).user()!;

  /** The choice so far: employee id, "-" and name. */
  readonly data = input('-');
  /** The applicant's employee key. */
  readonly otherSyskey = input.required<number>();

  protected readonly textData = texts({ none: ['No data found!', 'အချက်အလက်မရှိပါ။'] });
  protected readonly searchText = signal('');

  /** A number is searched for by the server, a name among the colleagues that are here. */
  private readonly number = computed(() => {
    const text = this.searchText();
    return text.length >= leastText && Number(text) ? text : undefined;
  });
  private readonly colleagues = serverList(() => this.question({ n1: this.otherSyskey() }));
  private readonly found = serverList(() => {
    const searchString = this.number();
    return searchString ? this.question({ n1: this.user.empSK, searchString }) : undefined;
  });

  protected readonly list = computed(() => (this.number() ? this.found : this.colleagues));
  protected readonly persons = computed(() => {
    if (this.number()) return this.found.rows();
    const name = this.searchText().length < leastText ? '' : this.searchText().trim();
    return matching(this.colleagues.rows(), name, ({ fullname }) => [fullname]);
  });
  protected readonly drawn = growingList(this.persons, { question: this.searchText });

  protected readonly chosen = computed(
    () => this.persons().find(({ empID }) => this.data().startsWith(`${empID}-`))?.empsyskey,
  );

  private question(fields: object): ListQuestion<EmployeeListItem> {
    return {
      operation: 'serviceEmployee/getEmployeeListForHandOverLeave',
      fields: { empsyskey: this.user.empSK, ...fields },
      reply: rowsIn('dataList', employeeListItem),
      callSite: 306,
    };
  }
}
