import { afterNextRender, DestroyRef, Directive, effect, ElementRef, inject, input, output } from '@angular/core';

/** How long a finger rests, in milliseconds, and how far it may stray meanwhile, in pixels. */
const rest = 500;
const stray = 10;

/**
 * Tells of a long press on its element, or of a right click. For keyboards and screen readers it adds a button that does
 * the same: `<div appLongPress="Message options" (longPress)="offer($event)">`.
 */
@Directive({
  selector: '[appLongPress]',
  host: {
    class: 'long-press',
    '(pointerdown)': 'begin($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'cancel()',
    '(pointercancel)': 'cancel()',
    '(pointerleave)': 'cancel()',
    '(keydown)': 'reset()',
    '(contextmenu)': '$event.preventDefault(); fire($event)',
  },
})
export class LongPress {
  /** What the press offers, as the name of its button. Without one there is no button: a tap does the same. */
  readonly appLongPress = input.required<string>();
  /** Its event can place a menu. */
  readonly longPress = output<Event>();

  /** A phone follows a long press with a context menu, a mouse with a click: neither counts again. */
  private hasFired = false;
  private press?: { from: PointerEvent; timer: number };

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const button = Object.assign(document.createElement('button'), { type: 'button', className: 'long-press-button' });
    // Ionic gives the focus back as a question closes: that moves no list.
    button.focus = () => HTMLElement.prototype.focus.call(button, { preventScroll: true });
    effect(() => button.setAttribute('aria-label', this.appLongPress()));
    afterNextRender(() => this.appLongPress() && element.append(button));
    element.addEventListener('click', (event) => this.click(event, event.target === button), { capture: true });
    inject(DestroyRef).onDestroy(() => this.cancel());
  }

  protected begin(from: PointerEvent): void {
    this.reset();
    if (from.isPrimary) this.press = { from, timer: window.setTimeout(() => this.fire(from), rest) };
  }

  protected move({ x, y }: PointerEvent): void {
    if (this.press && Math.hypot(x - this.press.from.x, y - this.press.from.y) > stray) this.cancel();
  }

  protected cancel(): void {
    clearTimeout(this.press?.timer);
    this.press = undefined;
  }

  protected reset(): void {
    this.cancel();
    this.hasFired = false;
  }

  protected fire(event: Event): void {
    this.cancel();
    if (this.hasFired) return;
    this.hasFired = true;
    // A finger that rests takes no focus along: as a question closes, Ionic would scroll back to the button that has it.
    const focused = document.activeElement as HTMLElement | null;
    if (!focused?.matches('input, textarea')) focused?.blur();
    this.longPress.emit(event);
  }

  private click(event: MouseEvent, isButton: boolean): void {
    if (isButton) this.longPress.emit(event);
    if (isButton || (this.hasFired && event.detail > 0)) {
      event.preventDefault();
      event.stopPropagation();
    }
    this.hasFired = false;
  }
}
