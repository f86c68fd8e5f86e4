import {
  afterNextRender,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Service,
  signal,
  untracked,
} from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from '@/platform/network/network';
import { Today } from '@/providers/today';

/** How long the app is away until what its screens tell of now has grown old: taking a photo takes less. */
const longAbsence = 5 * 60_000;

/** The moments at which an open screen counts as opened anew: a return after some minutes, and a new day. */
@Service()
class Reopenings {
  private readonly returns = signal(0);
  private readonly today = inject(Today).day;
  /** Another value after each of them. A return on another day is one. */
  readonly latest = computed(() => `${this.today()} ${this.returns()}`);

  constructor() {
    const appLife = inject(AppLife);
    let left = Date.now();
    appLife.onPause(() => (left = Date.now()));
    appLife.onResume(() => Date.now() - left >= longAbsence && this.returns.update((count) => count + 1));
  }
}

interface Entry {
  /** Whether the screen asks by itself whenever its user comes back to it: it does not ask twice then. */
  asksAtEntry?: () => boolean | undefined;
}

/**
 * Has a screen, or a part of it, ask anew for what it tells of now, as if it were opened: when its user returns after some
 * minutes, and when a day begins. One that is covered then asks as its user comes back to it. What asks must leave what the
 * user has typed, chosen or scrolled to, and not speak of a failure; what a form is filled in from stays as it is.
 */
export function onReopening(ask: () => unknown, { asksAtEntry = () => false }: Entry = {}): void {
  const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const owner = inject(DestroyRef);
  const { latest } = inject(Reopenings);
  const { online } = inject(NetworkProvider);
  const isInView = signal(false);
  const view = new IntersectionObserver((seen) => isInView.set(seen.at(-1)!.isIntersecting));
  owner.onDestroy(() => view.disconnect());
  afterNextRender(() => view.observe(boxOf(part)));

  let asked = latest();
  let hadNetwork = true;
  effect(() => {
    const [wanted, inView, isOnline] = [latest(), isInView(), online()];
    if (wanted === asked && (hadNetwork || !isOnline)) return;
    if (!inView && !untracked(asksAtEntry)) return;
    asked = wanted;
    hadNetwork = isOnline;
    if (inView) untracked(ask);
  });
}

/** A part without a box of its own is where its parent is. */
function boxOf(part: HTMLElement): HTMLElement {
  return getComputedStyle(part).display === 'contents' ? boxOf(part.parentElement!) : part;
}
