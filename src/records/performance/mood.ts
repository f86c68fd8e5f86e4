import { number, record, text } from '../reader.ts';

/** A mood that the tenant offers: the base name of its picture, and its label. */
export const emojiType = record({ syskey: number, t1: text, t2: text });
export type EmojiType = ReturnType<typeof emojiType>;

/** How often a mood was recorded. */
export const emojiCount = record({
  /** The mood's key on the scale. */
  t2: text,
  /** The count. */
  t3: number,
  /** 1 in the day, 2 in the month. */
  n3: number,
});
