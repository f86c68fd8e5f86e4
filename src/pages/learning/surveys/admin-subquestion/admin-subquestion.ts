import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { VoteList } from '@/pages/learning/surveys/vote-list';
import { Global } from '@/providers/global';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { type SurveyRow, type VoteResult, voteResult } from '@/records/learning/survey';
import { list, record } from '@/records/reader';

const mostVotedFirst = rowsOf(record({ data: list(voteResult) }), ({ data }) =>
  data.map((result) => ({ ...result, data: result.data.toSorted((a, b) => b.vote_amount - a.vote_amount) })),
);

/** How many votes every choice of a survey has. */
@Component({
  selector: 'page-admin-subquestion',
  imports: [IonContent, ListStatus, TitleBar, VoteList],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-list-status [list]="results" [none]="textData().none" />
      @for (result of results.rows(); track $index) {
        <section class="card">
          <h2 class="uni">{{ $index + 1 }}) {{ result.t1 }}</h2>
          <app-vote-list [choices]="result.data" />
        </section>
      }
    </ion-content>
  `,
  styles: 'h2 { line-height: normal; }',
})
export class AdminSubquestionPage {
  private readonly appID = inject(Global).appID;
  private readonly navigation = inject(Navigation);

  readonly data = input.required<SurveyRow>();

  protected readonly textData = texts({ title: ['Voting', 'မဲပေးခြင်း'], none: ['No survey found!', 'စစ်တမ်းမရှိပါ'] });
  protected readonly results = serverList(() => ({
    operation: 'serviceQuestion/adminvoterestult',
    fields: { syskey: this.data().syskey, appID: this.appID },
    reply: mostVotedFirst,
  }));

  constructor() {
    onReopening(this.results.catchUp);
  }

  /** Opens the votes of one sub-question. No control offers this at present. */
  goresult(data: VoteResult) {
    return this.navigation.push('SurveyResultPage', { data });
  }
}
