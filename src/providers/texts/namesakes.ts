/** The names of people, with their IDs behind those that several of them have. Blanks alone tell no names apart on a screen. */
export function toldApart(people: readonly { id: string; name: string }[]): string[] {
  const shown = (name: string) => name.trim().replace(/\s+/g, ' ');
  const bearers = new Map<string, Set<string>>();
  for (const { id, name } of people) bearers.set(shown(name), (bearers.get(shown(name)) ?? new Set()).add(id));
  return people.map(({ id, name }) => (id && bearers.get(shown(name))!.size > 1 ? `${shown(name)} (${id})` : name));
}
