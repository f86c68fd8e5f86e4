import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { surveyLoader } from '@/pages/learning/surveys/survey-loader';
import type { SurveyRow } from '@/records/learning/survey';

/** What the user has answered to a survey. */
@Component({
  selector: 'page-survey-answer',
  imports: [IonContent, ListStatus, TitleBar],
  template: `
    <app-title-bar [text]="data().t3" />
    <ion-content>
      <app-list-status none="No Survey Found!" [list]="survey" />
      @for (question of survey.rows(); track question.syskey) {
        <section class="card uni" [attr.tabindex]="$first ? 0 : null">
          <h2>({{ $index + 1 }}) {{ question.t3 }}</h2>
          <ul>
            @for (choice of question.subchoiceList; track choice.syskey) {
              @if (survey.voted()[question.syskey]?.includes(choice.syskey)) {
                <li>{{ choice.t3 }}</li>
              }
            }
          </ul>
        </section>
      }
    </ion-content>
  `,
  styles: `
    .card h2 {
      margin: 0;
      font-size: var(--app-text-m);
      line-height: normal;
    }

    ul {
      margin: 0;
      padding-inline-start: var(--app-space-xl);
    }

    li {
      margin-top: var(--app-space-s);
    }
  `,
})
export class SurveyAnswerPage {
  readonly data = input.required<SurveyRow>();
  protected readonly survey = surveyLoader(this.data);
}
