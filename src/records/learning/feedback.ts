import { list, number, record, text } from '../reader.ts';

/** A training class that waits for the user's feedback. */
export const feedbackClass = record({
  syskey: number,
  t1: text,
  /** The course's name. */
  t2: text,
  /** The first and the last day, "yyyyMMdd". */
  t3: text,
  t4: text,
});
export type FeedbackClass = ReturnType<typeof feedbackClass>;

/** A question about a training class, with the answers to choose from. */
export const feedbackQuestion = record({
  questionHeader: record({
    syskey: number,
    /** The key of the class. */
    n1: number,
    /** The key of the answer that was given before; 0 for none. */
    n2: number,
    /** The key of the record that holds that answer. */
    n3: number,
    t1: text,
    t4: text,
  }),
  quesDetail: list(record({ syskey: number, t1: text, n1: number })),
});
export type FeedbackQuestion = ReturnType<typeof feedbackQuestion>;

/** The questions of the class that `key` names, as they were last received. */
export interface FeedbackQuestionCopy {
  key: number;
  test: FeedbackQuestion[];
}
