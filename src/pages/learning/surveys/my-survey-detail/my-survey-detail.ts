import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { shownDay } from '@/providers/texts/time-texts';
import type { SurveyRow } from '@/records/learning/survey';

/** What a survey is about, and how long it runs. */
@Component({
  selector: 'page-my-survey-detail',
  imports: [IonContent, TitleBar],
  template: `
    <app-title-bar text="Details" />
    <ion-content>
      <div class="card uni">
        <h2>{{ data().t3 }}</h2>
        <p>{{ data().t8 }}</p>
        <p>{{ data().t7 }}</p>
        <p>{{ shownDay(data().t4) }} to {{ shownDay(data().t5) }}</p>
        <h3 class="muted">Description</h3>
        <p>{{ data().t9 }}</p>
      </div>
    </ion-content>
  `,
  styles: `
    p {
      margin-block: var(--app-space-xs);
      white-space: pre-line;
    }

    h3 {
      margin-block: var(--app-space-l) 0;
    }
  `,
})
export class MySurveyDetailPage {
  readonly data = input.required<SurveyRow>();
  protected readonly shownDay = shownDay;
}
