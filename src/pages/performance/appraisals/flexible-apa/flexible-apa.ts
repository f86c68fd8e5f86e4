import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { applyEach, disabled, form, FormField } from '@angular/forms/signals';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { chevronForward } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { NoData } from '@/components/lists/no-data';
import { answersTo } from '@/pages/performance/answers-to';
import { type AppraisalForm, AppraisalFrame, type Source } from '@/pages/performance/appraisal-frame';
import { Events } from '@/providers/events';
import { Proposal } from '@/providers/forms/proposal';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { rowsIn, rowsOf, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { type EmployeeListItem, employeeListItem } from '@/records/account/employee';
import { type AppraisalHeader, flexibleSection, templateEntry } from '@/records/performance/appraisal';
import { number, optional, record, text } from '@/records/reader';
import { answerRows, type RatedSection, ratedSections, ratingsIn, withOwnStep } from './rated-items';

/** The names of a template's steps, by their numbers; null where it has none. */
const stepNames = rowsOf(optional(record({ 1: text, 2: text, 3: text })), (names) =>
  names ? [names[1], names[2], names[3]] : [],
);

const questionsReply = rowsIn('apaTemplateData', flexibleSection, { approvalStep: number, currentUserStep: number });
type Questions = ReturnType<typeof questionsReply>;

/** An appraisal that is rated in up to three approval steps, of which the user has one at most. */
@Component({
  selector: 'page-flexible-apa',
  templateUrl: './flexible-apa.html',
  styleUrl: '../questions.css',
  imports: [AppraisalFrame, ChoiceList, FormField, IonIcon, IonInput, IonTextarea, NoData],
  providers: [Proposal, Saving],
})
export class FlexibleApaPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();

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
    reply: questionsReply,
    callSite: 407,
  }));
  private readonly template = serverList(() => (this.chosen() ? this.question() : undefined));
  /** An appraisal can do without the names of its steps and without an officer, and a saved one without what is offered. */
  protected readonly sources: Source[] = [
    unlessNone(this.templates, () => !!this.row()),
    unlessNone(this.ranks),
    this.template,
    unlessNone(this.officers),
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

  protected readonly appraisal: AppraisalForm<Questions> = {
    operation: 'serviceAppraisal/saveUpdatedAppraisal',
    callSite: 407,
    read: () => {
      const { operation, fields, reply } = this.question();
      return this.server.post(operation, fields, { reply: refusable(reply) });
    },
    fill: (days, now) => {
      const { empsyskey: n1, fullname: t5 = '' } = this.employeeData() ?? {};
      const sections = now?.questions ? this.ratedOn(now.questions) : this.sections().value();
      return {
        appraisalHeaderData: { ...this.header(now?.header), ...days, t5, n1, n7: 1 },
        arlData: this.answers(sections),
      };
    },
    answers: (now) => this.answers(ratedSections(now.rows, now.says.approvalStep)),
    isDecided: ({ questions }) => questions?.says.currentUserStep !== this.template.says()?.currentUserStep,
  };

  /** What the user has rated, beside what others have rated meanwhile, perhaps in the same step. */
  private ratedOn({ rows: now, says: { approvalStep, currentUserStep } }: Questions) {
    const ratingsOf = (rows: Questions['rows']) => ratingsIn(ratedSections(rows, approvalStep), currentUserStep);
    const entered = ratingsIn(this.sections().value(), currentUserStep);
    const own = this.touched(entered, ratingsOf, { stored: this.template.rows(), now });
    return withOwnStep(ratedSections(now, approvalStep), currentUserStep, own);
  }

  private answers(sections: readonly RatedSection[]) {
    const { empsyskey: empsk, empID: userid, fullname: username = '' } = this.employeeData() ?? {};
    const tid = this.templateName();
    return answerRows(sections).map((answer) => ({ empsk, userid, username, tid, ...answer }));
  }

  private templateName(): string {
    return this.offered()?.find(({ syskey }) => syskey === this.templateSK())?.t1 ?? '';
  }

  /** The server moves the statuses of the steps on: they go back as they are. */
  private header(now?: AppraisalHeader) {
    const officer = this.officers.failed() ? undefined : this.officers.rows().at(0);
    const { syskey, t1, t6, t7, n2, n3, n4, n5, n6 } = now ?? {
      syskey: 0,
      t1: this.templateName(),
      t7: '',
      n3: this.templateSK(),
      n4: 0,
      n5: 0,
      n6: 0,
      t6: officer?.fullname ?? '',
      n2: officer?.empsyskey,
    };
    return { syskey, t1, t6, t7, n2, n3, n4, n5, n6 };
  }
}

/** A source that may have nothing, but only when the server has said so: some do in words. */
function unlessNone(source: Source, mayLack = () => true): Source {
  return { ...source, failed: () => source.failed() && !(source.refusal() && mayLack()) };
}
