/**
 * What a form holds of a stored record, on top of the record as it is `now`: fields that the user has not touched follow
 * whoever has changed them meanwhile.
 */
export function touched<R, V extends object>(
  entered: V,
  valuesOf: (record: R) => V,
  { stored, now }: { stored?: R; now?: R },
): V {
  if (!stored || !now) return entered;
  const [opened, current] = [valuesOf(stored), valuesOf(now)];
  const isSame = (name: keyof V) => JSON.stringify(entered[name]) === JSON.stringify(opened[name]);
  const names = Object.keys(entered) as (keyof V)[];
  return Object.fromEntries(names.map((name) => [name, (isSame(name) ? current : entered)[name]])) as V;
}
