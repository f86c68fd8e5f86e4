/** The entries of which one of the given texts holds what was typed, in any case; all of them while that is blank. */
export function matching<T>(entries: readonly T[], typed: string, textsOf: (entry: T) => string[]): readonly T[] {
  if (!typed.trim()) return entries;
  const wanted = typed.toLowerCase();
  return entries.filter((entry) => textsOf(entry).some((text) => text.toLowerCase().includes(wanted)));
}
