const signsOfWork =
  'ion-loading, ion-progress-bar[type=indeterminate], ion-skeleton-text, ion-spinner, [aria-busy=true]';

/** All that can be read in the app, with the eyes or a screen reader: texts, labels and what fields hold. */
export function shownTexts(): string[] {
  return [...shown(document.querySelector('ion-app')!)]
    .flatMap((node) =>
      node instanceof Element ? [node.ariaLabel, node.getAttribute('alt'), held(node)] : node.nodeValue,
    )
    .map((text) => text?.replace(/\s+/g, ' ').trim() ?? '')
    .filter(Boolean);
}

/** Whether anything in view shows that the app is at work. */
export function isBusy(): boolean {
  return [...shown(document.querySelector('ion-app')!)].some(
    (node) => node instanceof Element && node.matches(signsOfWork) && isInView(node),
  );
}

function isInView(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();
  return bottom > 0 && top < innerHeight && element.checkVisibility({ opacityProperty: true });
}

function held(element: Element): string | undefined {
  return element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement ? element.value : undefined;
}

/** The elements and texts that are drawn, also those inside Ionic's elements. */
function* shown(node: Node): Generator<Node> {
  if (node instanceof Text) yield node;
  if (!(node instanceof Element) || getComputedStyle(node).display === 'none') return;
  yield node;
  const slotted = node instanceof HTMLSlotElement ? node.assignedNodes() : [];
  for (const child of slotted.length > 0 ? slotted : (node.shadowRoot ?? node).childNodes) yield* shown(child);
}
