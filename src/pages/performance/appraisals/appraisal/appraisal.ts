import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonIcon } from '@ionic/angular/ion-icon';
import { informationCircleOutline } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { ReasonBox } from '@/components/requests/reason-box';
import { answersTo } from '@/pages/performance/answers-to';
import { AppraisalFrame, type Days, type FilledIn } from '@/pages/performance/appraisal-frame';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type AppraisalData, type AppraisalHeader, fixedSection, templateEntry } from '@/records/performance/appraisal';
import { number } from '@/records/reader';

/** Who rates a question, with their fields in its answer. The last two rate only where the template asks for them. */
const raters = [
  { name: 'Self', rating: 'n4', remark: 't4' },
  { name: 'Manager', rating: 'n5', remark: 't5' },
  { name: 'Peer to Peer', rating: 'n8', remark: 't8' },
  { name: 'Sub-Coordinator', rating: 'n7', remark: 't7' },
] as const;

type Answered = keyof AppraisalData;

/** The status of an appraisal that is not submitted yet. */
const saved = 1;

/** An appraisal on a fixed template: every question has a description, and a rating and a remark of each rater. */
@Component({
  selector: 'page-appraisal',
  templateUrl: './appraisal.html',
  styleUrls: ['../questions.css', './appraisal.css'],
  imports: [AppraisalFrame, ChoiceList, FormField, IonIcon, ReasonBox],
  providers: [Saving],
})
export class AppraisalPage {
  private readonly server = inject(TenantServer);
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
  protected readonly maySave = computed(() => this.otherUser() || (this.row()?.n4 ?? saved) === saved);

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

  protected readonly filledIn = async (days: Days, now?: AppraisalHeader): Promise<FilledIn | undefined> => {
    if (now && !(await this.takeOthersAnswers())) return undefined;
    const name = this.templates.rows().find(({ syskey }) => syskey === this.templateSK())?.t1 ?? '';
    return {
      operation: 'serviceAppraisal/saveAppraisal',
      callSite: 20,
      appraisalHeaderData: { ...this.header(name, now), ...days },
      arlData: this.answers(name),
    };
  };

  /** What others have answered since the form was opened stays. False when that can't be read: the user has been told. */
  private async takeOthersAnswers(): Promise<boolean> {
    const { operation, fields, ...asking } = this.question();
    const now = await this.server.read(operation, fields, asking);
    const answers = now?.rows.flatMap(({ arlAppraisalQnA }) => arlAppraisalQnA) ?? [];
    for (const { questionData, appraisalData } of [...this.sections].flatMap((section) => [
      ...section.arlAppraisalQnA,
    ])) {
      const answer = answers.find((other) => other.questionData.syskey === questionData().value().syskey);
      if (!answer) continue;
      const own = Object.entries(appraisalData().value()).filter(([name]) => appraisalData[name as Answered]().dirty());
      appraisalData().value.set({ ...answer.appraisalData, ...Object.fromEntries(own) });
    }
    return !!now;
  }

  /** Whoever updates the appraisal of somebody else becomes its appraiser. */
  private header(templateName: string, row?: AppraisalHeader) {
    const { empSK, userId, userName, usersyskey } = this.user;
    const blank = { syskey: 0, t1: templateName, t6: '', t7: '', n2: 0, n3: this.templateSK(), n4: saved };
    const { syskey, t1, t6, t7, n2, n3, n4 } = row ?? blank;
    const appraiser = row && this.otherUser() ? { t6: userName, n2: empSK } : { t6, n2 };
    return { syskey, userId, userName, userSyskey: usersyskey, t1, t7, n3, n4, ...this.appraisee(), ...appraiser };
  }

  private answers(tid: string) {
    const { empSK: empsk, userId: userid, userName: username } = this.user;
    return this.sections()
      .value()
      .flatMap(({ sectionData: section, arlAppraisalQnA }) =>
        arlAppraisalQnA.map(({ questionData: question, appraisalData: { n4, n5, n7, n8, t3, t4, t5, t7, t8 } }) => ({
          ...{ empsk, userid, username, tid },
          ...{ n2: section.syskey, t1: section.t1, n3: question.syskey, t2: question.t1, n6: question.n1 },
          ...{ n4, n5, n7, n8, t3, t4, t5, t7, t8 },
        })),
      );
  }
}
