import { having, inAnyState, list, number, optional, reader, record, text } from '../reader.ts';

/** What a team's list tells of anybody in it. */
const person = {
  /** The name. */
  t2: text,
  /** The file name of the photo. */
  t8: text,
  /** 0 before today's time in, 1 after it, 2 after the time out. */
  inoutflag: optional(number),
  /** 1 marks a time in with an "H". */
  status: optional(number),
};

/** A member of a team, with their attendance of today. */
export const teamMemberRecord = record({
  ...person,
  empSK: number,
  /** The employee ID. */
  t1: text,
  /** "Team" for a colleague whom the user has added to their own team. */
  t4: text,
  /** The latest time of the day and, after a time out, that of the time in. */
  t5: text,
  t7: text,
  /** Without a time in: "0" absent; "1", "2" and "3" leave that is pending, approved and rejected. */
  t6: text,
  /** The day of the time in, "yyyyMMdd". */
  t9: text,
});
export type TeamMemberRecord = ReturnType<typeof teamMemberRecord>;

/** Somebody with the people around them. */
export const teamRecord = record({
  ...person,
  syskey: number,
  /** The employee ID, the department and the position. */
  t1: text,
  t3: text,
  t11: text,
  /** Their sign-in id, and their key on the chat server. */
  t5: text,
  n2: number,
  relationdataset: record({
    /** How many members all pages have together. */
    totalcount: number,
    /** Those who report to the person, and the colleagues that were added. */
    data: list(teamMemberRecord),
    teamlist: list(teamMemberRecord),
  }),
});
export type TeamReply = ReturnType<typeof teamRecord>;

/** A reply that tells nothing of a team, such as that to an ended session, is no empty team. */
export const teamReply = inAnyState(
  reader(
    teamRecord,
    having(record({ relationdataset: optional(record({})) }), (reply) => !!reply.relationdataset).fits,
  ),
);
