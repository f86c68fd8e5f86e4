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
    // Rows that take on their true heights may leave the list as high as it was.
    this.list.addEventListener('contentvisibilityautostatechange', () => this.isAtEnd() || this.restore());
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
    if (!this.isAtEnd()) return this.keepRow(scroller);
    scroller.scrollTop = scroller.scrollHeight;
    this.place = { scrollTop: scroller.scrollTop, rows: [] };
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
    this.keepRow(scroller);
    this.atEnd.set(this.drawn?.hasLast() !== false && restOf(scroller) < near);
    if (!this.isAtEnd()) this.drawn?.stay();
    this.drawAround(scroller);
  }

  /**
   * Moves the list as far as the reader's row has moved in it, and notes some rows from that one on by their lower edges:
   * the day over them may come and go, and so may a row.
   */
  private keepRow(scroller: HTMLElement): void {
    const kept = this.isAtEnd() ? undefined : this.place?.rows.find(({ row }) => row.isConnected);
    const shift = kept ? bottomOf(kept.row) - kept.bottom : 0;
    // There may be no room for all of it until the rows before are drawn.
    const rest = this.drawn?.hasFirst() === false ? Math.min(0, Math.max(0, scroller.scrollTop) + shift) : 0;
    if (shift !== 0) scroller.scrollTop += shift;

    const { clientHeight, scrollTop } = scroller;
    const rows = [...this.list.getElementsByTagName('article')];
    const isBelowTop = (row: HTMLElement) => bottomOf(row) > scrollTop;
    // The first row in view stays the reader's in the upper half: what comes above it has no true height at first.
    const stays = kept && isBelowTop(kept.row) && kept.row.offsetTop < scrollTop + clientHeight / 2;
    const first = stays ? rows.indexOf(kept.row) : rows.findIndex(isBelowTop);
    const noted = rows.slice(first, first + 5).map((row) => ({ row, bottom: bottomOf(row) - rest }));
    this.place = { scrollTop, rows: noted };
  }
}

/** How far it is to the end. */
function restOf({ clientHeight, scrollHeight, scrollTop }: HTMLElement): number {
  return scrollHeight - clientHeight - scrollTop;
}

function bottomOf({ offsetTop, offsetHeight }: HTMLElement): number {
  return offsetTop + offsetHeight;
}
