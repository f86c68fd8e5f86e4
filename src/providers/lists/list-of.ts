/** The records of a server's list: a single one may come bare, and none as a blank text or not at all. */
export function listOf<R>(list: R | R[] | '' | null | undefined): R[] {
  return !list || list === ' ' ? [] : ([list] as R[][]).flat();
}
