import { Component, computed, inject, input } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { noCourseData, orNothing } from '@/pages/learning/courses/learning-site';
import { SiteHtml } from '@/pages/learning/courses/site-html';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { texts } from '@/providers/texts/language';
import { unitContentItem } from '@/records/learning/course';
import { having, list } from '@/records/reader';

const content = having(unitContentItem, ({ block_type }) => !!block_type);

/** The videos and texts of one unit of a course. */
@Component({
  selector: 'page-course-detail-data',
  imports: [IonContent, ListStatus, SiteHtml, TitleBar],
  template: `
    <app-title-bar [text]="title()" />
    <ion-content>
      <app-list-status [list]="contents" [none]="textData().none" />
      @for (item of items(); track $index) {
        @if (item.block_type === 'video') {
          <section class="card">
            @if (item.display_name) {
              <h2 class="uni">{{ item.display_name }}</h2>
            }
            <iframe
              sandbox="allow-scripts allow-same-origin allow-presentation"
              allowfullscreen
              [title]="item.display_name || 'Video'"
              [src]="item.player"
            ></iframe>
          </section>
        } @else if (item.block_type === 'html') {
          <app-site-html class="card" [html]="item.fields.data" />
        }
      }
    </ion-content>
  `,
  styles: `
    iframe {
      display: block;
      width: 100%;
      height: 315px;
      border: 0;
      background: var(--app-band);
    }
  `,
})
export class CourseDetailDataPage {
  private readonly sanitizer = inject(DomSanitizer);

  /** The request for the unit's contents. */
  readonly data = input.required<object>();
  readonly title = input.required<string>();

  protected readonly textData = texts(noCourseData);
  protected readonly contents = serverList(() => ({
    operation: 'serviceapi/coursedetail',
    fields: this.data(),
    reply: rowsOf(orNothing(list(content)), (items) => items.filter(({ block_type }) => block_type)),
    callSite: 497,
    quietOffline: true,
  }));
  protected readonly items = computed(() =>
    this.contents.rows().map((item) => ({ ...item, player: this.player(item.youtube_id_1_0) })),
  );

  /** A player keeps its own origin, which it needs. A page of the app's origin could so leave the frame's sandbox. */
  private player(address: string): SafeResourceUrl {
    const url = URL.canParse(address) ? new URL(address) : undefined;
    const isOutside = url && /^https?:$/.test(url.protocol) && url.origin !== location.origin;
    return this.sanitizer.bypassSecurityTrustResourceUrl(isOutside ? url.href : 'about:blank');
  }
}
