import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { VoteList } from '@/pages/learning/surveys/vote-list';
import { texts } from '@/providers/texts/language';
import type { VoteResult } from '@/records/learning/survey';

/** The votes of one sub-question. */
@Component({
  selector: 'page-survey-result',
  imports: [IonContent, TitleBar, VoteList],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content><app-vote-list class="card" [choices]="data().data" /></ion-content>
  `,
})
export class SurveyResultPage {
  readonly data = input.required<VoteResult>();
  protected readonly textData = texts({ title: ['Voting Result', 'မဲရလဒ်'] });
}
