/**
 * A pause before something is asked again, up to a quarter shorter than the given one. Phones that have lost a server at the
 * same moment would otherwise all come back to it at the same moment, again and again.
 */
export function scattered(pause: number): number {
  return pause * (1 - Math.random() / 4);
}
