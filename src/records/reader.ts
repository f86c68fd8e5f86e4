/*
 * The servers are loose: a key comes as 12 or "12", a text as null or not at all, a list as a bare record or an empty
 * text. A reader gives a value the type that it is declared with. It refuses nothing, and reading twice changes nothing.
 */

export interface Reader<T> {
  (value: unknown): T;
  /** Whether a value can be a whole reply of this kind; one that can't is a failure of its request. */
  fits(value: unknown): boolean;
  /** Whether one of the lists that are read from a reply's fields is there, perhaps an empty one: then it is no refusal. */
  bringsList(value: unknown): boolean;
}

/** The fields of a record, each with its reader. */
export type Fields = Record<string, Reader<unknown>>;

type Optional<F extends Fields> = { [K in keyof F]: undefined extends ReturnType<F[K]> ? K : never }[keyof F];
type Flat<T> = { [K in keyof T]: T[K] };

/** What a record with the given fields is read as. */
export type Read<F extends Fields> = Flat<
  { [K in Exclude<keyof F, Optional<F>>]: ReturnType<F[K]> } & { [K in Optional<F>]?: ReturnType<F[K]> }
>;

export interface RecordReader<F extends Fields> extends Reader<Read<F>> {
  /** For a record that has these fields and more. */
  readonly fields: F;
}

const originals = new WeakMap<object, object>();

/** A text, or a number, in what a server sends. */
const token = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\d.eE+-]*/g;

/** Reads JSON. A key that a number can't hold becomes a text, also where its server sends it as a number. */
export function parseJson(json: string): unknown {
  const hasLongNumbers = /[:,[]\s*-?\d{16}/.test(json);
  return JSON.parse(
    hasLongNumbers ? json.replace(token, (part) => (part[0] === '"' || holds(part) ? part : `"${part}"`)) : json,
  );
}

/** Makes a reader for what the others don't cover. */
export function reader<T>(
  read: (value: unknown) => T,
  fits: (value: unknown) => boolean = isGiven,
  bringsList: (value: unknown) => boolean = () => false,
): Reader<T> {
  return Object.assign((value: unknown) => read(value), { fits, bringsList });
}

/** A text; empty when there is none. */
export const text = reader((value) => (isPlain(value) ? String(value) : ''), isPlain);

/**
 * A number; 0 when there is none. A key of more digits than a number can hold stays the text that it is, and goes back
 * digit for digit. It is declared as a number all the same: keys are compared and handed on, never calculated with.
 */
export const number = reader((value) => {
  if (!isNumber(value)) return 0;
  return holds(value) ? Number(value) : (String(value).trim() as unknown as number);
}, isNumber);

/** A key that is only handed on, and so stays the number or the text that it is. */
export const key = reader((value) => (typeof value === 'number' ? value : text(value)), text.fits);

/** True only when the server says so: true, 1, or one of them as a text. */
export const flag = reader(
  (value) => /^(true|1)$/i.test(text(value)),
  (value) => /^(true|false|1|0)$/i.test(text(value)),
);

/** A flag that is a whole reply: all but a yes is a no, and only a page is no answer. */
export const answeredFlag = reader(flag, (value) => !/^\s*</.test(text(value)));

/** Whatever came, also nothing: for what the app only hands on, and for replies that say nothing. */
export const anything = reader<unknown>(
  (value) => value,
  () => true,
);

/** One of a few codes, whether it comes as a number or as a text; `otherwise` for every other value. */
export function oneOf<const C extends string | number, const O = C>(codes: readonly C[], otherwise: O): Reader<C | O> {
  return reader((value) => codes.find((code) => String(code) === text(value)) ?? otherwise, isPlain);
}

/** A field whose absence means something. It is absent too when it holds nothing that its reader could read. */
export function optional<T>(read: Reader<T>): Reader<T | undefined> {
  return reader(
    (value) => (read.fits(value) ? read(value) : undefined),
    () => true,
    read.bringsList,
  );
}

/** A list, of which a single entry may come bare, and none as a blank text, an empty record or not at all. */
export function list<T>(entry: Reader<T>): Reader<T[]> {
  const isEntry = (value: unknown) =>
    entry.fits(value) && (isRecord(value) ? Object.keys(value).length > 0 : !isBlank(value));
  return reader(
    (value) => (Array.isArray(value) ? value.filter(isGiven) : [value].filter(isEntry)).map(entry),
    (value) => Array.isArray(value) || isBlank(value) || entry.fits(value),
  );
}

/** A record. Fields that are not named here stay as they came. */
export function record<F extends Fields>(fields: F): RecordReader<F> {
  const named = Object.entries(fields);
  const read = (value: unknown) => {
    const came = isRecord(value) ? value : {};
    // A release copies what is spread field by field, which takes a third of the time of reading a long list.
    const result: Record<string, unknown> = Object.assign({}, came);
    for (const [name, field] of named) {
      const content = field(came[name]);
      if (content === came[name]) continue;
      if (content === undefined) delete result[name];
      else result[name] = content;
    }
    originals.set(result, originals.get(came) ?? came);
    return result as Read<F>;
  };
  // Only a list is one also when it is read from a blank.
  const isList = (field: Reader<unknown>) => Array.isArray(field(''));
  const bringsList = (value: unknown) =>
    isRecord(value) &&
    named.some(([name, field]) => isGiven(value[name]) && (isList(field) || field.bringsList(value[name])));
  return Object.assign(reader(read, isRecord, bringsList), { fields });
}

/** A reply that is of no use without something in it: one that lacks it is a failure of its request. */
export function having<T>(read: Reader<T>, hasIt: (reply: T) => boolean): Reader<T> {
  return reader(read, (value) => read.fits(value) && hasIt(read(value)), read.bringsList);
}

/** A reply whose false `state` is an answer like any other: words beside what it is to bring don't make it a refusal. */
export function inAnyState<T>(read: Reader<T>): Reader<T> {
  return reader(read, read.fits, read.fits);
}

/**
 * A record as its server sent it, to go back unchanged. It wants the record itself: a copy, also a stored one, goes back
 * as it was read, with 0 or an empty text where the server had nothing.
 */
export function asItCame(read: object): object {
  return originals.get(read) ?? read;
}

function isGiven(value: unknown): boolean {
  return value !== null && value !== undefined;
}

function isPlain(value: unknown): boolean {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';
}

function isBlank(value: unknown): boolean {
  return typeof value === 'string' && value.trim() === '';
}

function isNumber(value: unknown): boolean {
  return isPlain(value) && !isBlank(value) && Number.isFinite(Number(value));
}

/** Whether a number has room for every digit. What has a fraction is no key. */
function holds(value: unknown): boolean {
  return Number.isSafeInteger(Number(value)) || !/^\s*-?\d+\s*$/.test(String(value));
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
