import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectorRef,
  DestroyRef,
  Directive,
  effect,
  ElementRef,
  inject,
  type Signal,
  signal,
  untracked,
} from '@angular/core';
import { nearbyRows } from './nearby-rows';

/** How near the end of the list counts as being there, in pixels. */
const near = 48;

/**
 * Keeps the reader's place in a list of `article`s inside an `ion-content`, whatever is added or grows: at the end for
 * somebody who is there, else at the row that they look at. Not every web view does that by itself. Rows far before that
 * place are not drawn.
 */
@Directive({ selector: '[appKeepPlace]', host: { '[style.overflow-anchor]': '"none"' } })
export class KeepPlace {
  private readonly changes = inject(ChangeDetectorRef);
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private drawn?: ReturnType<typeof nearbyRows>;
  private scroller?: HTMLElement;
  private readonly atEnd = signal(true);
  readonly isAtEnd = this.atEnd.asReadonly();
  /** True while the row of a sent message is still to come: the reader does not leave the end if the list moves on. */
  private awaitsRow = false;
  /** The first rows in view by their lower edges: the day over them may come and go, and so may a row. */
  private place: { scrollTop: number; rows: { row: HTMLElement; bottom: number }[] } = { scrollTop: 0, rows: [] };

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
    const drawn = nearbyRows(all, this.atEnd);
    this.drawn = drawn;
    // Before rows are drawn: the reader may have left the end, and not every web view has told that yet.
    let last: number | undefined;
    effect(() => {
      const before = last;
      last = all().at(-1)?.id;
      if (!this.awaitsRow && this.hasLeftEnd()) this.atEnd.set(false);
      if (last !== before) this.awaitsRow = false;
    });
    // At once: a list that is shorter now scrolls by itself, which is not to be taken for the reader.
    afterRenderEffect(() => {
      drawn.rows();
      untracked(() => this.restore());
    });
    return drawn;
  }

  scrollToBottom({ awaitsRow = false } = {}): void {
    this.awaitsRow = awaitsRow;
    this.atEnd.set(true);
    this.restore();
  }

  /** The list, the room for it or what stands above it has changed. */
  restore(): void {
    const { scroller } = this;
    // A covered screen has no measures.
    if (!scroller?.clientHeight) return;
    if (this.atEnd()) scroller.scrollTop = scroller.scrollHeight;
    else this.keepRow(scroller);
    // The end may have come to the reader, as where the keyboard closes.
    if (isNearEnd(scroller)) this.atEnd.set(true);
    this.note(scroller);
  }

  /** The reader has scrolled. */
  private follow(): void {
    const { scroller, drawn } = this;
    if (!scroller?.clientHeight || scroller.scrollTop === this.place.scrollTop) return;
    this.keepRow(scroller);
    this.atEnd.set(isNearEnd(scroller));
    this.note(scroller);
    if (!drawn || drawn.hasFirst() || scroller.scrollTop > scroller.clientHeight) return;
    drawn.goBack();
    this.changes.detectChanges();
    this.restore();
  }

  private hasLeftEnd(): boolean {
    const { scroller, place } = this;
    return !!scroller?.clientHeight && scroller.scrollTop < place.scrollTop && !isNearEnd(scroller);
  }

  /** Moves the list as far as the reader's row has moved in it. */
  private keepRow(scroller: HTMLElement): void {
    const kept = this.place.rows.find(({ row }) => row.isConnected);
    const shift = kept ? bottomOf(kept.row) - kept.bottom : 0;
    if (shift !== 0) scroller.scrollTop += shift;
  }

  private note(scroller: HTMLElement): void {
    const { scrollTop } = scroller;
    const rows = [...this.list.getElementsByTagName('article')];
    // They stand in order: few of a long list need to be measured at each step.
    let first = 0;
    for (let end = rows.length; first < end;) {
      const middle = (first + end) >> 1;
      if (bottomOf(rows[middle]) > scrollTop) end = middle;
      else first = middle + 1;
    }
    this.place = { scrollTop, rows: rows.slice(first, first + 5).map((row) => ({ row, bottom: bottomOf(row) })) };
  }
}

function isNearEnd({ clientHeight, scrollHeight, scrollTop }: HTMLElement): boolean {
  return scrollHeight - clientHeight - scrollTop < near;
}

function bottomOf({ offsetTop, offsetHeight }: HTMLElement): number {
  return offsetTop + offsetHeight;
}
