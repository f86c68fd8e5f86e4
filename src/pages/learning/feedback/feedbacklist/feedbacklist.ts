import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { SearchField } from '@/components/lists/search-field';
import { feedbackList } from '@/pages/learning/feedback/feedback-list';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { growingList } from '@/providers/lists/growing-list';
import { matching } from '@/providers/lists/matching';
import { Navigation } from '@/providers/screens/navigation';
import { FeedbackCopies } from '@/providers/storage/feedback-copies';
import { texts } from '@/providers/texts/language';
import { shownDay } from '@/providers/texts/time-texts';
import { feedbackClass } from '@/records/learning/feedback';

/** The training classes on which the user is asked for feedback. */
@Component({
  selector: 'page-feedbacklist',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, SearchField, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-search-field atOnce placeholder="Course Name..." (typed)="getItem($event)" />
    <ion-content>
      <app-list-status [list]="classes" [none]="textData().none" />
      @if (shown.rows().length > 0) {
        <ion-list>
          @for (row of shown.rows(); track row.syskey) {
            <ion-item button detail="false" (click)="gotoDetail(row.syskey)">
              <ion-label class="uni">
                <h2>{{ row.t2 }}</h2>
                <p>{{ row.t1 }}</p>
                <p>{{ shownDay(row.t3) }} ~ {{ shownDay(row.t4) }}</p>
              </ion-label>
            </ion-item>
          }
        </ion-list>
      }
      <app-load-more [pages]="shown" />
    </ion-content>
  `,
})
export class FeedbacklistPage {
  private readonly navigation = inject(Navigation);
  private readonly store = inject(KeyValueStore);

  protected readonly textData = texts({
    title: ['Feedback', 'အကြံဥာဏ်တောင်းခံခြင်း'],
    none: noResultFound,
  });
  protected readonly shownDay = shownDay;
  protected readonly classes = feedbackList({
    operation: 'serviceFeedback/getfeedbackList',
    entry: feedbackClass,
    key: ({ syskey }) => syskey,
    callSite: 93,
    stored: () => this.store.get('requestfeedbacklist'),
  });
  private readonly search = signal('');
  protected readonly shown = growingList(
    computed(() => matching(this.classes.rows(), this.search(), ({ t2 }) => [t2])),
    { question: this.search },
  );

  constructor() {
    void inject(FeedbackCopies).refresh(95, 94, 'questions');
  }

  protected getItem(typed: string) {
    this.search.set(typed);
    if (!typed.trim()) this.classes.reload();
  }

  protected gotoDetail(data: number) {
    return this.navigation.push('FeedbackquePage', { data });
  }
}
