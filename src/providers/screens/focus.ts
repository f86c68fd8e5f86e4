import { breath } from '@/platform/breath';

/** What lies over a screen and holds the focus itself. */
const covers = 'ion-action-sheet, ion-alert, ion-menu.show-menu, ion-modal, ion-popover';

/** Where a screen reader begins on a new screen. */
export function titleOf(screen: Element): HTMLElement | null {
  return screen.querySelector('h1, [role="heading"][aria-level="1"]');
}

/**
 * Takes the focus along from screen to screen: to the title of a new one, so that a screen reader says where the user is,
 * and on the way back to what they had pressed. So it does when a window or the menu closes and leaves it nowhere.
 */
export function leadFocus(stack: HTMLElement): void {
  const pressed = new WeakMap<Element, HTMLElement>();
  const press = (event: Event) => {
    const path = event.composedPath() as HTMLElement[];
    const screen = [...stack.children].find((open) => path.includes(open as HTMLElement));
    // A text field would bring the keyboard back, unasked.
    const control = path.find((element) => element.matches?.('button, a, :is(input, textarea)[readonly]'));
    if (screen && control) pressed.set(screen, control);
  };

  const lead = ({ target }: Event) => {
    const screen = stack.lastElementChild;
    const focused = document.activeElement;
    const cover = focused?.closest(covers);
    if (!screen || screen.contains(focused) || (cover && cover !== target)) return;
    const title = titleOf(screen);
    if (title) title.tabIndex = -1;
    for (const place of [pressed.get(screen), title]) {
      // No keyboard comes for it, but on an iPhone Ionic would scroll the screen to make room for one.
      place?.setAttribute('data-ionic-skip-scroll-assist', 'true');
      place?.focus({ preventScroll: true });
      // What they had pressed may be gone, disabled or hidden by now.
      if (screen.contains(document.activeElement)) return;
    }
  };

  // What gets the focus counts as well: a button that is gone after its press has handed it on.
  for (const sign of ['click', 'focusin']) stack.addEventListener(sign, press, { capture: true });
  // To focus something is to lay the screen out: it is drawn first.
  const leadOnceDrawn = (change: Event) => void breath().then(() => lead(change));
  stack.addEventListener('ionNavDidChange', leadOnceDrawn);
  // Ionic gives the focus back to where it was, but the screen under a question or a wait may have changed.
  // A window holds it until it has told of its end.
  for (const end of ['ionAlertDidDismiss', 'ionLoadingDidDismiss', 'ionModalDidDismiss'])
    stack.parentElement!.addEventListener(end, leadOnceDrawn);
  stack.parentElement!.addEventListener('ionDidClose', lead);
}
