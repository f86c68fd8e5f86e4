import { key, list, number, record, text } from '../reader.ts';

/** What an employee has noted about an asset of theirs. */
export const assetAssignment = record({
  syskey: number,
  /** The description. */
  t2: text,
  /** The day of the last save, "yyyyMMdd". */
  t3: text,
  /** The names of its photos, each followed by "||". */
  t5: text,
  /** Latitude and longitude as texts of six decimals, or the number 0 without a point. */
  n4: key,
  n5: key,
});
export type AssetAssignment = ReturnType<typeof assetAssignment>;

/** An asset that was issued to an employee. */
export const assetSetup = record({
  syskey: number,
  /** A second key, which its assignment records carry too. */
  n2: key,
  /** The name. */
  t2: text,
  /** A day, "yyyyMMdd"; underscores or nothing for none. */
  t5: text,
  assetCode: text,
  brand: text,
  assetDesc: text,
  issuedByName: text,
  assetAssignmentDataset: record({ datalist: list(assetAssignment) }),
});
export type AssetSetup = ReturnType<typeof assetSetup>;
