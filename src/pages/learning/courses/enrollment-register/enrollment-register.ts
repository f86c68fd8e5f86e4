import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { CourseCard } from '@/pages/learning/courses/course-card';
import { courseRequest } from '@/pages/learning/courses/learners';
import { noCourseData, orNothing } from '@/pages/learning/courses/learning-site';
import { Global } from '@/providers/global';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { type CourseEnrolment, courseEnrolment } from '@/records/learning/course';
import { having, list } from '@/records/reader';

const enrolment = having(courseEnrolment, ({ course }) => !!course.id);

/** Enrols the user in a course, and lists all in which they are enrolled. */
@Component({
  selector: 'page-enrollment-register',
  imports: [CourseCard, IonContent, ListStatus, TitleBar],
  template: `
    <app-title-bar text="Course Lists" />
    <ion-content>
      <app-list-status [list]="courses" [none]="textData().none" />
      @for (course of courses.rows(); track course.id) {
        <app-course-card
          compact
          [name]="course.name"
          [image]="site + course.course_image"
          [lines]="[course.org + ' - ' + course.number, course.start_display]"
          (chosen)="gotocourse(course)"
        />
      }
    </ion-content>
  `,
  styles: 'ion-content { --padding-bottom: var(--app-space-m); }',
})
export class EnrollmentRegisterPage {
  private readonly navigation = inject(Navigation);
  protected readonly site = inject(Global).elearningAddress;

  readonly course_ID = input.required<string>();
  readonly email = input.required<string>();
  readonly name = input.required<string>();
  readonly syskey = input.required<number>();

  protected readonly textData = texts(noCourseData);
  private readonly learner = computed(() => ({ email: this.email(), name: this.name(), syskey: this.syskey() }));
  protected readonly courses = serverList(() => ({
    operation: 'serviceapi/apireg',
    fields: courseRequest(this.learner(), this.course_ID()),
    reply: rowsOf(orNothing(list(enrolment)), (rows) => rows.map(({ course }) => course).filter(({ id }) => id)),
    callSite: 220,
    quietOffline: true,
  }));

  protected gotocourse({ id, name }: CourseEnrolment['course']) {
    return this.navigation.push('CourseDetailPage', { ...this.learner(), course: id, courseName: name });
  }
}
