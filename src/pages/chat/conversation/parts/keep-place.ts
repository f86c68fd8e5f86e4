import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** How near the end of the list counts as being there, in pixels. */
const near = 48;

/**
 * Keeps the reader's place in a list of `article`s inside an `ion-content`, whatever is added or grows: at the end for
 * somebody who is there, else at the row that they look at. Not every web view does that by itself.
 */
@Directive({ selector: '[appKeepPlace]', host: { '[style.overflow-anchor]': '"none"' } })
export class KeepPlace {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private scroller?: HTMLElement;
  private readonly atEnd = signal(true);
  readonly isAtEnd = this.atEnd.asReadonly();
  private place?: { scrollTop: number; row?: HTMLElement; bottom: number };

  constructor() {
    const sizes = new ResizeObserver(() => this.restore());
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    afterNextRender(async () => {
      this.scroller = await this.list.closest('ion-content')!.getScrollElement();
      this.scroller.addEventListener('scroll', () => this.follow(), { passive: true });
      sizes.observe(this.scroller);
      sizes.observe(this.list);
    });
  }

  scrollToBottom(): void {
    this.atEnd.set(true);
    this.restore();
  }

  private restore(): void {
    const { scroller } = this;
    // A covered screen has no measures.
    if (!scroller?.clientHeight) return;
    if (this.isAtEnd()) scroller.scrollTop = scroller.scrollHeight;
    else this.keepRow(scroller);
    this.mark(scroller);
  }

  /** The reader has scrolled. */
  private follow(): void {
    const { scroller } = this;
    if (!scroller?.clientHeight || scroller.scrollTop === this.place?.scrollTop) return;
    if (!this.isAtEnd()) this.keepRow(scroller);
    this.atEnd.set(scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop < near);
    this.mark(scroller);
  }

  private keepRow(scroller: HTMLElement): void {
    const shift = this.place?.row?.isConnected ? bottomOf(this.place.row) - this.place.bottom : 0;
    if (shift !== 0) scroller.scrollTop += shift;
  }

  /** Notes the first row in view by its lower edge: the day over it may come and go. */
  private mark({ scrollTop }: HTMLElement): void {
    const rows = this.list.getElementsByTagName('article');
    let [first, last] = [0, rows.length - 1];
    while (first < last) {
      const middle = (first + last) >> 1;
      if (bottomOf(rows[middle]) > scrollTop) last = middle;
      else first = middle + 1;
    }
    const row = rows.item(first) ?? undefined;
    this.place = { scrollTop, row, bottom: row ? bottomOf(row) : 0 };
  }
}

function bottomOf({ offsetTop, offsetHeight }: HTMLElement): number {
  return offsetTop + offsetHeight;
}
