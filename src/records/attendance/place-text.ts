/*
 * The place of a time in or out travels as one text: its name and, where there is a remark, "|" and that remark.
 */

export interface PlaceText {
  name: string;
  remark: string;
}

/** The name of a place that has none, and the type of one that is not registered. */
export const unregistered = 'Unregistered';

/** Stands in place of the time out's name in a record that was voided. */
export const incomplete = 'Incomplete';

/** The remark is everything after the first "|". */
export function splitPlace(text: string): PlaceText {
  const [name, ...remark] = text.split('|');
  return { name, remark: remark.join('|') };
}

/** A "|" in the name would end it, so it becomes a "/". */
export function joinPlace({ name, remark }: PlaceText): string {
  return name.replaceAll('|', '/') + (remark && `|${remark}`);
}
