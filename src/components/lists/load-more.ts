import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { Pages } from '@/providers/lists/growing-list';
import { texts } from '@/providers/texts/language';

/** The row at the end of a paged list: while it is in view, the next page is loaded. */
@Component({
  selector: 'app-load-more',
  imports: [IonSpinner],
  template: `
    @if (more()) {
      <button type="button" class="muted" (click)="fill()">
        @if (isWaiting()) {
          <span class="uni">{{ textData().more }}</span>
        } @else {
          <ion-spinner name="dots" aria-hidden="true" />
          Loading more data...
        }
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
      min-height: var(--app-touch);
      padding: 0 0 var(--app-space-m);
      background: none;
    }
  `,
})
export class LoadMore {
  private readonly injector = inject(Injector);
  private readonly owner = inject(DestroyRef);
  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Whether there is more than the list shows, and the way to it. */
  readonly pages = input.required<Pages>();
  /** Whether it says so when there is no more. */
  readonly saysEnd = input(false);

  protected readonly more = computed(() => this.pages().more());
  protected readonly textData = texts({ more: ['Load more', 'ဆက်ကြည့်မည်'] });
  /** True after a page that brought nothing: the next try is the user's. */
  protected readonly isWaiting = signal(false);
  private isLoading = false;
  private readonly view = new IntersectionObserver((seen) => seen.at(-1)!.isIntersecting && void this.fill());

  constructor() {
    this.owner.onDestroy(() => this.view.disconnect());
    afterRenderEffect(() => this.more() && this.look());
  }

  /** Loads a page, and the next one as long as the rows don't reach beyond the screen. */
  protected async fill() {
    if (this.isLoading || !this.more()) return;
    const [subject, end] = [this.pages().subject?.(), this.row.offsetTop];
    this.isLoading = true;
    this.isWaiting.set(false);
    let answer: unknown;
    try {
      answer = await this.pages().next();
      if (this.owner.destroyed) return;
      await new Promise<void>((drawn) => afterNextRender({ read: () => drawn() }, { injector: this.injector }));
    } finally {
      this.isLoading = false;
    }
    const hasGrown = answer !== false && this.row.offsetTop !== end;
    // After a page that failed it waits for the user to come back here, or to tap.
    if (hasGrown || subject !== this.pages().subject?.()) this.look();
    else this.isWaiting.set(true);
  }

  /** Learns whether the row is in view, now and whenever that changes. */
  private look() {
    this.view.unobserve(this.row);
    this.view.observe(this.row);
  }
}
