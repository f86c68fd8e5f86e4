import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { businessOutline, calendarOutline, pricetagOutline } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Learners } from '@/pages/learning/courses/learners';
import { LearningSite } from '@/pages/learning/courses/learning-site';
import { SiteHtml } from '@/pages/learning/courses/site-html';
import { pathText } from '@/pages/learning/path-text';
import { resource } from '@/providers/resource';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { type SiteCourse, siteCourse } from '@/records/learning/course';
import { having } from '@/records/reader';

/** An error of the site is a record too. */
const knownCourse = having(siteCourse, ({ name }) => !!name);

/** A course as the learning site describes it, and the way into it. */
@Component({
  selector: 'page-elearningdetail',
  imports: [BusySpinner, IonContent, IonFab, IonFabButton, IonIcon, NoData, SiteHtml, StoredPhoto, TitleBar],
  template: `
    <app-title-bar [text]="dataSet().name" />
    <ion-content>
      <app-busy-spinner [busy]="course.isLoading() || isEnrolling()" />
      @if (course.value(); as course) {
        <app-stored-photo fallback="assets/defaultCourse.png" [address]="course.media.image.raw" />
        <div class="card">
          @for (fact of facts; track fact.field) {
            @if (course[fact.field]; as value) {
              <p class="uni">
                <ion-icon color="primary" [icon]="fact.icon" aria-hidden="true" />{{ fact.label }} {{ value }}
              </p>
            }
          }
          <app-site-html [html]="course.overview" />
        </div>
      } @else if (!course.isLoading()) {
        <app-no-data [failed]="true" [retry]="retry" />
      }
      @if (flag() !== undefined) {
        <ion-fab slot="fixed" vertical="bottom" horizontal="end">
          <ion-fab-button (click)="openEnrol()">{{ flag() ? 'Continue' : 'Enrollment' }}</ion-fab-button>
        </ion-fab>
      }
    </ion-content>
  `,
  styles: `
    app-stored-photo {
      height: 150px;
    }

    p {
      display: flex;
      align-items: center;
      gap: var(--app-space-m);
      margin: 0 0 var(--app-space-s);
      font-size: var(--app-text-m);
    }

    ion-icon {
      flex: none;
      font-size: 20px;
    }

    app-site-html {
      margin-top: var(--app-space-l);
    }

    ion-fab-button {
      --border-radius: 28px;
      width: 8rem;
      font-size: var(--app-text-m);
      font-weight: 600;
    }
  `,
})
export class ElearningdetailPage {
  private readonly isInFront = inFront();
  private readonly learners = inject(Learners);
  private readonly navigation = inject(Navigation);
  private readonly site = inject(LearningSite);

  readonly course_ID = input.required<string>();
  readonly dataSet = input.required<SiteCourse>();
  /** Whether the user is enrolled; while that is not known, there is no button. */
  readonly flag = input<boolean>();

  protected readonly facts = [
    { field: 'start_display', icon: calendarOutline, label: 'သင်တန်းစတင်မည့်နေ့:' },
    { field: 'number', icon: pricetagOutline, label: 'သင်တန်းအမှတ်စဉ်:' },
    { field: 'org', icon: businessOutline, label: 'သင်တန်းကျောင်းအမည်:' },
  ] as const;
  protected readonly course = resource({
    params: this.course_ID,
    loader: ({ params }) => this.site.get(pathText(params), {}, { reply: knownCourse, callSite: 460 }),
  });
  protected readonly retry = () => this.course.reload();
  protected readonly isEnrolling = signal(false);
  private learner = this.learners.user(220);

  /** Waits for the profile, and asks for it again if it could not be read. */
  protected async openEnrol() {
    if (this.isEnrolling()) return;
    this.isEnrolling.set(true);
    this.learner = this.learner.then((known) => known ?? this.learners.user(220));
    const learner = await this.learner;
    if (learner && this.isInFront())
      await this.navigation.push('EnrollmentRegisterPage', { ...learner, course_ID: this.course_ID() });
    this.isEnrolling.set(false);
  }
}
