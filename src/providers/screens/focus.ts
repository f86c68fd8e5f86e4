import { breath } from '@/platform/breath';

/** What lies over a screen and holds the focus itself. */
const covers = 'ion-action-sheet, ion-alert, ion-menu.show-menu, ion-modal, ion-popover';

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
    const control = path.find((element) => element.matches?.('button, a, [readonly]'));
    if (screen && control) pressed.set(screen, control);
  };

  const lead = ({ target }: Event) => {
    const screen = stack.lastElementChild;
    const focused = document.activeElement;
    const cover = focused?.closest(covers);
    if (!screen || screen.contains(focused) || (cover && cover !== target)) return;
    const known = pressed.get(screen);
    const title = screen.querySelector<HTMLElement>('h1, [role="heading"][aria-level="1"]');
    if (title) title.tabIndex = -1;
    (known?.isConnected && !known.matches(':disabled') ? known : title)?.focus({ preventScroll: true });
  };

  stack.addEventListener('click', press, { capture: true });
  // To focus something is to lay the screen out: it is drawn first.
  stack.addEventListener('ionNavDidChange', (change) => void breath().then(() => lead(change)));
  for (const end of ['ionDidClose', 'ionModalDidDismiss']) stack.parentElement!.addEventListener(end, lead);
}
