/** The entries of which one of the given texts holds what was typed, in any case; all of them while that is blank. */
export function matching<T>(entries: readonly T[], typed: string, textsOf: (entry: T) => string[]): readonly T[] {
  return typed.trim() ? entries.filter((entry) => holds(textsOf(entry), typed)) : entries;
}

/** Whether one of the texts holds what was typed, in any case. A blank is searched for as well. */
export function holds(texts: string[], typed: string): boolean {
  const wanted = comparable(typed);
  // The dot that stands before the last sign may still be missing.
  const dotted = wanted.replace(/\u103a$/, '\u1037\u103a');
  const hasIt = (text: string) => text.includes(wanted) || text.includes(dotted);
  // Some stored blanks are double or of a kind that no keyboard types, and look the same.
  return texts.map(comparable).some((text) => hasIt(text) || hasIt(text.replace(/\s+/g, ' ')));
}

/** Two signs of a Myanmar syllable can be stored in either order, and look the same. Some keyboards put an empty sign between. */
function comparable(text: string): string {
  return text.replaceAll('\u200b', '').normalize().toLowerCase();
}
