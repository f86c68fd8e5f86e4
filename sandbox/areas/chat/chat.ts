/*
 * Answers the chat requests out of the world's conversations. Four tables of handlers, keyed by
 * request path, are merged into one. Handlers that act for the person with the session look things
 * up through `joined` and `readable`, which search that person's own conversations, so the key of
 * a foreign conversation or message finds nothing. Edits, deletions, reactions and seen marks are
 * made on the found objects themselves. Uploads go into the world's `files` under the same folder
 * that the download answer puts into its addresses.
 */
import {
  between,
  chatAccount,
  chatKey,
  conversation,
  conversationsOf,
  listed,
  postMessage,
  startConversation,
} from '../../company/chat/conversations.ts';
import type { Person } from '../../company/people.ts';
import { jobs } from '../../company/references.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

/** The chat server's conversations with their messages and files, and what the tenant server knows of them. */
export function chat(world: World): Answers {
  // A path that stood in two of these tables would keep just the later answer, so the paths have
  // to differ.
  return { ...lists(world), ...messages(world), ...reactions(world), ...files(world) };
}

function lists(world: World): Answers {
  return {
    'chat/serviceChat/searchChatList1': (body, { query }) => {
      // Keys are numbers but the query holds text. A missing value becomes 0.
      const reader = Number(query.get('syskey'));
      // The page is cut first, so `listed` runs just for the rows that are sent.
      return { state: true, data: rows(conversationsOf(world, reader), body).map((one) => listed(world, one, reader)) };
    },
    'chat/serviceChat/destroyNotiCount': (_, { query }) => {
      conversation(world, query.get('channelkey'))?.unread.delete(Number(query.get('syskey')));
      return { state: true };
    },
    'chat/serviceChat/readGroupChannel': ({ n1 }) => ({
      data: conversationsOf(world, n1)
        .filter(({ isClass }) => isClass)
        .map(({ key, name, isInactive }) => ({ syskey: key, t2: name, n4: isInactive ? 1 : 0 })),
    }),
    'chat/serviceChat/checkGroupPerson': (_, { query }) => ({
      state: !!conversation(world, query.get('channelKey'))?.members.includes(Number(query.get('t1'))),
    }),
    'chat/serviceChat/addMember': ({ channelkey, t1 }) => {
      const members = conversation(world, channelkey)?.members;
      // Somebody who is a member already is not added twice, and the answer is still true; only a
      // missing conversation gives false.
      if (members && !members.includes(Number(t1))) members.push(Number(t1));
      return { state: !!members };
    },
    'serviceAttendance/readGroupNRefByGroup': ({ n1 }) => {
      // The empty object lets an unknown group through, and the fields below then fall back to 0
      // or empty text.
      const { place, isClass, reference } = conversation(world, n1) ?? {};
      const job = jobs(world).find(({ syskey }) => syskey === reference);
      // Only a group with a place or a class gets a key here, its own plus 100: group 501 gives
      // 601.
      return {
        syskey: place || isClass ? Number(n1) + 100 : 0,
        n1,
        t2: job?.t1 ?? '',
        n3: job?.syskey ?? 0,
        n4: isClass ? 1 : 0,
        t3: place?.name ?? '',
        n6: place?.latitude ?? 0,
        n7: place?.longitude ?? 0,
        n8: place?.allowance ?? 0,
        n9: place?.key ?? 0,
      };
    },
    'serviceNotification/sendMsgNoti': () => ({ state: true }),
  };
}

