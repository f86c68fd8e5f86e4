import { number, optional, record, text } from '../reader.ts';

/** A regulation of the tenant, or a personal document of the user. */
export const orderDocument = record({
  orderTitle: text,
  /** "yyyyMMdd"; may be empty. */
  orderDate: text,
  /** The name of its file. */
  t8: text,
  /** The length of that file in bytes, which the phone adds once the file store has told it. */
  orgsize: optional(number),
});
export type OrderDocument = ReturnType<typeof orderDocument>;

export const warningLetter = record({ filename: text });

/** Something else that the tenant has published. */
export const publicDocument = record({
  /** The title, and what stands after it. */
  t1: text,
  t14: text,
  /** The names of its files, joined by "||". */
  t19: text,
});
export type PublicDocument = ReturnType<typeof publicDocument>;

/** One file of such a document. */
export const publicDocumentFile = record({ filename: text, t1: text, t14: text });
export type PublicDocumentFile = ReturnType<typeof publicDocumentFile>;
