import { asItCame, flag, having, list, number, optional, type Reader, record, text } from '../reader.ts';

/** A member of a conversation. */
export const chatMember = record({
  /** Their chat key. */
  syskey: number,
  /** Their sign-in id: a phone number or an e-mail address. */
  t1: text,
  /** Their name. */
  t2: text,
  /** File name of their photo. */
  t18: text,
  /** The key that the attendance of a group knows them by. */
  n7: number,
});
export type ChatMember = ReturnType<typeof chatMember>;

/** The people whom a push names: their chat keys in `t6` and their names in `t7`, each followed by a comma. */
export function pushedMembers({ t6, t7 }: { t6: number | string; t7: string }): ChatMember[] {
  const [keys, names] = [String(t6), t7].map((text) => text.split(',').slice(0, -1));
  return keys.map((syskey, index) => chatMember({ syskey, t2: names[index] }));
}

/** The file name of a member's photo; empty for the name that the chat server gives to those who have none. */
export function memberPhoto({ t18 }: Pick<ChatMember, 't18'>): string {
  return t18 === 'user-icon.png' ? '' : t18;
}

/** A conversation as the chat server lists it. */
export const chatChannel = record({
  /** Its key; 0 for one between two people that has no message yet. */
  channelkey: number,
  /** The other person's chat key; 0 in a group. */
  syskey: number,
  /** The group's name, or the other person's. */
  t2: text,
  /** The text of the last message, its sender's chat key, its time as it shows and its day as "yyyyMMdd". */
  t3: text,
  t4: number,
  t8: text,
  modifiedDate: text,
  /** The chat key of the group's admin; empty when it has none. */
  t15: text,
  /** File name of the other person's photo. */
  t18: text,
  /** 1 hides the name in the list. */
  t20: number,
  /** How many of its messages the user has not read. */
  n5: number,
  /** 1 for a group. */
  group: number,
  /** The server's own mark of a group, which the group operations send back. */
  isGroup: optional(number),
  /** 1 for a group that is tied to a place, where its members check in. */
  isClassGroup: number,
  /** 0 while a class is active, 1 while it is not. */
  isClassActive: number,
  /** The chat keys of a class's instructors. */
  instructor: list(number),
  /** The members, the user among them; missing for a contact, whose conversation is found by the two chat keys. */
  person: optional(list(chatMember)),
});
export type ChatChannel = ReturnType<typeof chatChannel>;

/** Whether a conversation is a group. One of two people, or of the user alone, is one when it was founded as that. */
export function isGroup({ person = [], group }: Pick<ChatChannel, 'person' | 'group'>): boolean {
  return person.length > 2 || (person.length > 0 && group === 1);
}

/** The chat key of a group's admin; empty when it has none. */
export function adminOf({ t15 }: Pick<ChatChannel, 't15'>): string {
  const admin = t15.trim();
  return admin === '0' ? '' : admin;
}

export function isAdminOf(group: Pick<ChatChannel, 't15'>, chatKey: number): boolean {
  return adminOf(group) === String(chatKey);
}

/** A group without an admin is in the hands of its members. */
export function mayManage(group: Pick<ChatChannel, 't15'>, chatKey: number): boolean {
  return !adminOf(group) || isAdminOf(group, chatKey);
}

/** Somebody who is registered for chat, as the tenant server lists them. */
export const chatContact = record({
  /** Their chat key. */
  syskey: number,
  /** Their phone number, name, position and department. */
  t1: text,
  t2: text,
  t10: text,
  t11: text,
  /** File name of their photo. */
  t18: text,
});
export type ChatContact = ReturnType<typeof chatContact>;

/** An employee who could be registered for chat: their ID, name, phone number and photo. */
export const companyContact = record({ t1: text, t2: text, t3: text, t19: text });
export type CompanyContact = ReturnType<typeof companyContact>;

/** What the tenant server knows of a group: its type and its place. */
export const groupReference = record({
  syskey: number,
  /** The key of its reference; 0 for none. */
  n3: number,
  /** 0 for a plain group, more for a class. */
  n4: number,
  /** The place: its name, latitude, longitude, allowance in degrees and key. */
  t3: text,
  n6: number,
  n7: number,
  n8: number,
  n9: number,
});
export type GroupReference = ReturnType<typeof groupReference>;

/** What a message is, by its `t20`. Every other value is a text, with or without a file. */
export const messageKinds = { checkIn: 2, timeIn: 3, timeOut: 4 } as const;

/** One member's reaction to a message. */
const reaction = record({
  /** Its code; 0 when it was withdrawn. */
  emojistatus: number,
  /** The member's chat key. */
  usersyskey: number,
});
export type Reaction = ReturnType<typeof reaction>;

/** A message as the chat server stores it and tells of it. */
export const chatMessage = record({
  /** Its key, higher for a later message; 0 until it is stored. */
  syskey: number,
  /** The key of its conversation. */
  channelKey: number,
  /** The text; the stored name of a document; what a check-in was for. */
  t2: text,
  /** The stored name of a photo. */
  t3: text,
  /** The sign-in id of somebody who has checked in, or timed in or out. */
  t4: text,
  /** The sender's chat key. */
  t5: number,
  /** Whom it is for: the other person's chat key, or the group's name. */
  t6: text,
  /** The day as "yyyyMMdd", and the time as it shows. */
  t7: text,
  t8: text,
  /** The sender's name. */
  t10: text,
  /** The stored names of a voice recording and of a video. */
  t13: text,
  t14: text,
  /** A place: its name, "&", latitude, comma and longitude. */
  t16: text,
  /** File name of the sender's photo. */
  t18: text,
  /** One of `messageKinds`. */
  t20: number,
  /** The length of the recording in seconds; -1 when there is none, or nobody knows. */
  t21: number,
  /** 0 for a message that shows as its sender's own. */
  n1: number,
  /** How many have reacted. */
  n2: number,
  emojiData: record({ data: list(reaction) }),
});
export type ChatMessage = ReturnType<typeof chatMessage>;

/**
 * A reply that lists something. One that neither lists anything nor says that all is well is no answer. Without a `state`
 * null is an empty list, unless words stand beside it.
 */
export function chatRows<R>(row: Reader<R>) {
  return having(record({ state: optional(flag), msgDesc: text, data: list(row) }), (reply) => {
    const { state, msgDesc } = reply;
    const { data } = asItCame(reply) as { data?: unknown };
    return state || (data === null ? state === undefined && !msgDesc : data !== undefined);
  });
}

/** The live event of a message. */
export const chatMessages = record({ data: list(chatMessage) });

/** Somebody who has seen a message, with the file name of their photo. */
export const seenMember = record({ username: text, image: text });
export type SeenMember = ReturnType<typeof seenMember>;

/** Somebody who has reacted to a message: `t20` is the code of their reaction. */
export const reactingMember = record({ t1: text, t2: text, t18: text, t20: number });