function messages(world: World): Answers {
  return {
    'chat/serviceChat/getConversationForAll': (body, { query, person }) => {
      // A missing `channelSyskey` becomes 0, which leads to the chat between the asker and the
      // person in `syskey`.
      const key = Number(query.get('channelSyskey'));
      const found = key ? joined(world, key, person) : between(world, own(person), Number(query.get('syskey')));
      // Rows count from the end of the stored list, then return to stored order: of ten messages,
      // start 1 and end 3 give the eighth to the tenth. The spread makes a copy, since `reverse`
      // would turn the stored list itself.
      return { state: true, data: rows([...(found?.messages ?? [])].reverse(), body).reverse() };
    },
    'chat/serviceChat/sendMessage1': ({ sessionID: _, n20, ...fields }, { person }) => {
      const [sender, other] = [own(person), Number(fields['t6'])];
      // A function, so that a conversation is started only after `between` has found none. Without
      // a session or an account for the other person it gives undefined, and the message is
      // refused.
      const firstTime = () =>
        sender && chatAccount(world, other) ? startConversation(world, { members: [sender, other] }) : undefined;
      // A key in `n20` that the asker has no part in ends in a refusal; it does not start a new
      // conversation.
      const found = Number(n20) ? joined(world, n20, person) : (between(world, sender, other) ?? firstTime());
      return found ? { state: true, data: [postMessage(world, found, fields)] } : { state: false, data: [] };
    },
    'chat/serviceChat/seenMessage': ({ channelSK, msgSK }, { person }) => {
      // Where the asker is not a member, a throwaway map takes the place of the stored one, so the
      // mark is not kept.
      const seen = joined(world, channelSK, person)?.seen ?? new Map<number, number>();
      // The higher key stays: with 40 stored, a call for 35 changes nothing. The marks are read
      // below, so this has to come first for the asker to be counted.
      seen.set(own(person), Math.max(seen.get(own(person)) ?? 0, Number(msgSK)));
      const members = [...seen].filter(([, latest]) => latest >= Number(msgSK));
      const accounts = members.flatMap(([member]) => chatAccount(world, member) ?? []);
      return { state: true, data: accounts.map(({ syskey, t2, t18 }) => ({ syskey, username: t2, image: t18 })) };
    },
    'chat/serviceChat/editMessage': ({ syskey, t2 }, { person }) => {
      const message = readable(world, syskey, person);
      // This refuses a missing message too, since undefined is never equal to the number from
      // `own`.
      if (message?.t5 !== own(person)) return { state: false };
      message.t2 = String(t2);
      return { state: true };
    },
    'chat/serviceChat/messageDelete': ({ syskey, channelKey }, { person }) => {
      const messages = joined(world, channelKey, person)?.messages ?? [];
      // The message key is compared without conversion, so it has to arrive as a number, while
      // `joined` takes the channel key as text too.
      const place = messages.findIndex((message) => message.syskey === syskey && message.t5 === own(person));
      if (place >= 0) messages.splice(place, 1);
      return { state: place >= 0 };
    },
  };
}

function reactions(world: World): Answers {
  return {
    'chat/serviceMessage/clickLikeMessage': (_, { query, person }) => {
      const message = readable(world, query.get('key'), person);
      if (!message) return { state: false };
      const emojistatus = Number(query.get('status'));
      const former = message.emojiData.data.find(({ usersyskey }) => usersyskey === own(person));
      const isWithdrawn = former?.emojistatus === emojistatus;
      // The former reaction goes in both cases, whether it is withdrawn or replaced. With 1
      // stored, sending 1 leaves none and answers '0'; sending 2 leaves 2 and answers '2'.
      message.emojiData.data = message.emojiData.data.filter((reaction) => reaction !== former);
      if (!isWithdrawn) message.emojiData.data.push({ emojistatus, usersyskey: own(person) });
      // The count repeats the length of the list, so it has to be set after the push.
      message.n2 = message.emojiData.data.length;
      return { state: true, msgCode: isWithdrawn ? '0' : former ? '2' : '1' };
    },
    'chat/serviceMessage/getLikePerson': (_, { query, person }) => {
      const reactions = readable(world, query.get('msgsysKey'), person)?.emojiData.data ?? [];
      return {
        state: true,
        data: reactions.map(({ usersyskey, emojistatus }) => ({ ...chatAccount(world, usersyskey), t20: emojistatus })),
      };
    },
  };
}

function files({ files, origin }: World): Answers {
  const folder = 'upload/image';
  /** Stores a file under its own name, or with a number before it where that is taken. */
  const upload =
    (reply: (name: string) => object | string): Answer =>
    ({ file }, { query }) => {
      const own = query.get('fn')!;
      // With a size of 12 and `photo.png` taken, the name becomes `12_photo.png`. The caller
      // learns the final name from the reply.
      const name = files.has(`chat/${folder}/${own}`) ? `${files.size}_${own}` : own;
      files.set(`chat/${folder}/${name}`, file as File);
      return reply(name);
    };
  return {
    'chat/file/fileuploadblob': upload((fileName) => ({ state: true, fileName, filePath: `${folder}/${fileName}` })),
    'chat/file/mobileupload': upload((name) => `${folder}/${name}`),
    'chat/file/downloadFile': ({ data }) => ({
      state: true,
      data: (data as { url: string }[]).map(({ url }) => ({
        url: `${origin}/chat-files/${folder}/${encodeURIComponent(url)}`,
      })),
    }),
  };
}

/** The rows from `start` to `end`. They count from 1, and 0 is the first too. */
function rows<R>(all: R[], { start, end }: Body): R[] {
  // Rows 21 to 40 become `slice(20, 40)`: `end` needs no shift, since `slice` leaves out its end.
  return all.slice(Math.max(Number(start) - 1, 0), Number(end));
}

/** The chat key of the person who asks; 0 without a session. */
function own(person?: Person): number {
  return person ? chatKey(person) : 0;
}

/** A conversation, for one of its members only. */
function joined(world: World, key: unknown, person?: Person) {
  return conversationsOf(world, own(person)).find((conversation) => conversation.key === Number(key));
}

/** A message, for the members of its conversation only. */
function readable(world: World, key: unknown, person?: Person) {
  // The search runs across conversations and takes the first match, so a message key has to be
  // unique among them all.
  return conversationsOf(world, own(person))
    .flatMap(({ messages }) => messages)
    .find(({ syskey }) => syskey === Number(key));
}
