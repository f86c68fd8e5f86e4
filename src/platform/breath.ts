/** How long a frame may take to come. While the app is not seen, none does. */
const patience = 100;

/**
 * Parts two pieces of work that each hold up a cheap phone: in between, the screen is drawn and answers the finger.
 */
export function breath(): Promise<void> {
  return new Promise((goOn) => {
    const late = setTimeout(goOn, patience);
    requestAnimationFrame(() => {
      clearTimeout(late);
      setTimeout(goOn);
    });
  });
}
