import { afterRenderEffect, ApplicationRef, Component, DestroyRef, ElementRef, inject, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** The row at the end of a paged list: while it is in view, the next page is loaded. */
@Component({
  selector: 'app-load-more',
  imports: [IonSpinner],
  template: `
    @if (more()) {
      <button type="button" class="muted" (click)="fill()">
        <ion-spinner name="dots" aria-hidden="true" />
        Loading more data...
      </button>
    } @else if (saysEnd()) {
      <p class="end">No more data is available!</p>
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 1px;
    }

    button {
      display: grid;
      place-items: center;
      width: 100%;
      padding: 0 0 var(--app-space-m);
      background: none;
    }
  `,
})
export class LoadMore {
  private readonly app = inject(ApplicationRef);
  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** True while the server has more than the list shows. */
  readonly more = input.required<boolean>();
  readonly doInfinite = input.required<() => Promise<unknown>>();
  /** Whether it says so when there is no more. */
  readonly saysEnd = input(false);

  private isLoading = false;
  private readonly view = new IntersectionObserver((seen) => seen.at(-1)!.isIntersecting && void this.fill());

  constructor() {
    inject(DestroyRef).onDestroy(() => this.view.disconnect());
    afterRenderEffect(() => this.more() && this.look());
  }

  /** Loads a page, and the next one as long as the rows don't reach beyond the screen. */
  protected async fill() {
    if (this.isLoading || !this.more()) return;
    const end = this.row.offsetTop;
    this.isLoading = true;
    try {
      await this.doInfinite()();
      await this.app.whenStable();
    } finally {
      this.isLoading = false;
    }
    // A page that failed waits for the user to come back here, or to tap.
    if (this.row.offsetTop > end) this.look();
  }

  /** Learns whether the row is in view, now and whenever that changes. */
  private look() {
    this.view.unobserve(this.row);
    this.view.observe(this.row);
  }
}
