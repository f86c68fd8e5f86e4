interface Named {
  id: string;
  name: string;
}

/** The names of people, with their IDs behind those that several of them have. */
export function toldApart(people: readonly Named[]): string[] {
  const namesakes = new Set(namesakesAmong(people));
  return people.map((person) => (namesakes.has(person) ? `${shown(person.name)} (${person.id})` : person.name));
}

/** Those whose name somebody or something else has, too. Without an ID nothing can tell them apart. */
export function namesakesAmong<T extends Named>(all: readonly T[]): T[] {
  const bearers = new Map<string, Set<string>>();
  for (const { id, name } of all) bearers.set(shown(name), (bearers.get(shown(name)) ?? new Set()).add(id));
  return all.filter(({ id, name }) => id && bearers.get(shown(name))!.size > 1);
}

/** Blanks alone tell no names apart on a screen. */
function shown(name: string): string {
  return name.trim().replace(/\s+/g, ' ');
}
