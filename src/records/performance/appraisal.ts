import { list, number, record, text } from '../reader.ts';

/** An appraisal as its list shows it. Days are "yyyyMMdd". */
export const appraisalHeader = record({
  syskey: number,
  /** The template's name. */
  t1: text,
  /** The day it was applied for. */
  t2: text,
  /** The first and the last day that are appraised. */
  t3: text,
  t4: text,
  /** The names of the appraisee and of the appraiser. */
  t5: text,
  t6: text,
  /** The appraisee's position and department. */
  t7: text,
  t8: text,
  /** The id of the user who finds it under "Self". */
  t13: text,
  /** The keys of the appraisee, the appraiser and the template. */
  n1: number,
  n2: number,
  n3: number,
  /** The statuses of the three approval steps: 2 is approved. The fixed form has only `n4`: 1 saved, 2 submitted. */
  n4: number,
  n5: number,
  n6: number,
  /** How many approval steps the flexible form has. */
  n14: number,
});
export type AppraisalHeader = ReturnType<typeof appraisalHeader>;

/** A template to choose: its name, and what the fixed form calls it. */
export const templateEntry = record({ syskey: number, t1: text, t2: text });
export type TemplateEntry = ReturnType<typeof templateEntry>;

/** A section's label, title and text. */
const sectionData = record({ syskey: number, t1: text, t2: text, t3: text });

/** A question's title and description; "-" for none. */
const questionData = record({ syskey: number, t1: text, t2: text, n1: number });

/** A grade of a scale: its mark, its meaning and its points. */
const rating = record({ syskey: number, t1: text, t2: text, n1: number });
export type Rating = ReturnType<typeof rating>;

/** The answer to a question. A rating is the key of a grade, 0 for none. */
export const appraisalData = record({
  /** The description. */
  t3: text,
  /** Rating and remark of the appraisee; in the flexible form, of step 1. */
  n4: number,
  t4: text,
  /** Those of the manager, or of step 2. */
  n5: number,
  t5: text,
  /** Those of the sub-coordinator, or of step 3. */
  n7: number,
  t7: text,
  /** Those of a peer. */
  n8: number,
  t8: text,
});
export type AppraisalData = ReturnType<typeof appraisalData>;

/** A section of a fixed template: all its questions are rated on one scale. */
export const fixedSection = record({
  sectionData,
  arlRating: list(rating),
  arlAppraisalQnA: list(record({ questionData, appraisalData })),
});
export type FixedSection = ReturnType<typeof fixedSection>;

const ratedQuestion = record({ questionData, appraisalData, ratingList: list(rating) });
export type RatedQuestion = ReturnType<typeof ratedQuestion>;

/** A section of a flexible template. A question that has sub-questions is answered through them alone. */
export const flexibleSection = record({
  sectionData,
  appraisalQAndAList: list(record({ ...ratedQuestion.fields, subQuestionList: list(ratedQuestion) })),
});
export type FlexibleSection = ReturnType<typeof flexibleSection>;
