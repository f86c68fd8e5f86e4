import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { applyEach, disabled, form, FormField } from '@angular/forms/signals';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { chevronForward } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { NoData } from '@/components/lists/no-data';
import { answersTo } from '@/pages/performance/answers-to';
import { AppraisalFrame, type Days, type FilledIn, type Source } from '@/pages/performance/appraisal-frame';
import { Events } from '@/providers/events';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { rowsIn, rowsOf, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { type EmployeeListItem, employeeListItem } from '@/records/account/employee';
import { type AppraisalHeader, flexibleSection, templateEntry } from '@/records/performance/appraisal';
import { number, optional, record, text } from '@/records/reader';
import { answerRows, ratedSections, withOwnStep } from './rated-items';

/** The names of a template's steps, by their numbers; null where it has none. */
const stepNames = rowsOf(optional(record({ 1: text, 2: text, 3: text })), (names) =>
  names ? [names[1], names[2], names[3]] : [],
);

/** An appraisal that is rated in up to three approval steps, of which the user has one at most. */
@Component({
  selector: 'page-flexible-apa',
  templateUrl: './flexible-apa.html',
  styleUrl: '../questions.css',
  imports: [AppraisalFrame, ChoiceList, FormField, IonIcon, IonInput, IonTextarea, NoData],
  providers: [Saving],
})
export class FlexibleApaPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  /** The saved appraisal; none for a new one. */
  readonly data = input<AppraisalHeader | ''>();

  protected readonly opens = chevronForward;
  protected readonly textData = texts({
    noTemplate: ['There is no template for this employee.', 'ဤဝန်ထမ်းအတွက် အကဲဖြတ်ပုံစံ မရှိပါ။'],
  });

  protected readonly row = computed(() => this.data() || undefined);
  protected readonly employeeData = linkedSignal((): Partial<EmployeeListItem> | undefined => {
    const row = this.row();
    return row && { empsyskey: row.n1, fullname: row.t5, position: row.t7, department: row.t8 };
  });

  private readonly officers = serverList(() => {
    const employee = this.row() ? undefined : this.employeeData();
    return (
      employee && {
        operation: 'serviceEmployee/getROofemployee',
        fields: { n1: employee.empsyskey },
        reply: rowsIn('dataList', employeeListItem),
        callSite: '',
      }
    );
  });

  private readonly templates = serverList(() => {
    const employee = this.employeeData();
    return (
      employee && {
        operation: 'serviceAppraisal/getAppraisalTemplateHeader',
        fields: { n1: employee.empsyskey },
        reply: rowsIn('data', templateEntry),
        callSite: '',
      }
    );
  });
  /** The templates of the appraisee of the moment; missing until the server has told them. */
  private readonly offered = computed(() =>
    this.employeeData() && !this.templates.isLoading() && !this.templates.failed() ? this.templates.rows() : undefined,
  );
  protected readonly hasNoTemplate = computed(() => !this.row() && this.offered()?.length === 0);
  protected readonly post = computed(() => (this.hasNoTemplate() ? undefined : this.employeeData()));
  protected readonly templateChoices = computed(
    () => this.offered()?.map(({ t1, syskey }) => ({ name: t1, data: syskey })) ?? [],
  );
  protected readonly templateSK = linkedSignal(() => this.row()?.n3 ?? this.offered()?.at(0)?.syskey ?? 0);

  /** Names the template on show, when there is one. A saved appraisal keeps its own, whether or not it is offered. */
  private readonly chosen = computed(() => (this.templateSK() ? { n1: this.templateSK() } : undefined));
  private readonly ranks = serverList(
    () =>
      this.chosen() && {
        operation: 'serviceAppraisal/getRankByTemplateSk',
        fields: this.chosen(),
        reply: stepNames,
        callSite: '',
      },
  );
  private readonly question = computed(() => ({
    operation: 'serviceAppraisal/getUpdatedAPATemplate',
    fields: { ...this.chosen(), n2: this.row()?.syskey ?? 0 },
    reply: rowsIn('apaTemplateData', flexibleSection, { approvalStep: number, currentUserStep: number }),
    callSite: 407,
  }));
  private readonly template = serverList(() => (this.chosen() ? this.question() : undefined));
  /** An appraisal can be saved without an officer, but only when the server has said that there is none. */
  protected readonly sources: Source[] = [
    this.templates,
    this.ranks,
    this.template,
    { ...this.officers, failed: () => this.officers.failed() && !this.officers.refusal() },
  ];

  private readonly written = answersTo(
    () => `${this.employeeData()?.empsyskey} ${this.templateSK()}`,
    computed(() => (this.chosen() ? ratedSections(this.template.rows(), this.template.says()?.approvalStep ?? 0) : [])),
  );
  protected readonly sections = form(this.written, (sections) =>
    applyEach(sections, ({ groups }) =>
      applyEach(groups, ({ items }) =>
        applyEach(items, ({ ratings }) =>
          applyEach(ratings, (rating) =>
            disabled(rating, ({ index }) => index() + 1 !== this.template.says()?.currentUserStep),
          ),
        ),
      ),
    ),
  );

  constructor() {
    keepWritten(this.written.areWritten);
    inject(Events).on('employeeChange', (employee) => this.employeeData.set(employee));
  }

  protected stepLabel(step: number): string {
    return `Approval ${step}(${this.ranks.rows()[step - 1] ?? ''})`;
  }

  protected async selected() {
    if (!this.row()) await this.navigation.push('EmployeeListPage');
  }

  protected readonly filledIn = async (days: Days, now?: AppraisalHeader): Promise<FilledIn | undefined> => {
    const sections = this.row() ? await this.withOthersRatings() : this.sections().value();
    if (!sections) return undefined;
    const tid = this.offered()?.find(({ syskey }) => syskey === this.templateSK())?.t1 ?? '';
    const { empsyskey: empsk, empID: userid, fullname: username = '' } = this.employeeData() ?? {};
    const appraisalHeaderData = { ...this.header(tid, now), ...days, t5: username, n1: empsk, n7: 1 };
    const arlData = answerRows(sections).map((answer) => ({ empsk, userid, username, tid, ...answer }));
    return { operation: 'serviceAppraisal/saveUpdatedAppraisal', callSite: 407, appraisalHeaderData, arlData };
  };

  /** What others have rated since the form was opened stays. Nothing when it can't be read: the user has been told. */
  private async withOthersRatings() {
    const { operation, fields, ...asking } = this.question();
    const now = await this.server.readOrTell(operation, fields, asking);
    const { approvalStep = 0, currentUserStep = 0 } = this.template.says() ?? {};
    return now && withOwnStep(ratedSections(now.rows, approvalStep), currentUserStep, this.sections().value());
  }

  /** The server moves the statuses of the steps on: they go back as they are. */
  private header(templateName: string, now?: AppraisalHeader) {
    const officer = this.officers.failed() ? undefined : this.officers.rows().at(0);
    const { syskey, t1, t6, t7, n2, n3, n4, n5, n6 } = now ?? {
      ...{ syskey: 0, t1: templateName, t7: '', n3: this.templateSK(), n4: 0, n5: 0, n6: 0 },
      ...{ t6: officer?.fullname ?? '', n2: officer?.empsyskey },
    };
    return { syskey, t1, t6, t7, n2, n3, n4, n5, n6 };
  }
}
