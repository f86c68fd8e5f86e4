import { dayAs, timeAt } from '@/providers/texts/time-texts';
import type { ChatMessage } from '@/records/chat/chat';
import { typedText } from './words';

/** The `send` of a message that the server has not stored. */
export const failed = '123';

/** A message as a conversation holds it. */
export interface HeldMessage extends ChatMessage {
  /** Its key; below 0 while it has none. */
  id: number;
  /** True once the server has stored it, false while it is on its way. */
  send: boolean | typeof failed;
  /** For one without a key: the latest key that was known when it was sent. */
  after?: number;
}

/** What the user puts into a message. */
export type Content = Pick<ChatMessage, 't2' | 't3' | 't13' | 't14' | 't21'>;

/** Takes up a message that the server has stored. It may have doubled the apostrophes in a photo's name. */
export function held(message: ChatMessage): HeldMessage {
  const { syskey, t3, t13, t14 } = message;
  return { ...message, id: syskey, send: true, t3: t3.replaceAll("''", "'").trim(), t13: t13.trim(), t14: t14.trim() };
}

/** Stored messages as they show: each once, the last of those with one key, and the oldest first. */
export function inOrder(messages: HeldMessage[]): HeldMessage[] {
  const byKey = new Map(messages.map((message) => [message.syskey, message]));
  return [...byKey.values()].sort((one, other) => +one.t7 - +other.t7 || one.syskey - other.syskey);
}

export function sameContent(one: Content, other: Content): boolean {
  const content = ({ t2, t3, t13, t14 }: Content) => JSON.stringify([typedText(t2).trim(), t3, t13, t14]);
  return content(one) === content(other);
}

/** Whether a waiting message is this stored one. Where no key was known to go by, one of an earlier day is not. */
export function isStoredAs(waiting: HeldMessage, stored: HeldMessage): boolean {
  const isLater = waiting.after ? stored.syskey > waiting.after : stored.t7 >= waiting.t7;
  return isLater && stored.t5 === waiting.t5 && sameContent(stored, waiting);
}

/** A message's day as it stands over the messages of that day: "Nov 05, 2020". */
export function dayLabel(t7: string): string {
  return dayAs(t7, 'MMM dd, yyyy');
}

/** The length of a recording, or a place in it, as "mm:ss". */
export function clock(seconds: number): string {
  return timeAt(Math.floor(Math.max(0, seconds)) % 3600);
}
