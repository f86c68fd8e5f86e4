import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonIcon } from '@ionic/angular/ion-icon';
import { informationCircleOutline } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { TextBox } from '@/components/forms/text-box';
import { answersTo } from '@/pages/performance/answers-to';
import { type AppraisalForm, AppraisalFrame } from '@/pages/performance/appraisal-frame';
import { Proposal } from '@/providers/forms/proposal';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import {
  type AppraisalData,
  type AppraisalHeader,
  type FixedSection,
  fixedSection,
  templateEntry,
} from '@/records/performance/appraisal';
import { number } from '@/records/reader';

/** Who rates a question, with their fields in its answer. The last two rate only where the template asks for them. */
const raters = [
  { name: 'Self', rating: 'n4', remark: 't4' },
  { name: 'Manager', rating: 'n5', remark: 't5' },
  { name: 'Peer to Peer', rating: 'n8', remark: 't8' },
  { name: 'Sub-Coordinator', rating: 'n7', remark: 't7' },
] as const;

/** The status of an appraisal that is not submitted yet. */
const saved = 1;

/** An appraisal on a fixed template: every question has a description, and a rating and a remark of each rater. */
@Component({
  selector: 'page-appraisal',
  templateUrl: './appraisal.html',
  styleUrls: ['../questions.css', './appraisal.css'],
  imports: [AppraisalFrame, ChoiceList, FormField, IonIcon, TextBox],
  providers: [Proposal, Saving],
})
export class AppraisalPage {
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();
  private readonly user = inject(Session).user()!;

  /** The saved appraisal; none for a new one. */
  readonly data = input<AppraisalHeader | ''>();
  /** Key and name of whom a new appraisal is about, unless that is the user. */
  readonly otherSK = input<number>();
  readonly otherName = input('');

  protected readonly info = informationCircleOutline;
  protected readonly showInfo = signal(false);

  protected readonly row = computed(() => this.data() || undefined);
  private readonly otherUser = computed(
    () => (this.row()?.n1 ?? this.otherSK() ?? this.user.empSK) !== this.user.empSK,
  );
  protected readonly appraisee = computed(() =>
    this.otherUser()
      ? { n1: this.row()?.n1 ?? this.otherSK(), t5: this.row()?.t5 ?? this.otherName() }
      : { n1: this.user.empSK, t5: this.user.userName },
  );
  protected readonly maySave = computed(() => this.mayChange(this.row()));

  private readonly templates = serverList(() => ({
    operation: 'serviceAppraisal/getAppraisalTemplateHeaderList',
    reply: rowsIn('data', templateEntry),
    callSite: 21,
  }));
  protected readonly templateChoices = computed(() =>
    this.templates.rows().map(({ t2, syskey }) => ({ name: t2, data: syskey })),
  );
  protected readonly templateSK = linkedSignal(() => this.row()?.n3 ?? this.templates.rows().at(0)?.syskey ?? 0);

  /** A saved appraisal keeps its template, which comes with its answers. */
  private readonly question = computed(() => ({
    operation: 'serviceAppraisal/getAPATemplate',
    fields: { n1: this.templateSK(), n2: this.row()?.syskey ?? 0 },
    reply: rowsIn('apaTemplateArl', fixedSection, { flag: number }),
    callSite: 22,
  }));
  private readonly template = serverList(() => (this.templateSK() ? this.question() : undefined));
  protected readonly sources = [this.templates, this.template];
  private readonly written = answersTo(() => String(this.templateSK()), this.template.rows);
  protected readonly sections = form(this.written);
  protected readonly raters = computed(() => (this.template.says()?.flag === 1 ? raters : raters.slice(0, 2)));
  protected readonly scales = computed(() =>
    this.template.rows().map(({ arlRating }) => arlRating.map(({ t1, syskey }) => ({ name: t1, data: syskey }))),
  );

  constructor() {
    keepWritten(this.written.areWritten);
  }

  protected readonly appraisal: AppraisalForm<FixedSection[]> = {
    operation: 'serviceAppraisal/saveAppraisal',
    callSite: 20,
    read: async () => {
      const { operation, fields, reply } = this.question();
      return (await this.server.post(operation, fields, { reply: refusable(reply) })).rows;
    },
    fill: (days, now) => ({
      appraisalHeaderData: { ...this.header(now?.header), ...days },
      arlData: this.answers(this.answered(now?.questions)),
    }),
    answers: (sections) => this.answers(sections),
    isDecided: ({ header }) => !this.mayChange(header),
  };

  /** What the user has written, beside what others have answered meanwhile. */
  private answered(now: FixedSection[] = []): FixedSection[] {
    const [opened, current] = [this.template.rows(), now].map(answersByQuestion);
    return this.sections()
      .value()
      .map((section) => ({
        ...section,
        arlAppraisalQnA: section.arlAppraisalQnA.map(({ questionData, appraisalData }) => {
          const others = { stored: opened.get(questionData.syskey), now: current.get(questionData.syskey) };
          return {
            questionData,
            appraisalData: this.touched(appraisalData, (answer: AppraisalData) => answer, others),
          };
        }),
      }));
  }

  /** Whoever updates the appraisal of somebody else becomes its appraiser. */
  private header(row?: AppraisalHeader) {
    const { empSK, userId, userName, usersyskey } = this.user;
    const blank = { syskey: 0, t1: this.templateName(), t6: '', t7: '', n2: 0, n3: this.templateSK(), n4: saved };
    const { syskey, t1, t6, t7, n2, n3, n4 } = row ?? blank;
    const appraiser = row && this.otherUser() ? { t6: userName, n2: empSK } : { t6, n2 };
    return { syskey, userId, userName, userSyskey: usersyskey, t1, t7, n3, n4, ...this.appraisee(), ...appraiser };
  }

  private answers(sections: readonly FixedSection[]) {
    const { empSK: empsk, userId: userid, userName: username } = this.user;
    const tid = this.templateName();
    return sections.flatMap(({ sectionData: section, arlAppraisalQnA }) =>
      arlAppraisalQnA.map(({ questionData: question, appraisalData: { n4, n5, n7, n8, t3, t4, t5, t7, t8 } }) => ({
        empsk,
        userid,
        username,
        tid,
        n2: section.syskey,
        t1: section.t1,
        n3: question.syskey,
        t2: question.t1,
        n6: question.n1,
        n4,
        n5,
        n7,
        n8,
        t3,
        t4,
        t5,
        t7,
        t8,
      })),
    );
  }

  private templateName(): string {
    return this.templates.rows().find(({ syskey }) => syskey === this.templateSK())?.t1 ?? '';
  }

  /** Nobody changes an appraisal of their own that is submitted. */
  private mayChange(row?: AppraisalHeader): boolean {
    return this.otherUser() || (row?.n4 ?? saved) === saved;
  }
}

function answersByQuestion(sections: readonly FixedSection[]): Map<number, AppraisalData> {
  const questions = sections.flatMap(({ arlAppraisalQnA }) => arlAppraisalQnA);
  return new Map(questions.map(({ questionData, appraisalData }) => [questionData.syskey, appraisalData]));
}
