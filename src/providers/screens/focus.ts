/** What holds the focus until it is answered. */
const questions = 'ion-action-sheet, ion-alert, ion-modal, ion-popover';

/**
 * Takes the focus along from screen to screen: to the title of a new one, so that a screen reader says where the user is,
 * and on the way back to what they had pressed.
 */
export function leadFocus(stack: HTMLElement): void {
  const pressed = new WeakMap<Element, HTMLElement>();

  stack.addEventListener('ionNavWillChange', () => {
    const screen = [...stack.children].find((open) => open.contains(document.activeElement));
    const focused = screen && focusedElement();
    // A text field would bring the keyboard back, unasked.
    if (focused?.matches('button, a')) pressed.set(screen!, focused);
  });

  stack.addEventListener('ionNavDidChange', () => {
    const screen = stack.lastElementChild;
    const focused = document.activeElement;
    if (!screen || screen.contains(focused) || focused?.closest(questions)) return;
    const known = pressed.get(screen);
    const title = screen.querySelector<HTMLElement>('h1, [role="heading"][aria-level="1"]');
    if (title) title.tabIndex = -1;
    (known?.isConnected ? known : title)?.focus({ preventScroll: true });
  });
}

/** The focused element itself, not the component that it is drawn by. */
function focusedElement(): HTMLElement {
  let focused = document.activeElement!;
  while (focused.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement;
  return focused as HTMLElement;
}
