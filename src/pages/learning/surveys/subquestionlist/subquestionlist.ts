import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { chevronBack, chevronForward, informationCircleOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { surveyLoader, surveyReply, ticksOf } from '@/pages/learning/surveys/survey-loader';
import { Device } from '@/platform/device';
import { Events } from '@/providers/events';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { Global } from '@/providers/global';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { SurveyRow, SurveySubQuestion } from '@/records/learning/survey';
import { list, reader, record, text } from '@/records/reader';
import { SurveyPhotos } from './survey-photos';

const mostTicks = 5;
/** A vote is saved when its answer holds something. */
const vote = record({ data: list(record({})), msgDesc: text });
const savedVote = reader((value) => {
  const { data, msgDesc } = vote(value);
  return { state: data.length > 0, msgDesc };
}, vote.fits);

interface Vote {
  choiceList: { n2: number; choicesys: number[] }[];
}

/** Answers a survey, one sub-question on each slide. */
@Component({
  selector: 'page-subquestionlist',
  imports: [
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonToolbar,
    ListStatus,
    Spoken,
    SurveyPhotos,
    TitleBar,
  ],
  providers: [Saving],
  templateUrl: './subquestionlist.html',
  styleUrl: './subquestionlist.css',
})
export class SubquestionlistPage {
  private readonly appID = inject(Global).appID;
  private readonly close = closer();
  private readonly device = inject(Device);
  private readonly events = inject(Events);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  readonly data = input.required<SurveyRow>();

  protected readonly textData = texts({ submit: ['Submit', 'သိမ်းမည်'] });
  protected readonly icons = { chevronBack, chevronForward, informationCircleOutline };
  protected readonly survey = surveyLoader(this.data);
  protected readonly takesVotes = computed(() => this.survey.record()?.n10 !== 1);
  protected readonly ticks = linkedSignal(this.survey.voted);
  /** The place of the slide in view, from 0. */
  protected readonly slide = signal(0);

  constructor() {
    keepWritten(() => this.takesVotes() && this.ticks() !== this.survey.voted());
  }

  protected slideChanged({ scrollLeft, clientWidth }: HTMLElement) {
    if (clientWidth > 0) this.slide.set(Math.round(scrollLeft / clientWidth));
  }

  protected turn(slides: HTMLElement, by: 1 | -1) {
    slides.scrollTo({ left: (this.slide() + by) * slides.clientWidth });
  }

  protected changeCheck({ syskey }: SurveySubQuestion, choice: number, isTicked: boolean) {
    const others = this.ticks()[syskey]?.filter((other) => other !== choice) ?? [];
    this.ticks.update((ticks) => ({ ...ticks, [syskey]: isTicked ? [...others, choice] : others }));
  }

  protected selectList({ syskey }: SurveySubQuestion, choice: number) {
    this.ticks.update((ticks) => ({ ...ticks, [syskey]: [choice] }));
  }

  protected info() {
    return this.navigation.push('MySurveyDetailPage', { data: this.data() });
  }

  protected async saveVote() {
    const choiceList = this.survey
      .rows()
      .map(({ syskey }) => ({ n2: syskey, choicesys: this.ticks()[syskey] ?? [] }))
      .filter(({ choicesys }) => choicesys.length > 0);
    if (choiceList.length === 0 || choiceList.some(({ choicesys }) => choicesys.length > mostTicks))
      return this.overlays.toast('Please select one answer at least or five answers at most!');

    const isSaved = await this.saving.run(async () => {
      const { id } = await this.device.info();
      const vote = { n1: this.user.empSK, choiceList, n4: this.survey.record()?.syskey, t5: id, appID: this.appID };
      const tell = () => this.events.publish('subquestion', true);
      return this.saving.save(vote, { send: this.send, look: this.isThere }, { callSite: '', tell });
    });
    if (isSaved) await this.showAnswers();
  }

  private readonly send = (vote: object) => this.server.change('serviceQuestion/savevote', vote, { reply: savedVote });

  /** Whether the survey has the vote that was sent. */
  private readonly isThere = async ({ choiceList }: Vote) => {
    const query = { key: this.data().syskey, ukey: this.user.empSK };
    const { data } = await this.server.post('serviceQuestion/getQueData', {}, { reply: surveyReply, query });
    const ticks = ticksOf(this.user.empSK, data.at(0)?.subquestionList ?? []);
    return choiceList.every(({ n2, choicesys }) => {
      const now = ticks[n2] ?? [];
      return now.length === choicesys.length && now.every((choice) => choicesys.includes(choice));
    });
  };

  /** The own answers take the place of this screen: the way back from them leads to the list. */
  private async showAnswers() {
    await this.navigation.settled();
    if (!this.isInFront()) return;
    await this.navigation.push('SurveyAnswerPage', { data: this.data() });
    await this.close();
  }
}
