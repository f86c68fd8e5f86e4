/** A training class that waits for the user's feedback. */
export interface FeedbackClass {
  syskey: number;
  t1: string;
  /** The course's name. */
  t2: string;
  /** The first and the last day, "yyyyMMdd". */
  t3: string;
  t4: string;
}

/** A question about a training class, with the answers to choose from. */
export interface FeedbackQuestion {
  questionHeader: {
    syskey: number;
    /** The key of the class. */
    n1: number;
    /** The key of the answer that was given before; 0 for none. */
    n2: number;
    /** The key of the record that holds that answer. */
    n3: number;
    t1: string;
    t4: string;
  };
  quesDetail: { syskey: number; t1: string; n1: number }[];
}

/** The questions of the class that `key` names, as they were last received. */
export interface FeedbackQuestionCopy {
  key: number;
  test: FeedbackQuestion[];
}
