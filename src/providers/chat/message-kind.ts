import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import type { Kind } from '@/providers/outbox/kind';
import { answerOf } from '@/providers/servers/answers';
import { ChatServer } from '@/providers/servers/chat-server';
import { type Query, refusable } from '@/providers/servers/request-server';
import { Session, throwIfEnded } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';
import { type ChatChannel, type ChatMessage, chatMessage, chatRows, messageKinds } from '@/records/chat/chat';
import { anything, flag, list, number, optional, record, text } from '@/records/reader';

/** What the chat server takes of a message. What belongs to the session joins as it leaves. */
export interface MessageFields extends Pick<ChatMessage, 't2' | 't3' | 't5' | 't13' | 't14' | 't20'> {
  /** Whom it is for: the other person's chat key, or the group's name. */
  t6: number | string;
  /** The key of the conversation; 0 for one between two people that has no message yet. */
  n20: number;
  isGroup: number;
  groupName: number | string;
}

/** A message of the user's own, as it lies on the phone. */
export interface OwnMessage {
  fields: MessageFields;
  /** The latest key of its conversation when it was written. It does not leave before that is known. */
  after?: number;
  /** When it was written: the day as "yyyyMMdd", and the time as it shows. */
  t7: string;
  t8: string;
  /** The chat keys and the names of those whom a push tells of it. */
  receivers?: { t6: number | string; t7: string };
  /**
   * How its user hears that it was not sent, where that is not as in a conversation, and that nobody knows: older versions
   * have no words for that.
   */
  failure?: { callSite: number; words: string; unknown?: string };
}

const pageSize = 20;

/** The message as it is stored, or why it is not. */
const sendReply = record({ state: optional(flag), msgDesc: text, data: list(chatMessage) });

/** The chat server has answered, and tells of no message: nobody knows what it has done. */
export class NothingStored extends Error {}

/** How a conversation is asked for: by its key, or by the chat keys of the two who write to each other. */
export function conversationQuery(
  { n7: me, sessionID }: UserData,
  { channelkey, syskey }: Pick<ChatChannel, 'channelkey' | 'syskey'>,
): Query {
  return {
    channelGroup: `${syskey}-${me}`,
    syskey,
    channelSyskey: channelkey,
    channelName: `${me}-${syskey}`,
    userSyskey: me,
    sessionID,
  };
}

/** Reads the latest messages of the conversation that a message belongs to. One that had some before is never empty. */
export function latestMessages(): (fields: MessageFields, end: number, hadSome?: boolean) => Promise<ChatMessage[]> {
  const chat = inject(ChatServer);
  const session = inject(Session);
  return async ({ isGroup, t6, n20 }, end, hadSome = false) => {
    const query = conversationQuery(session.user()!, { channelkey: n20, syskey: isGroup ? 0 : number(t6) });
    const asking = { reply: refusable(chatRows(chatMessage)), query, isLook: !hadSome };
    return (await chat.post('serviceChat/getConversationForAll', { start: 0, end }, asking)).data;
  };
}

const storedMedia = record({ fileName: text });

/** Who hears of each message that the server stores, and of what it is seen to hold when one is looked for. */
interface Listener {
  taken(stored: ChatMessage, message: OwnMessage): void;
  arrived(message: OwnMessage, channelKey: number): void;
  seen(rows: readonly ChatMessage[]): void;
}

