import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Events } from '@/providers/events';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { shownDay } from '@/providers/texts/time-texts';
import { type SurveyRow, surveyRow } from '@/records/learning/survey';
import { list, record } from '@/records/reader';

const windowSize = 30;
const listed = record({ data: list(surveyRow) });

/** The tenant's surveys: to answer, or for an administrator to see their votes. */
@Component({
  selector: 'page-questionlist',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, Spoken, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-list-status [list]="surveys" [none]="textData().none" />
      @if (surveys.rows().length > 0) {
        <ion-list>
          @for (row of surveys.drawn.rows(); track row.syskey) {
            <ion-item button detail="false" (click)="golist(row)">
              <ion-label class="uni" [class.unanswered]="row.qcompletestatus === 0">
                <h2>{{ row.t3 }}</h2>
                <p>
                  <span>{{ row.t8 }}</span>
                  {{ shownDay(row.t4) }}
                  @if (row.qcompletestatus === 2) {
                    <i class="complete" role="img" [attr.aria-label]="'Completed' | spoken"></i>
                  } @else {
                    <i></i>
                  }
                </p>
              </ion-label>
            </ion-item>
          }
        </ion-list>
        <app-load-more [pages]="surveys.drawn" />
      }
    </ion-content>
  `,
  styles: `
    /* Only what is unanswered stands out. */
    ion-label h2 {
      font-weight: 400;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }

    p {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--app-space-s);
    }

    span {
      flex: 1;
    }

    .unanswered :is(h2, span) {
      font-weight: 700;
    }

    i {
      width: 10px;
      height: 10px;
      border-radius: 50%;
    }

    .complete {
      background: var(--ion-color-success);
    }
  `,
})
export class SurveyPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  /** The menu that leads here: from "home" a survey is answered, from any other its votes show. */
  readonly from = input<'home' | 'admin'>();

  protected readonly textData = texts({
    title: ['Surveys', 'စစ်တမ်းများ'],
    none: ['No Survey Found!', 'စစ်တမ်းများမရှိသေးပါ'],
  });
  protected readonly shownDay = shownDay;

  /** A reload brings back every row that shows, so that the user keeps their place. */
  protected readonly surveys = new PagedList(
    async (page): Promise<Page<SurveyRow> | undefined> => {
      const held = this.surveys.rows().length;
      const window = { start: page === 0 ? 1 : held + 1, end: held + windowSize };
      // Some servers say in words that there are no more.
      const asking = { reply: listed, isLook: page > 0 };
      const reply = await this.server.readRows('serviceQuestion/searchQueList', window, asking);
      return reply && { rows: reply.data, more: reply.data.length > 0 };
    },
    { key: 'syskey' },
  );

  constructor() {
    void this.surveys.reload();
    inject(Events).on('subquestion', () => void this.surveys.reload());
  }

  protected golist(data: SurveyRow) {
    const own = data.flag ? 'SurveyAnswerPage' : 'SubquestionlistPage';
    return this.navigation.push(this.from() === 'home' ? own : 'AdminSubquestionPage', { data });
  }
}
