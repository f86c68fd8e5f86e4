import { namesakesAmong } from '@/providers/texts/namesakes';
import { shortMonth } from '@/providers/texts/time-texts';
import { type ChatChannel, chatChannel, isGroup } from '@/records/chat/chat';
import { flag, record } from '@/records/reader';

/** A conversation in the user's list. */
export const listEntry = record({
  ...chatChannel.fields,
  /** True while it is marked as unread. */
  noti: flag,
});
export type ListEntry = ReturnType<typeof listEntry>;

type Kind = 'large' | 'pair' | 'single' | 'direct';

/** A group by its size, or a conversation between two people. One that is neither does not show. */
export function kindOf(channel: ChatChannel): Kind | undefined {
  const members = channel.person?.length ?? 0;
  if (!isGroup(channel)) return members === 2 ? 'direct' : undefined;
  return members > 2 ? 'large' : members === 2 ? 'pair' : 'single';
}

/** A conversation as the user's list holds it: unread when somebody else has written last. */
export function marked(channel: ChatChannel, me: number): ListEntry {
  const { n5, t3, t4, syskey } = channel;
  const othersWroteLast = kindOf(channel) === 'direct' ? t4 === syskey : t4 !== me;
  return { ...channel, t3: t3.replaceAll('<br>', ''), noti: n5 > 0 && othersWroteLast };
}

/** The name that shows; the server can hide it. */
export function titleOf(channel: ChatChannel): string {
  const { t2, t20, syskey } = channel;
  const kind = kindOf(channel);
  if (t20 === 1 || (kind === 'pair' && syskey !== 0) || (kind === 'direct' && syskey === 0)) return '';
  return isClassOfSeveral(channel) ? `Class:\u00a0${t2}` : t2;
}

/** The sign-in ids of the people whose names look the same, by the keys of their conversations. */
export function idsOfNamesakes(channels: readonly ChatChannel[]): Map<number, string> {
  const people = channels
    .filter((channel) => kindOf(channel) === 'direct' && titleOf(channel))
    .map(({ channelkey, syskey, t2: name, person }) => {
      const id = person?.find((member) => member.syskey === syskey)?.t1 ?? '';
      return { channelkey, id, name };
    });
  return new Map(namesakesAmong(people).map(({ channelkey, id }) => [channelkey, id]));
}

export function lastMessageOf(channel: ChatChannel): string {
  return channel.t3 || (isClassOfSeveral(channel) ? 'Attendance' : '');
}

/** Whose photos make up its picture. */
export function picturedIn(channel: ChatChannel): { t18: string }[] {
  const kind = kindOf(channel);
  if (channel.t20 === 1 && (kind === 'direct' || kind === 'single')) return [];
  return kind === 'direct' ? [channel] : (channel.person ?? []);
}

/** "20240305" as "Mar 05, 2024". */
export function getTransformDate(date: string): string {
  const [, year, month, day] = /^(\d{4})(\d\d)(\d\d)/.exec(date) ?? [];
  return year ? `${shortMonth(month)} ${day}, ${year}` : '';
}

function isClassOfSeveral(channel: ChatChannel): boolean {
  const kind = kindOf(channel);
  return channel.isClassGroup === 1 && (kind === 'large' || kind === 'pair');
}
