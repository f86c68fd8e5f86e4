/** Scrolls to the end of the open screen, again and again as a finger does, until what should follow has come true. */
export function scrollToEnd(until: () => void) {
  return vi.waitFor(
    async () => {
      const [content] = [...document.querySelectorAll('ion-content')].slice(-1);
      await content.scrollToTop(100);
      await content.scrollToBottom();
      until();
    },
    { timeout: 10_000 },
  );
}
