/** The records of a server's list: a single one may come bare, and none as an empty text or not at all. */
export function listOf<R>(list: R | R[] | '' | null | undefined): R[] {
  return ([list || []] as R[][]).flat();
}
