import {
  afterNextRender,
  booleanAttribute,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
} from '@angular/core';
import { GestureController } from '@ionic/angular/gesture-controller';
import { ScreenFrame } from '@/components/frame/screen-frame';
import { type Tab, TabStrip } from '@/components/frame/tab-strip';

/** How far a finger goes sideways to change the tab, in pixels. */
const swipe = 64;

/**
 * A strip of tabs, and the screen of the chosen one in the rest of the page. A tap or a swipe changes the tab. A screen
 * is made when its tab is first chosen, and stays as it is while another one is in front.
 */
@Component({
  selector: 'app-screen-tabs',
  imports: [ScreenFrame, TabStrip],
  template: `
    @if (!stripHidden()) {
      <app-tab-strip [tabs]="tabs()" [(chosen)]="chosen" />
    }
    @for (tab of tabs(); track $index) {
      @if (tab.screen && visited().has($index)) {
        <app-screen-frame
          role="tabpanel"
          [attr.aria-label]="tab.title"
          [name]="tab.screen"
          [params]="tab.params"
          [active]="$index === chosen()"
        />
      }
    }
  `,
  styleUrl: './screen-tabs.css',
  host: { '[class.at-foot]': 'atFoot()' },
})
export class ScreenTabs {
  readonly tabs = input.required<readonly Tab[]>();
  /** The place of the tab that is in front, from 0. */
  readonly chosen = model(0);
  /** Puts the strip at the foot of the page, not under the title bar. */
  readonly atFoot = input(false, { transform: booleanAttribute });
  /** Leaves the whole page to the chosen screen: the strip stands in the title bar, or nowhere. */
  readonly stripHidden = input(false, { transform: booleanAttribute });

  protected readonly visited = linkedSignal<number, ReadonlySet<number>>({
    source: this.chosen,
    computation: (chosen, before) => new Set(before?.value).add(chosen),
  });

  constructor() {
    const gesture = inject(GestureController).create({
      el: inject<ElementRef<HTMLElement>>(ElementRef).nativeElement,
      gestureName: 'tabs',
      // The side menu and a row that slides open come first.
      gesturePriority: 1,
      onEnd: ({ deltaX, deltaY }) => Math.abs(deltaX) > Math.abs(deltaY) && this.swiped(deltaX),
    });
    afterNextRender(() => gesture.enable());
    inject(DestroyRef).onDestroy(() => gesture.destroy());
  }

  private swiped(distance: number): void {
    const next = this.chosen() - Math.sign(distance);
    if (Math.abs(distance) >= swipe && this.tabs()[next]?.screen) this.chosen.set(next);
  }
}
