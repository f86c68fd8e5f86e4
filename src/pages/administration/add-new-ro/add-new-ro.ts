import { Component, computed, inject, signal, viewChildren } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ChoiceList } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { Events } from '@/providers/events';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { clearReply } from '@/records/account/session';
import {
  type EmployeeNameEntry,
  employeeNameEntry,
  reportingMethodEntry,
  type UnderRoEmployee,
  underRoEmployee,
} from '@/records/administration/administration';
import { list, record } from '@/records/reader';
import { EmployeeField } from './employee-field';

const members = refusable(record({ empdata: list(underRoEmployee) }));

interface Assignment {
  officer: EmployeeNameEntry;
  member: EmployeeNameEntry;
  method: number | string;
}

/** Assigns an employee to a reporting officer. */
@Component({
  selector: 'page-add-new-ro',
  providers: [Saving],
  templateUrl: './add-new-ro.html',
  imports: [BusySpinner, ChoiceList, EmployeeField, ErrorLine, FormFooter, IonContent, NoData, TitleBar],
})
export class AddNewRoPage {
  protected readonly close = closer();
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  protected readonly textData = texts({
    title: ['Add RO and Team Member', 'ROနှင့်အဖွဲ့ဝင် ထည့်ခြင်း'],
    close: ['Close', 'ပိတ်မည်'],
  });

  protected readonly employees = serverList(() => ({
    operation: 'serviceLogin/readAllEmp',
    reply: rowsIn('dataList', employeeNameEntry),
    callSite: 10,
  }));
  protected readonly methods = serverList(() => ({
    operation: 'serviceLogin/getReportingMethodList',
    reply: rowsIn('data', reportingMethodEntry),
    callSite: 11,
  }));
  protected readonly rpmethods = computed(() =>
    this.methods.rows().map(({ syskey, t2 }) => ({ name: t2, data: syskey })),
  );

  protected readonly rpMethod = signal<number | string>('');
  protected readonly errors = signal<{ officer?: string; member?: string; method?: string }>({});

  private readonly people = viewChildren(EmployeeField);

  protected readonly retry = () => [this.employees, this.methods].forEach((list) => list.failed() && list.reload());

  constructor() {
    keepWritten(() => this.rpMethod() !== '' || this.people().some(({ text }) => text().trim()));
  }

  /** One field at a time shows its names. */
  protected enter(field: EmployeeField, other: EmployeeField) {
    field.open.set(true);
    other.open.set(false);
    this.errors.set({});
  }

  protected async goSave(officerField: EmployeeField, memberField: EmployeeField) {
    this.errors.set({
      ...(!officerField.text() && { officer: 'Please enter RO name!' }),
      ...(!memberField.text() && { member: 'Please enter Team Member name!' }),
      ...(this.rpMethod() === '' && { method: 'Please choose Reporting Method!' }),
    });
    if (Object.keys(this.errors()).length > 0) return;
    const [officer, member] = [officerField.chosen(), memberField.chosen()];
    if (!officer) await this.overlays.toast('Please enter valid RO name!');
    else if (!member) await this.overlays.toast('Please enter valid team member name!');
    else await this.save({ officer, member, method: this.rpMethod() });
  }

  private async save(assignment: Assignment) {
    const tell = () => this.events.publish('addedRO', true);
    const save = () => this.saving.saveRow(this.kept, () => assignment, { callSite: 9, tell });
    if (await this.saving.run(save)) await this.close();
  }

  /** The officer's list tells neither keys nor methods: whoever stood there before stands there once more. */
  private readonly kept: Kept<UnderRoEmployee, Assignment> = {
    rows: async (sent) => {
      const asking = { reply: members, isLook: true };
      return (await this.server.post('serviceLogin/readUnderRo', { n1: sent?.officer.empsyskey }, asking)).empdata;
    },
    isSame: ({ empID, empName }, { member }) => empID === member.t1 && empName === member.t2,
    send: (assignment) => this.send(assignment),
  };

  private send({ officer, member, method }: Assignment) {
    const { userId, userName } = this.session.user()!;
    const fields = {
      userid: userId,
      username: userName,
      parentid: officer.empsyskey,
      t1: officer.t1,
      t2: officer.t2,
      t3: officer.position,
      empSK: member.empsyskey,
      reportingMethod: method,
      parentPS: 1,
      childPS: 1,
    };
    return this.server.change('serviceEmployee/saveRO', { pROList: [fields] }, { reply: clearReply });
  }
}