/** How the user's messages reach the chat server. */
export function messageKind(listener: Listener): Kind<OwnMessage, ChatMessage> {
  const chat = inject(ChatServer);
  const read = latestMessages();
  const session = inject(Session);

  /** The messages of a conversation back to a key, and some before it. */
  const readBack = async (fields: MessageFields, after: number): Promise<ChatMessage[]> => {
    for (let [end, held] = [pageSize, 0]; ; end *= 2) {
      const rows = await read(fields, end, after > 0 || held > 0);
      if (rows.length === held || rows.some(({ syskey }) => syskey <= after)) return rows;
      held = rows.length;
    }
  };

  return {
    name: 'message',
    resends: 'asked',
    keyOf: ({ syskey }) => syskey || undefined,
    isSame: (row, { fields, after = Infinity }) =>
      row.syskey > after && row.t5 === fields.t5 && isIn(row, fields) && isSameContent(row, fields),

    async look({ body, sent, removed }) {
      // What has never left is nowhere, and nothing leaves before its place is known.
      const rows = sent?.after === undefined ? [] : await readBack(body.fields, sent.after);
      if (!removed) listener.seen(rows);
      return rows;
    },

    async send({ body }) {
      const { fields } = body;
      const isEmpty = !fields.t2 && !fields.t3 && !fields.t13 && !fields.t14;
      // Its file was empty, or is gone. A check-in needs no words.
      if (isEmpty && fields.t20 !== messageKinds.checkIn) return { refusal: '' };
      const { state, msgDesc, data } = await chat.change('serviceChat/sendMessage1', fields, { reply: sendReply });
      const stored = data.at(0);
      if (stored?.syskey) {
        listener.taken(stored, body);
        return { key: stored.syskey, row: stored };
      }
      if (state === false) return { refusal: msgDesc };
      throw new NothingStored();
    },

    // The first message of a conversation does not know its key.
    arrived: (message, row) => listener.arrived(message, message.fields.n20 || (row?.channelKey ?? 0)),

    async remove(syskey, { body: { fields, after = 0 } }) {
      const isIt = (row: ChatMessage) => String(row.syskey) === String(syskey);
      const channelKey = fields.n20 || (await readBack(fields, after)).find(isIt)?.channelKey;
      if (!channelKey) return {};
      const question = { t1: fields.t5, syskey, channelKey };
      return answerOf(await chat.change('serviceChat/messageDelete', question, { reply: anything }));
    },

    async upload(file, { body: { fields } }) {
      const { sessionID } = session.user()!;
      const query = { fn: file.name, empSK: fields.t5, sessionID, channelKey: fields.n20 };
      const send = async () => {
        if (fields.t2 !== file.name) {
          const asking = { reply: storedMedia, query: { f: 'chatphoto', ...query } };
          return (await chat.upload('file/fileuploadblob', file, asking)).fileName;
        }
        // The server takes every document as this type, and answers its path.
        const fn = documentName(file.name);
        const document = new File([file], fn, { type: 'application/pdf' });
        const path = await chat.upload('file/mobileupload', document, { reply: text, query: { ...query, fn } });
        return path.trim().split('/').at(-1)!;
      };
      try {
        const name = await send();
        if (!name || /[<>]/.test(name)) throw new Error('The reply names no file');
        return name;
      } catch (failure) {
        throwIfEnded(failure);
        // A message never goes without its file, also when the server refuses that.
        const status = failure instanceof HttpErrorResponse ? failure.status : undefined;
        throw Object.assign(new Error('The file was not uploaded', { cause: failure }), { status });
      }
    },
  };
}

/** Gives a document a name that no other file on the phone has. */
export function namedDocument(file: File): File {
  return new File([file], `${Date.now()}_${file.name}`, { type: file.type });
}

/** The name that a document had before. */
export function documentName(named: string): string {
  return named.replace(/^\d+_/, '');
}

/** Whether a stored message stands in the conversation of one of the user's. */
function isIn({ channelKey, t6 }: ChatMessage, fields: MessageFields): boolean {
  return fields.n20 ? channelKey === fields.n20 : t6 === String(fields.t6);
}

function isSameContent(one: MessageFields | ChatMessage, other: MessageFields | ChatMessage): boolean {
  const content = ({ t2, t3, t13, t14, t20 }: MessageFields | ChatMessage) =>
    JSON.stringify([
      t2.split(/<br>|\s+/).filter(Boolean),
      t3.replaceAll("''", "'").trim(),
      t13.trim(),
      t14.trim(),
      t20,
    ]);
  return content(one) === content(other);
}
