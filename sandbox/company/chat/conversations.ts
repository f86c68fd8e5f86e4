import { format } from 'date-fns';
import { type ChatChannel, type ChatMember, type ChatMessage, chatMessage } from '../../../src/records/chat/chat.ts';
import type { Person } from '../people.ts';
import { dayText } from '../days.ts';
import { store, type World } from '../world.ts';
import { history } from './history.ts';
import { partners } from './partners.ts';

/** Where a class meets: a registered place, and how many degrees around it count. */
export interface MeetingPlace {
  key: number;
  name: string;
  latitude: number;
  longitude: number;
  allowance: number;
}

/** A conversation of the chat server. People stand in it by their chat keys. */
export interface Conversation {
  key: number;
  /** The name of a group; a conversation between two people has none. */
  name?: string;
  members: number[];
  admin?: number;
  instructors: number[];
  isClass?: boolean;
  /** Set for a class that is switched off. */
  isInactive?: boolean;
  place?: MeetingPlace;
  /** The key of the reference that the tenant has linked it to. */
  reference?: number;
  /** Oldest first. */
  messages: ChatMessage[];
  /** How many messages each member has not read. */
  unread: Map<number, number>;
  /** The key of the latest message that each member has seen. */
  seen: Map<number, number>;
  /** When it began, or got its last message. */
  changed: Date;
}

/** What a conversation begins with. */
export type Founding = Pick<Conversation, 'members'> & Partial<Omit<Conversation, 'messages' | 'unread' | 'seen'>>;

interface Chat {
  conversations: Conversation[];
  /** The last key that was given, to a conversation or to a message: none is given twice. */
  lastKey: number;
}

const chat = store((world): Chat => {
  const filled: Chat = { conversations: [], lastKey: 600 };
  for (const { lines, unreadBy = [], ...founding } of history(world)) {
    const conversation = add(filled, { changed: lines[0]?.at ?? world.now(), ...founding });
    for (const { at, ...fields } of lines) append(world, conversation, { ...fields, syskey: ++filled.lastKey }, at);
    for (const member of conversation.members.filter((key) => !unreadBy.includes(key))) {
      conversation.unread.delete(member);
      conversation.seen.set(member, filled.lastKey);
    }
  }
  return filled;
});

/** Somebody's key on the chat server. */
export function chatKey({ empSK }: Person): number {
  return empSK + 6000;
}

/** Somebody's account on the chat server, by its key. */
export function chatAccount({ company }: World, key: unknown): ChatMember | undefined {
  const person = company.people.find((person) => chatKey(person) === Number(key));
  if (person)
    return { syskey: chatKey(person), t1: person.phone, t2: person.userName, t18: person.t2, n7: person.empSK };
  const partner = partners.find(({ syskey }) => syskey === Number(key));
  return partner && { ...partner, n7: 0 };
}

/** Every conversation. One that is taken out of this list is gone. */
export function conversations(world: World): Conversation[] {
  return chat(world).conversations;
}

export function conversation(world: World, key: unknown): Conversation | undefined {
  return conversations(world).find((conversation) => conversation.key === Number(key));
}

/** The conversations of a member, the one that changed last first. */
export function conversationsOf(world: World, member: unknown): Conversation[] {
  return conversations(world)
    .filter(({ members }) => members.includes(Number(member)))
    .sort((one, other) => +other.changed - +one.changed);
}

/** The conversation between two people, if they have one. */
export function between(world: World, one: number, other: number): Conversation | undefined {
  return conversationsOf(world, one).find(
    ({ name, members }) => name === undefined && (members.find((member) => member !== one) ?? one) === other,
  );
}

export function startConversation(world: World, founding: Founding): Conversation {
  return add(chat(world), { changed: world.now(), ...founding });
}

/** Stores a message of the sender `t5`, and tells every phone that listens to the conversation. */
export function postMessage(world: World, conversation: Conversation, fields: object): ChatMessage {
  const message = append(world, conversation, { ...fields, syskey: ++chat(world).lastKey }, world.now());
  world.live.tell(`channel-${conversation.key}-message`, { data: [structuredClone(message)] });
  return message;
}

/** How many messages somebody has not read, in all their conversations. */
export function unreadMessages(world: World, person: Person): number {
  const key = chatKey(person);
  return conversationsOf(world, key).reduce((sum, { unread }) => sum + (unread.get(key) ?? 0), 0);
}

/** A conversation as it stands in the list of one of its members. */
export function listed(world: World, conversation: Conversation, reader: number): ChatChannel {
  const { key, name, members, admin, instructors, isClass, isInactive, messages, unread, changed } = conversation;
  const person = members.flatMap((member) => chatAccount(world, member) ?? []);
  const other = name === undefined ? (person.find(({ syskey }) => syskey !== reader) ?? person[0]) : undefined;
  const last = messages.at(-1);
  return {
    channelkey: key,
    syskey: other?.syskey ?? 0,
    t2: other?.t2 ?? name ?? '',
    t3: last?.t2 ?? '',
    t4: last?.t5 ?? 0,
    t8: format(changed, 'h:mm a'),
    modifiedDate: dayText(changed),
    t15: String(admin ?? ''),
    t18: other?.t18 ?? '',
    t20: 0,
    n5: unread.get(reader) ?? 0,
    group: other ? 0 : 1,
    isGroup: other ? 0 : 1,
    isClassGroup: isClass ? 1 : 0,
    isClassActive: isInactive ? 1 : 0,
    instructor: [...instructors],
    person,
  };
}

function add(chat: Chat, founding: Founding & { changed: Date }): Conversation {
  const key = founding.key ?? ++chat.lastKey;
  const conversation = { instructors: [], ...founding, key, messages: [], unread: new Map(), seen: new Map() };
  chat.conversations.push(conversation);
  return conversation;
}

function append(world: World, conversation: Conversation, fields: object, at: Date): ChatMessage {
  const { key: channelKey, members, messages, unread, seen } = conversation;
  const message = chatMessage({ t21: -1, ...fields, channelKey, t7: dayText(at), t8: format(at, 'h:mm a') });
  const sender = chatAccount(world, message.t5);
  Object.assign(message, { t10: sender?.t2 ?? '', t18: sender?.t18 ?? '', n2: message.emojiData.data.length });
  messages.push(message);
  conversation.changed = at;
  for (const member of members) unread.set(member, member === message.t5 ? 0 : (unread.get(member) ?? 0) + 1);
  seen.set(message.t5, message.syskey);
  return message;
}
