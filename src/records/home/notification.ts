import { number, record, text } from '../reader.ts';

/** What a notification is about, and the push that tells of it, by their `notitype`. Others open nothing. */
export const noticeKinds = { chat: 2, approval: 3, attendance: 4 } as const;
export type NoticeKind = (typeof noticeKinds)[keyof typeof noticeKinds];

/** A notification as the tenant server lists it. */
export const notification = record({
  /** Its key. */
  n1: number,
  /** 0 until the user has read it. */
  n2: number,
  t3: text,
  /** The time of day as "HH:mm". */
  t4: text,
  /** The day as "yyyyMMdd". */
  t5: text,
  /** One of `noticeKinds`. */
  notitype: number,
});
export type Notification = ReturnType<typeof notification>;

/** What the sender of a push has put into it. All but the kind is for chat messages. */
export const pushPayload = record({
  /** As in a notification. */
  notitype: number,
  /** The sender's name. */
  title: text,
  /** The conversation's channel key. */
  t1: number,
  /** The sender's chat key. */
  t3: number,
  /** The conversation's name. */
  t4: text,
  /** The members' chat keys and their names, each followed by a comma. */
  t6: text,
  t7: text,
});
export type PushPayload = ReturnType<typeof pushPayload>;
