interface Versions<R, V> {
  /** The record as the form was opened with it. */
  stored?: R;
  now?: R;
  /** Fields that only make sense together, such as a start and an end: who has touched one means them all. */
  together?: readonly (readonly (keyof V)[])[];
}

/**
 * What a form holds of a stored record, on top of the record as it is `now`: fields that the user has not touched follow
 * whoever has changed them meanwhile.
 */
export type Touched = <R, V extends object>(entered: V, valuesOf: (record: R) => V, versions: Versions<R, V>) => V;

/** For one form, which remembers what it held before: where the record has that by now, it is the user's own change. */
export function touchedFields(): Touched {
  const held = new Map<unknown, object[]>();
  return <R, V extends object>(
    entered: V,
    valuesOf: (record: R) => V,
    { stored, now, together = [] }: Versions<R, V>,
  ) => {
    if (!stored || !now) return entered;
    const earlier = (held.get(stored) ?? []) as V[];
    held.set(stored, [...earlier, entered]);
    const [opened, current] = [valuesOf(stored), valuesOf(now)];
    const isSame = (one: V, other: V, name: keyof V) => JSON.stringify(one[name]) === JSON.stringify(other[name]);
    const isKept = (name: keyof V) =>
      isSame(entered, earlier.find((before) => isSame(before, current, name)) ?? opened, name);
    const isUntouched = (name: keyof V) => (together.find((names) => names.includes(name)) ?? [name]).every(isKept);
    const names = Object.keys(entered) as (keyof V)[];
    return Object.fromEntries(names.map((name) => [name, (isUntouched(name) ? current : entered)[name]])) as V;
  };
}
