import type { Reply } from '@sandbox/sandbox';

/** A reply as a loose server sends it: numbers as texts, single records bare, empty lists as "", empty texts as null. */
export function loose(value: Reply): Reply {
  if (typeof value === 'number') return String(value);
  if (value === '') return null;
  if (typeof value !== 'object' || value === null || value instanceof Blob) return value;
  if (!Array.isArray(value))
    return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, loose(field)]));
  if (value.length === 0) return '';
  const isSingleRecord = value.length === 1 && typeof value[0] === 'object' && !Array.isArray(value[0]);
  return isSingleRecord ? loose(value[0]) : value.map(loose);
}
