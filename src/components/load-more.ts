import { Component, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';

/** The row at the end of a paged list: when it comes into view, the next page is loaded. */
@Component({
  selector: 'app-load-more',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent],
  template: `
    <ion-infinite-scroll [disabled]="!more()" (ionInfinite)="next($event.target)">
      <ion-infinite-scroll-content loadingSpinner="dots" loadingText="Loading more data..." />
    </ion-infinite-scroll>
  `,
})
export class LoadMore {
  /** True while the server has more than the list shows. */
  readonly more = input.required<boolean>();
  readonly doInfinite = input.required<() => Promise<unknown>>();

  protected async next(row: HTMLIonInfiniteScrollElement) {
    try {
      await this.doInfinite()();
    } finally {
      await row.complete();
    }
  }
}
