import {
  afterNextRender,
  afterRenderEffect,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';

/** How many rows are drawn: what a tablet shows, and some more above and below. */
const drawn = 40;
/** By how many rows the drawn part moves at a time. */
const step = 10;

/**
 * A list of thousands of rows that have one height. Its template draws the rows from `first` to `last`, which are those
 * near the screen; the list keeps the room of all others. Where heights differ, `growingList` draws what is scrolled to.
 */
@Directive({
  selector: '[evenRows]',
  exportAs: 'evenRows',
  host: {
    '[style.box-sizing]': '"border-box"',
    '[style.height.rem]': 'evenRows() * rowHeight()',
    '[style.padding-top.rem]': 'first() * rowHeight()',
  },
})
export class EvenRows {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** How many rows there are. */
  readonly evenRows = input.required<number>();
  /** In rem, so that rows grow with the phone's letters. */
  readonly rowHeight = input.required<number>();

  readonly first = signal(0);
  readonly last = computed(() => this.first() + drawn);

  constructor() {
    const left = new AbortController();
    inject(DestroyRef).onDestroy(() => left.abort());
    afterNextRender(async () => {
      const scroller = await this.list.closest('ion-content')!.getScrollElement();
      scroller.addEventListener('scroll', () => this.follow(), { passive: true, signal: left.signal });
    });
    afterRenderEffect({ read: () => void (this.evenRows(), this.follow()) });
  }

  private follow(): void {
    const { top, height } = this.list.getBoundingClientRect();
    // Behind another screen the list has no height, and keeps its place.
    if (!height) return;
    const passed = (-top / height) * this.evenRows();
    this.first.set(Math.max(0, Math.floor(passed / step) * step - step));
  }
}
