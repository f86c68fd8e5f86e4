import { MAX_LENGTH, metadata, type SchemaPath } from '@angular/forms/signals';

/** Ends typing at a length. A stored text that is longer can still be saved: Angular's `maxLength` would refuse it. */
export function limit(field: SchemaPath<string>, length: number | (() => number | undefined)): void {
  metadata(field, MAX_LENGTH, typeof length === 'number' ? () => length : length);
}
