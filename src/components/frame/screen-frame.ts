import { NgComponentOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';
import { resource } from '@/providers/resource';
import { Navigation, type ScreenName } from '@/providers/screens/navigation';

type Hearing = Partial<Record<`ionView${'Will' | 'Did'}${'Enter' | 'Leave'}`, () => unknown>>;

/** Whether the screen that asks is drawn as a part of another one, which has the title bar then. */
export function isFramed(): boolean {
  return inject(ScreenFrame, { optional: true }) !== null;
}

/**
 * Draws a screen, by its name, as a part of another one: the content of a tab. Like a screen on the stack, it hears
 * `ionViewWillEnter` and the others whenever it comes into view and goes out of it.
 */
@Component({
  selector: 'app-screen-frame',
  imports: [NgComponentOutlet],
  template: `
    @if (screen.value(); as component) {
      <ng-container [ngComponentOutlet]="component" [ngComponentOutletInputs]="params()" />
    }
  `,
  styles: `
    app-screen-frame:not([hidden]),
    app-screen-frame > * {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  // The screen inside takes part in the layout.
  encapsulation: ViewEncapsulation.None,
  host: { '[hidden]': '!active()' },
})
export class ScreenFrame {
  private readonly navigation = inject(Navigation);

  readonly name = input.required<ScreenName>();
  /** The inputs of the screen. */
  readonly params = input<Record<string, unknown>>();
  /** False while another tab is in front: the screen stays as it is, out of sight. */
  readonly active = input(true);

  protected readonly screen = resource({
    params: () => this.name(),
    loader: ({ params }) => this.navigation.component(params),
  });

  private readonly outlet = viewChild(NgComponentOutlet);
  private readonly isCovered = signal(false);
  private readonly isInView = computed(() => this.active() && !this.isCovered());

  constructor() {
    const frame = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    merge(...['ionViewWillEnter', 'ionViewWillLeave'].map((name) => fromEvent(document, name, { capture: true })))
      .pipe(takeUntilDestroyed())
      .subscribe(({ target, type }) => {
        if ((target as Node).contains(frame)) this.isCovered.set(type === 'ionViewWillLeave');
      });

    afterRenderEffect((onCleanup) => {
      const screen = this.screen.value() && (this.outlet()?.componentInstance as Hearing | undefined);
      if (!screen || !this.isInView()) return;
      tell(screen, 'Enter');
      onCleanup(() => tell(screen, 'Leave'));
    });
  }
}

function tell(screen: Hearing, move: 'Enter' | 'Leave'): void {
  untracked(() => {
    screen[`ionViewWill${move}`]?.();
    screen[`ionViewDid${move}`]?.();
  });
}
