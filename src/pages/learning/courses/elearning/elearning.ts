import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LearningSite, noCourseData } from '@/pages/learning/courses/learning-site';
import { Navigation } from '@/providers/screens/navigation';
import { type Query, Refusal, refusable, refused } from '@/providers/servers/request-server';
import { Language, texts } from '@/providers/texts/language';
import { formToday } from '@/providers/texts/time-texts';
import { type SiteCourse, siteCourse } from '@/records/learning/course';
import { list, number, record } from '@/records/reader';

const cataloguePage = record({ results: list(siteCourse), pagination: record({ num_pages: number }) });

/** The learning site's catalogue, by the organisations that offer its courses. No screen opens it at present. */
@Component({
  selector: 'page-elearning',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, TitleBar],
  template: `
    <app-title-bar text="E-Learning" />
    <ion-content>
      <app-list-status [list]="catalogue" [none]="textData().none" />
      @if (catalogue.rows().length > 0) {
        <ion-list>
          @for (row of catalogue.rows(); track row.org) {
            <ion-item button detail (click)="navigation.push('ElearninglistPage', row)">
              <ion-label class="uni">{{ row.org }}</ion-label>
              <span slot="end" class="number">{{ row.datalist.length }}</span>
            </ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
})
export class ElearningPage {
  protected readonly navigation = inject(Navigation);
  private readonly site = inject(LearningSite);

  /** The one organisation to show, or "ALL". No control chooses one at present. */
  readonly only = signal('ALL');

  protected readonly textData = texts(noCourseData, inject(Language).font);
  /** The courses of the pages that have arrived, by page number. */
  private readonly pages = signal<Record<number, SiteCourse[]>>({});

  protected readonly catalogue = {
    rows: computed(() => {
      const courses = Object.values(this.pages()).flat();
      return [...new Set(courses.map(({ org }) => org))]
        .filter((org) => ['ALL', org].includes(this.only()))
        .map((org) => ({ org, datalist: courses.filter((course) => course.org === org && isOpen(course)) }));
    }),
    isLoading: signal(false),
    failed: signal(false),
    refusal: signal(''),
    reload: () => this.loadUser(),
  };

  constructor() {
    void this.loadUser();
  }

  /** Reads the pages that are still missing, side by side. */
  private async loadUser() {
    this.catalogue.isLoading.set(true);
    this.catalogue.refusal.set('');
    const size = await this.ask({}, 461);
    const numbers = Array.from({ length: size?.pagination.num_pages ?? 0 }, (_, place) => place + 1);
    const arrived = await Promise.all(numbers.map(async (page) => page in this.pages() || this.readPage(page)));
    this.catalogue.failed.set(!size || arrived.includes(false));
    this.catalogue.isLoading.set(false);
  }

  private async ask(query: Query, callSite: number) {
    const reply = await this.site.get('', query, { reply: refusable(cataloguePage), callSite }).catch(refused);
    if (!(reply instanceof Refusal)) return reply;
    this.catalogue.refusal.set(reply.message);
    return undefined;
  }

  private async readPage(page: number): Promise<boolean> {
    const reply = await this.ask({ page }, 460);
    if (reply) this.pages.update((pages) => ({ ...pages, [page]: reply.results }));
    return !!reply;
  }
}

/** A course takes enrolments up to and on its last day. */
function isOpen({ enrollment_end }: SiteCourse): boolean {
  return !enrollment_end || enrollment_end.slice(0, 10) >= formToday();
}
