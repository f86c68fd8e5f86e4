/*
 * Lets a member record check-ins and send messages for another member, and reports on a group's
 * check-ins. Both ways of recording first ask `shared` whether the two people are in the group.
 * The reports start from `checkIns`, which picks the daily logs by group and day and marks each
 * one by its distance from the group's place; two of them then narrow the rows with `withVerdict`.
 */
import { dailyLogs, saveDailyLog } from '../../company/attendance/daily-logs.ts';
import { chatAccount, chatKey, conversation, postMessage } from '../../company/chat/conversations.ts';
import type { Person } from '../../company/people.ts';
import type { Answers, World } from '../../company/world.ts';

/** Check-ins that members record for each other, and the reports on all check-ins of a group. */
export function groupReports(world: World): Answers {
  /** A group, where both the person who asks and the member are in it. */
  const shared = (key: unknown, member: unknown, person?: Person) => {
    const group = conversation(world, key);
    // No session, an unknown group or one person outside it all give undefined, which the callers
    // take as a refusal.
    return person && [chatKey(person), Number(member)].every((one) => group?.members.includes(one)) ? group : undefined;
  };

  return {
    'serviceChat/saveOtherCheckin': (body, { person }) => {
      if (!shared(body['n16'], body['n1'], person)) return { state: false, msgDesc: 'Not a member of this group.' };
      // The log is kept under the account's `n7`, not under the chat key that was sent in `n1`.
      return { state: !!saveDailyLog(world, { ...body, n1: chatAccount(world, body['n1'])!.n7 }), msgDesc: '' };
    },
    'chat/serviceChat/sendMessageforother': ({ sessionID: _, n20, ...fields }, { person }) => {
      const group = shared(n20, fields['t5'], person);
      return { state: !!group, data: group ? [postMessage(world, group, fields)] : [] };
    },
    'serviceChat/getTrackingRecordCountByRef': ({ n6, t2, t3, start, size }) => {
      // Counts the check-ins per day, so `totalCount` is a number of days. The latest day comes
      // first.
      const counts = new Map<string, number>();
      for (const { t1 } of checkIns(world, n6, t2, t3)) counts.set(t1, (counts.get(t1) ?? 0) + 1);
      const days = Array.from(counts, ([t1, n1]) => ({ t1, n1 })).sort((one, other) => other.t1.localeCompare(one.t1));
      return { state: true, totalCount: days.length, datalist: days.slice(Number(start), Number(size)) };
    },
    'serviceChat/readTrackingRecordByRef': ({ n6, t2, n9, size }) => {
      const all = checkIns(world, n6, t2, t2);
      const asked = withVerdict(all, n9);
      // `count` is the number of people over the whole day, whatever verdict is asked for;
      // `totalCount` follows the verdict. Three check-ins by two people, one of them invalid, give
      // 2 and 1 for code 2.
      return {
        state: true,
        count: new Set(all.map(({ n1 }) => n1)).size,
        totalCount: asked.length,
        datalist: asked.slice(0, Number(size ?? Infinity)),
      };
    },
    'serviceChat/sendMail': ({ t1, t2, t3, t5, t6, t7, t8, n1, n5 }) => {
      const rows = withVerdict(checkIns(world, n1, t7, t8), n5).map((row) =>
        [row.t1, row.t13, row.empName, row.t7, row.t16].join(' | '),
      );
      // The mail is just printed to the console. `filter(Boolean)` drops an empty `t3` instead of
      // leaving a blank line.
      console.log([`Mail to ${t5} <${t1}>: ${t2}`, t3, `${t6}, ${t7} to ${t8}`, ...rows].filter(Boolean).join('\n'));
      return { state: true };
    },
  };
}

/** The check-ins of a group between two days, where those are given. Those at the group's place are valid. */
function checkIns(world: World, group: unknown, from: unknown, to: unknown) {
  // Without a place no check-in can be valid.
  const place = conversation(world, group)?.place;
  // The area is a square in degrees: with a place at 16.8 and an allowance of 0.001, latitude
  // 16.8005 fits and 16.802 does not. The longitude has to fit as well.
  const isThere = (latitude: number, longitude: number) =>
    place && [place.latitude - latitude, place.longitude - longitude].every((way) => Math.abs(way) <= place.allowance);
  return dailyLogs(world)
    .filter(({ n16, t1 }) => n16 === Number(group) && (!from || t1 >= String(from)) && (!to || t1 <= String(to)))
    .map((log) => ({ ...log, t16: isThere(log.n9 ?? 0, log.n10 ?? 0) ? 'valid' : 'invalid' }));
}

/** All (0), the valid (1) or the invalid (2). */
function withVerdict<R extends { t16: string }>(rows: R[], code: unknown): R[] {
  // A missing code counts as 0, and any other number than 1 asks for the invalid ones.
  return rows.filter(({ t16 }) => !Number(code) || t16 === (Number(code) === 1 ? 'valid' : 'invalid'));
}
