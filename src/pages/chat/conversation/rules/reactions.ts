import type { ChatMessage, Reaction } from '@/records/chat/chat';

/** The reactions, in the order in which they are offered. */
export const emoArr = [
  { key: 8, icon: '😄' },
  { key: 1, icon: '😂' },
  { key: 2, icon: '😍' },
  { key: 3, icon: '😞' },
  { key: 4, icon: '😯' },
  { key: 5, icon: '😡' },
  { key: 6, icon: '👍' },
  { key: 7, icon: '👎' },
];

/** What the server has done with a reaction, by its `msgCode`. */
const [withdrawn, added, changed] = [0, 1, 2];

type Reacted = Pick<ChatMessage, 'emojiData' | 'n2'>;

/** The symbol of a reaction's code; a withdrawn one has none. */
export function symbolOf(code: number): string {
  return emoArr.find(({ key }) => key === code)?.icon ?? '';
}

/** The symbols of a message's reactions, each once. */
export function summary({ emojiData }: Reacted): string {
  return [...new Set(emojiData.data.map(({ emojistatus }) => symbolOf(emojistatus)))].join('');
}

/** The code of a member's reaction to a message; 0 for none. */
export function reactionOf(member: number, { emojiData }: Reacted): number {
  return emojiData.data.find(({ usersyskey }) => usersyskey === member)?.emojistatus ?? 0;
}

/** A message's reactions after the server has taken one of a member. */
export function reacted({ emojiData, n2 }: Reacted, chosen: Reaction, msgCode: number | undefined): Reacted {
  const isOwn = ({ usersyskey }: Reaction) => usersyskey === chosen.usersyskey;
  const isCounted = emojiData.data.some((reaction) => isOwn(reaction) && reaction.emojistatus !== 0);
  const others = emojiData.data.filter((reaction) => !isOwn(reaction));
  const data = isCounted
    ? emojiData.data.map((reaction) => (isOwn(reaction) ? chosen : reaction))
    : [...others, chosen];
  switch (msgCode) {
    case withdrawn:
      return { emojiData: { data: others }, n2: Math.max(0, n2 - 1) };
    case added:
      return { emojiData: { data }, n2: isCounted ? n2 : n2 + 1 };
    case changed:
      return { emojiData: { data }, n2: Math.max(1, n2) };
    default:
      return { emojiData, n2 };
  }
}
