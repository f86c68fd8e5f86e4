import type { JobReference } from '../../src/records/chat/group-tracking.ts';
import { store } from './world.ts';

/** The key of the oldest reference, to which the first aid class is linked. */
export const firstAidReference = 9101;

const purposes = [
  ...['First aid training', 'Stock taking', 'Trade fair', 'Shelf audit', 'ဖောက်သည် စစ်တမ်း', 'Fire drill'],
  ...['Store opening', 'Product launch', 'Year-end closing', 'Network upgrade', 'Staff induction', 'Van service'],
];

/** The tenant's references, the newest first. */
export const jobs = store((): JobReference[] =>
  purposes
    .map((t2, index) => ({
      syskey: firstAidReference + index,
      t1: `REF-${101 + index}`,
      t2,
      t3: index % 4 === 3 ? '' : `PRJ-${20 + (index % 3)}`,
    }))
    .reverse(),
);
