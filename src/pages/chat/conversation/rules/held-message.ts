import { documentName } from '@/providers/chat/message-kind';
import type { Unsent } from '@/providers/chat/own-messages';
import { dayAs } from '@/providers/texts/day-as';
import { timeAt } from '@/providers/texts/time-texts';
import { type ChatMessage, chatMessage, messageKinds } from '@/records/chat/chat';

/** The `send` of a message that the server has not stored. */
export const failed = '123';

/** A message as a conversation holds it. */
export interface HeldMessage extends ChatMessage {
  /** Its key; below 0 while it has none. */
  id: number;
  /** True once the server has stored it, false while it is on its way. */
  send: boolean | typeof failed;
  /** Set for one of the user's that the server is not known to have. */
  unsent?: Unsent;
}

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

/** A message of the user's as it shows until it is stored. Of a check-in nothing shows unless it has failed. */
export function unsentAsHeld(unsent: Unsent): HeldMessage[] {
  const { id, isSending, files, body } = unsent;
  const { fields, t7, t8 } = body;
  if (isSending && fields.t20 === messageKinds.checkIn) return [];
  const t2 = files.includes(fields.t2) ? documentName(fields.t2) : fields.t2;
  return [{ ...chatMessage({ ...fields, t2, t7, t8 }), id: -id, send: isSending ? false : failed, unsent }];
}

/** Messages under their days. An unsent one may bring an earlier day back, and what comes behind it the later one. */
export function inDays(messages: HeldMessage[]): { id: string; t7: string; messages: HeldMessage[] }[] {
  const days: ReturnType<typeof inDays> = [];
  for (const message of messages) {
    const { t7, unsent } = message;
    if (t7 !== days.at(-1)?.t7) {
      const id = unsent ? `unsent ${t7}` : t7;
      const isBack = days.some((day) => day.id === id);
      days.push({ id: isBack ? `${id} ${message.id}` : id, t7, messages: [] });
    }
    days.at(-1)!.messages.push(message);
  }
  return days;
}

/** A message's day as it stands over the messages of that day: "Nov 05, 2020". */
export function dayLabel(t7: string): string {
  return dayAs(t7, 'MMM dd, yyyy');
}

/** The length of a recording, or a place in it, as "mm:ss". */
export function clock(seconds: number): string {
  return timeAt(Math.floor(Math.max(0, seconds)) % 3600);
}
