import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { CourseCard } from '@/pages/learning/courses/course-card';
import { Learners } from '@/pages/learning/courses/learners';
import { noCourseData } from '@/pages/learning/courses/learning-site';
import { growingList } from '@/providers/lists/growing-list';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { Language, texts } from '@/providers/texts/language';
import type { SiteCourse } from '@/records/learning/course';

/** The courses of one organisation that are open for enrolment, with the user's own ticked. */
@Component({
  selector: 'page-elearninglist',
  imports: [BusySpinner, CourseCard, IonContent, LoadMore, NoData, TitleBar],
  template: `
    <app-title-bar [text]="org()" />
    <ion-content>
      <app-busy-spinner [busy]="enrolled.isLoading()" />
      @for (course of drawn.rows(); track course.course_id) {
        <app-course-card
          [name]="course.name"
          [image]="course.media.image.raw"
          [lines]="[startsOn + course.start_display]"
          [enrolled]="isEnrolled(course)"
          (chosen)="detailPage(course)"
        />
      } @empty {
        <app-no-data [text]="textData().none" />
      }
      <app-load-more [pages]="drawn" />
    </ion-content>
  `,
  styles: 'ion-content { --padding-bottom: var(--app-space-m); }',
})
export class ElearninglistPage {
  private readonly learners = inject(Learners);
  private readonly navigation = inject(Navigation);

  readonly org = input.required<string>();
  readonly datalist = input<SiteCourse[]>([]);
  protected readonly drawn = growingList(this.datalist);

  protected readonly textData = texts(noCourseData, inject(Language).font);
  protected readonly startsOn = 'သင်တန်းစတင်မည့်နေ့:\u00a0\u00a0';
  protected readonly enrolled = resource({
    params: () => this.datalist().length > 0 || undefined,
    loader: () => this.learners.enrolledCourses(),
  });

  /** The user may come back from an enrolment. */
  ionViewWillEnter() {
    this.enrolled.reload();
  }

  /** Nothing while that is not known. */
  protected isEnrolled({ course_id }: SiteCourse): boolean | undefined {
    return this.enrolled.value()?.includes(course_id);
  }

  protected detailPage(course: SiteCourse) {
    return this.navigation.push('ElearningdetailPage', {
      dataSet: course,
      course_ID: course.course_id,
      flag: this.isEnrolled(course),
    });
  }
}
