import { shownDay } from '@/providers/texts/time-texts';
import type { TeamMemberRecord } from '@/records/attendance/team';

/** What a row says of a member's day. */
interface MemberDay {
  /** The letter in the mark of somebody who has asked for leave. */
  leaveStatus?: string;
  /** A few words, or the times one under the other. */
  words?: string;
  /** The day of a time in that is still open from before today. */
  since?: string;
}

/** Without a time in, by `t6`. */
const away = new Map<string, MemberDay>([
  ['0', { words: 'Absent' }],
  ['1', { words: 'Pending', leaveStatus: 'P' }],
  ['2', { words: 'Approved', leaveStatus: 'L' }],
  ['3', { words: 'Rejected', leaveStatus: 'R' }],
]);

/** `today` is "yyyyMMdd". */
export function memberDay({ inoutflag, t5, t6, t7, t9 }: TeamMemberRecord, today: string): MemberDay {
  switch (inoutflag) {
    case 0:
      return away.get(t6) ?? {};
    case 1:
      return { words: t5, since: t9 !== today && /^\d{8}$/.test(t9) ? shownDay(t9) : undefined };
    case 2:
      return { words: [t7, t5].filter(Boolean).join('\n') };
    default:
      return {};
  }
}
