import {
  afterNextRender,
  ChangeDetectorRef,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  type Signal,
  signal,
} from '@angular/core';
import { type NearbyRows, nearbyRows } from './nearby-rows';

/** How near the end of the list counts as being there, in pixels. */
const near = 48;

/**
 * Keeps the reader's place in a list of `article`s inside an `ion-content`, whatever is added or grows: at the end for
 * somebody who is there, else at the row that they look at. Not every web view does that by itself. Only the rows `around`
 * that place are drawn.
 */
@Directive({ selector: '[appKeepPlace]', host: { '[style.overflow-anchor]': '"none"' } })
export class KeepPlace {
  private readonly changes = inject(ChangeDetectorRef);
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private drawn?: NearbyRows;
  private scroller?: HTMLElement;
  private readonly atEnd = signal(true);
  readonly isAtEnd = this.atEnd.asReadonly();
  private place?: { scrollTop: number; rows: { row: HTMLElement; bottom: number }[] };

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

  around<R extends { id: number }>(all: Signal<readonly R[]>) {
    const drawn = nearbyRows(all);
    this.drawn = drawn;
    return drawn;
  }

  scrollToBottom(): void {
    this.atEnd.set(true);
    this.restore();
  }

  private restore(): void {
    const { scroller } = this;
    // A covered screen has no measures.
    if (!scroller?.clientHeight) return;
    this.goToPlace(scroller);
    // What changes sizes has to wait until these are told.
    requestAnimationFrame(() => this.drawAround(scroller));
  }

  private goToPlace(scroller: HTMLElement): void {
    if (this.isAtEnd()) scroller.scrollTop = scroller.scrollHeight;
    else if (!this.keepRow(scroller)) return;
    this.mark(scroller, this.kept()?.row);
  }

  /** Draws other rows when the reader comes near the first or the last of those that are drawn. */
  private drawAround(scroller: HTMLElement): void {
    const { clientHeight, scrollTop } = scroller;
    if (!clientHeight) return;
    const isNear = (distance: number) => distance < clientHeight / 2;
    const isMoved = this.isAtEnd()
      ? this.drawn?.showLast()
      : isNear(scrollTop)
        ? this.drawn?.goBack()
        : isNear(restOf(scroller)) && this.drawn?.goOn();
    if (!isMoved) return;
    this.changes.detectChanges();
    this.goToPlace(scroller);
  }

  /** The reader has scrolled. */
  private follow(): void {
    const { scroller } = this;
    if (!scroller?.clientHeight || scroller.scrollTop === this.place?.scrollTop) return;
    if (!this.isAtEnd()) this.keepRow(scroller);
    this.atEnd.set(this.drawn?.hasLast() !== false && restOf(scroller) < near);
    if (!this.isAtEnd()) this.drawn?.stay();
    this.mark(scroller);
    this.drawAround(scroller);
  }

  /** False where there is no room for it yet: the rows before it are about to be drawn. */
  private keepRow(scroller: HTMLElement): boolean {
    const kept = this.kept();
    const shift = kept ? bottomOf(kept.row) - kept.bottom : 0;
    if (shift < 0 && scroller.scrollTop === 0 && this.drawn?.hasFirst() === false) return false;
    if (shift !== 0) scroller.scrollTop += shift;
    return true;
  }

  /** The reader's row, or the next one where that has gone. */
  private kept() {
    return this.place?.rows.find(({ row }) => row.isConnected);
  }

  /**
   * Notes some rows from the reader's on by their lower edges: the day over them may come and go, and so may a row. The
   * reader's is the first in view when they scroll: what comes into view above it later has no true height at first.
   */
  private mark({ scrollTop }: HTMLElement, first = this.firstInView(scrollTop)): void {
    const rows = [...this.list.getElementsByTagName('article')];
    const noted = rows.slice(rows.findIndex((row) => row === first)).slice(0, 5);
    this.place = { scrollTop, rows: noted.map((row) => ({ row, bottom: bottomOf(row) })) };
  }

  private firstInView(scrollTop: number): HTMLElement | undefined {
    const rows = this.list.getElementsByTagName('article');
    let [first, last] = [0, rows.length - 1];
    while (first < last) {
      const middle = (first + last) >> 1;
      if (bottomOf(rows[middle]) > scrollTop) last = middle;
      else first = middle + 1;
    }
    return rows[first];
  }
}

/** How far it is to the end. */
function restOf({ clientHeight, scrollHeight, scrollTop }: HTMLElement): number {
  return scrollHeight - clientHeight - scrollTop;
}

function bottomOf({ offsetTop, offsetHeight }: HTMLElement): number {
  return offsetTop + offsetHeight;
}
