/** The entries of which one of the given texts holds what was typed, in any case; all of them while that is blank. */
export function matching<T>(entries: readonly T[], typed: string, textsOf: (entry: T) => string[]): readonly T[] {
  return typed.trim() ? entries.filter((entry) => holds(textsOf(entry), typed)) : entries;
}

/** Whether one of the texts holds what was typed, in any case. A blank is searched for as well. */
export function holds(texts: string[], typed: string): boolean {
  const wanted = comparable(typed);
  return texts.some((text) => comparable(text).includes(wanted));
}

/** Two signs of a Myanmar syllable can be stored in either order, and look the same. */
function comparable(text: string): string {
  return text.normalize().toLowerCase();
}
