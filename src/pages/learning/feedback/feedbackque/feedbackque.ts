import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { feedbackList } from '@/pages/learning/feedback/feedback-list';
import { FoldOut } from '@/pages/learning/fold-out';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { FeedbackCopies } from '@/providers/storage/feedback-copies';
import { feedbackQuestion } from '@/records/learning/feedback';
import { list } from '@/records/reader';

type Answer = ReturnType<FeedbackquePage['answers']>[number];

/** The questionnaire of one training class. */
@Component({
  selector: 'page-feedbackque',
  imports: [
    FoldOut,
    IonButton,
    IonContent,
    IonFooter,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonToolbar,
    ListStatus,
    TitleBar,
  ],
  providers: [Saving],
  template: `
    <app-title-bar text="Feedback" />
    <ion-content>
      <app-list-status none="No Result Found" [list]="list" [busy]="saving.isBusy()" />
      @for (row of questions(); track row.question.syskey) {
        <app-fold-out class="card" [heading]="row.question.t1" [summary]="row.answer?.t1">
          <ion-radio-group
            [attr.aria-label]="row.question.t1"
            [value]="row.answer?.syskey"
            (ionChange)="selectAnswer(row.question.syskey, $event.detail.value)"
          >
            @for (option of row.options; track option.syskey) {
              <ion-item>
                <ion-radio class="uni" labelPlacement="end" justify="start" [value]="option.syskey">{{
                  option.t1
                }}</ion-radio>
              </ion-item>
            }
          </ion-radio-group>
        </app-fold-out>
      }
    </ion-content>
    @if (!list.isLoading() && !list.failed()) {
      <ion-footer>
        <ion-toolbar>
          <ion-button expand="block" [disabled]="saving.isBusy()" (click)="btnsubmit()">{{ label() }}</ion-button>
        </ion-toolbar>
      </ion-footer>
    }
  `,
})
export class FeedbackquePage {
  private readonly close = closer();
  private readonly copies = inject(FeedbackCopies);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);
  private readonly user = inject(Session).user()!;

  /** The key of the class. */
  readonly data = input.required<number>();

  protected readonly list = feedbackList({
    operation: 'serviceFeedback/getfeedbackQList',
    query: () => ({ classSK: this.data() }),
    entry: feedbackQuestion,
    key: ({ questionHeader }) => questionHeader.syskey,
    callSite: 105,
    stored: async () => (await this.store.get('requestfeedbackque'))?.findLast(({ key }) => key === this.data())?.test,
  });

  /** The options that were chosen in this visit, by the keys of their questions. */
  private readonly chosen = signal<Partial<Record<number, number>>>({});
  protected readonly questions = computed(() =>
    this.list.rows().map(({ questionHeader: question, quesDetail: options }) => {
      const chosen = this.chosen()[question.syskey];
      const answer = options.find(({ syskey }) => syskey === (chosen ?? question.n2));
      return { question, options, answer, isChosenNow: chosen !== undefined };
    }),
  );
  protected readonly label = computed(() => (this.questions().at(-1)?.question.n2 ? 'Update' : 'Save'));

  constructor() {
    keepWritten(() => Object.keys(this.chosen()).length > 0);
  }

  protected selectAnswer(question: number, option: number) {
    this.chosen.update((chosen) => ({ ...chosen, [question]: option }));
  }

  protected async btnsubmit() {
    if (!this.network.checkNetwork()) return this.overlays.toast("Can't connect right now. [005]", 5000);
    if (this.questions().some(({ answer }) => !answer)) return this.overlays.toast('Please answer all question');

    const callSite = this.callSite();
    const isSaved = await this.saving.run(() =>
      this.saving.save(this.answers(), { send: this.send, look: this.isThere }, { callSite }),
    );
    if (!isSaved) return;
    void this.copies.refresh(callSite + 2, callSite + 1, 'questions');
    await this.close();
  }

  private readonly send = (feedbackAns: Answer[]) =>
    this.server.change('serviceFeedback/saveFeedbackAns', { feedbackAns }, saysNothing);

  /** Whether the class has the answers that were sent. */
  private readonly isThere = async (sent: Answer[]) => {
    const query = { empSK: this.user.empSK, classSK: this.data() };
    const now = await this.server.post(
      'serviceFeedback/getfeedbackQList',
      {},
      { reply: list(feedbackQuestion), query },
    );
    return sent.every(({ n3, n4 }) => now.some(({ questionHeader: { syskey, n2 } }) => syskey === n3 && n2 === n4));
  };

  /** The choices of this visit, and after them the stored answers that stand. */
  private answers() {
    return this.questions()
      .toSorted((a, b) => Number(b.isChosenNow) - Number(a.isChosenNow))
      .map(({ question, answer }) => ({
        syskey: question.n3,
        createdDate: question.t4,
        t1: question.t1,
        t2: answer!.t1,
        n1: this.user.empSK,
        n2: this.data(),
        n3: question.syskey,
        n4: answer!.syskey,
      }));
  }

  /** Support tells a first answer from a changed and an unchanged one. */
  private callSite(): number {
    if (this.questions().at(0)?.question.n2 === 0) return 96;
    return this.questions().some(({ isChosenNow }) => isChosenNow) ? 99 : 102;
  }
}
