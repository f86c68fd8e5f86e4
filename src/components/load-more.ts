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

  private isLoading = false;

  constructor() {
    const view = new IntersectionObserver(() => void this.fill());
    view.observe(this.row);
    inject(DestroyRef).onDestroy(() => view.disconnect());
    afterRenderEffect(() => this.more() && void this.fill());
  }

  /** Loads until the rows reach beyond the screen. A page that failed waits for the user to come back or tap here. */
  protected async fill() {
    if (this.isLoading) return;
    this.isLoading = true;
    try {
      for (let end = -1; this.more() && this.isInView() && this.row.offsetTop > end;) {
        end = this.row.offsetTop;
        await this.doInfinite()();
        await this.app.whenStable();
      }
    } finally {
      this.isLoading = false;
    }
  }

  private isInView(): boolean {
    return this.row.checkVisibility() && this.row.getBoundingClientRect().top < innerHeight;
  }
}
