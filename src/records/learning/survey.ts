import { flag, list, number, record, text } from '../reader.ts';

/** A survey as the list has it. */
export const surveyRow = record({
  syskey: number,
  /** The title. */
  t3: text,
  /** The first and the last day, "yyyyMMdd". */
  t4: text,
  t5: text,
  /** Two lines under the title: `t8` comes first. */
  t7: text,
  t8: text,
  /** The description. */
  t9: text,
  /** 0 while the user has not answered; 2 once they have answered everything. */
  qcompletestatus: number,
  /** True when the survey opens on the user's own answers. */
  flag,
});
export type SurveyRow = ReturnType<typeof surveyRow>;

const surveySubQuestion = record({
  syskey: number,
  t3: text,
  /** 0 for exactly one choice, 1 for several. */
  n2: number,
  /** Each choice has the keys of the employees who chose it. */
  subchoiceList: list(record({ syskey: number, t3: text, vote: list(record({ syskey: number })) })),
});
export type SurveySubQuestion = ReturnType<typeof surveySubQuestion>;

/** A survey with all that it asks. */
export const surveyQuestion = record({
  syskey: number,
  /** 1 when it takes no votes. */
  n10: number,
  /** The file names of its photos. */
  uploadedPhoto: list(record({ t7: text })),
  subquestionList: list(surveySubQuestion),
});
export type SurveyQuestion = ReturnType<typeof surveyQuestion>;

/** A sub-question, and how many votes each of its choices has. */
export const voteResult = record({ t1: text, data: list(record({ t1: text, vote_amount: number })) });
export type VoteResult = ReturnType<typeof voteResult>;
