import { afterNextRender, computed, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** How far above and below the screen a block still counts as near, in heights of the screen. */
const reach = 5;

/**
 * A block of rows in a list of thousands whose heights differ. Its template draws the rows only while it `isNear` the
 * screen; far from it the block keeps their room.
 */
@Directive({ selector: '[nearView]', exportAs: 'nearView', host: { '[style.height.px]': 'room()' } })
export class NearView {
  protected readonly room = signal<number | undefined>(undefined);
  readonly isNear = computed(() => this.room() === undefined);

  constructor() {
    const block = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const owner = inject(DestroyRef);
    afterNextRender(async () => {
      const root = await block.closest('ion-content')?.getScrollElement();
      if (owner.destroyed) return;
      const view = new IntersectionObserver((seen) => this.follow(seen.at(-1)!), {
        root,
        rootMargin: `${reach * 100}% 0px`,
      });
      view.observe(block);
      owner.onDestroy(() => view.disconnect());
    });
  }

  private follow({ isIntersecting, boundingClientRect: { height } }: IntersectionObserverEntry): void {
    // Behind another screen the block has no height, and stays as it is.
    if (height) this.room.set(isIntersecting ? undefined : height);
  }
}
