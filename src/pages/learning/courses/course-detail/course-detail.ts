import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { courseRequest } from '@/pages/learning/courses/learners';
import { noCourseData, orNothing } from '@/pages/learning/courses/learning-site';
import { FoldOut } from '@/pages/learning/fold-out';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { courseBlock } from '@/records/learning/course';
import { list, record } from '@/records/reader';
import { componentsOf, type OutlineEntry, outlineOf } from './outline';

/** The chapters, sections and units of a course. */
@Component({
  selector: 'page-course-detail',
  imports: [FoldOut, IonContent, IonItem, IonLabel, IonList, ListStatus, TitleBar],
  template: `
    <app-title-bar [text]="courseName()" />
    <ion-content>
      <app-list-status [list]="chapters" [none]="textData().none" />
      @for (chapter of chapters.rows(); track $index) {
        <app-fold-out #fold class="card" [heading]="chapter.title">
          <!-- The sections close with their chapter. -->
          @if (fold.open()) {
            @for (section of chapter.data; track $index) {
              <app-fold-out [heading]="section.title">
                <ion-list>
                  @for (unit of section.data; track $index) {
                    <ion-item button detail="false" (click)="goDetail(unit)">
                      <ion-label class="uni" color="primary">{{ unit.title }}</ion-label>
                    </ion-item>
                  }
                </ion-list>
              </app-fold-out>
            }
          }
        </app-fold-out>
      }
    </ion-content>
  `,
  styles: `
    ion-list {
      padding: 0;
    }

    ion-item {
      --background: var(--app-band);
      --padding-start: calc(2 * var(--app-space-l));
      font-size: var(--app-text-m);
    }
  `,
})
export class CourseDetailPage {
  private readonly navigation = inject(Navigation);

  /** The course's key. */
  readonly course = input.required<string>();
  readonly courseName = input.required<string>();
  readonly email = input.required<string>();
  readonly name = input.required<string>();
  readonly syskey = input.required<number>();

  protected readonly textData = texts(noCourseData);
  private readonly request = computed(() =>
    courseRequest({ email: this.email(), name: this.name(), syskey: this.syskey() }, this.course()),
  );
  protected readonly chapters = serverList(() => ({
    operation: 'serviceapi/getcourse',
    fields: this.request(),
    reply: rowsOf(orNothing(record({ blocks: list(courseBlock) })), ({ blocks }) =>
      outlineOf(blocks).filter(({ title }) => title),
    ),
    callSite: 220,
    quietOffline: true,
  }));

  protected goDetail(unit: OutlineEntry) {
    const data = { ...this.request(), t5: '', t7: '', t8: '', arr: componentsOf(unit) };
    return this.navigation.push('CourseDetailDataPage', { data, title: unit.title });
  }
}
