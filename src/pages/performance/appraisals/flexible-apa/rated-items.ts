import type { Choice } from '@/components/forms/choice-list';
import type { FlexibleSection, RatedQuestion, Rating } from '@/records/performance/appraisal';

/** The fields of an answer that hold the ratings of the approval steps. */
const stepFields = ['n4', 'n5', 'n7'] as const;

/** A question that is rated itself: a plain one, or a sub-question. */
interface RatedItem {
  question: RatedQuestion;
  /** The key of the question that it belongs to; 0 for a plain one. */
  parent: number;
  scale: Choice<number>[];
  /** The rating of each approval step. */
  ratings: number[];
}

export interface RatedSection {
  about: FlexibleSection['sectionData'];
  /** A plain question alone, or the sub-questions of one under its text. */
  groups: { heading: string; items: RatedItem[] }[];
}

/** The sections of a template as the form shows them, with a rating for each of so many steps. */
export function ratedSections(sections: readonly FlexibleSection[], steps: number): RatedSection[] {
  const item = (question: RatedQuestion, parent: number, mark: (grade: Rating) => string | number): RatedItem => ({
    question,
    parent,
    scale: question.ratingList.map((grade) => ({ name: `${grade.t2} = ${mark(grade)}`, data: grade.syskey })),
    ratings: Array.from({ length: steps }, (_, step) =>
      stepFields[step] ? question.appraisalData[stepFields[step]] : 0,
    ),
  });
  return sections.map(({ sectionData, appraisalQAndAList }) => ({
    about: sectionData,
    groups: appraisalQAndAList.map(({ subQuestionList, ...question }) => {
      const { syskey, t1: heading } = question.questionData;
      return subQuestionList.length > 0
        ? { heading, items: subQuestionList.map((sub) => item(sub, syskey, ({ n1 }) => n1)) }
        : { heading: '', items: [item(question, 0, ({ t1 }) => t1)] };
    }),
  }));
}

/** The ratings of one step, by the keys of their questions. */
export function ratingsIn(sections: readonly RatedSection[], step: number): Record<number, number | undefined> {
  const items = itemsOf(sections);
  return Object.fromEntries(items.map(({ question, ratings }) => [question.questionData.syskey, ratings[step - 1]]));
}

/** A template's sections with these ratings in one step. */
export function withOwnStep(
  sections: readonly RatedSection[],
  step: number,
  own: ReturnType<typeof ratingsIn>,
): readonly RatedSection[] {
  for (const { question, ratings } of itemsOf(sections)) {
    const rating = own[question.questionData.syskey];
    if (rating !== undefined) ratings[step - 1] = rating;
  }
  return sections;
}

function itemsOf(sections: readonly RatedSection[]): RatedItem[] {
  return sections.flatMap(({ groups }) => groups).flatMap(({ items }) => items);
}

/** One answer for each rated item. What the form does not show goes back as it came. */
export function answerRows(sections: readonly RatedSection[]) {
  return sections.flatMap(({ about, groups }) =>
    groups
      .flatMap(({ items }) => items)
      .map(({ question: { questionData, appraisalData }, parent, ratings }) => {
        const [n4, n5, n7] = stepFields.map((field, step) => ratings[step] ?? appraisalData[field]);
        const { n8, t3, t4, t5 } = appraisalData;
        const { syskey: n3, t1: t2, n1: n6 } = questionData;
        return { n2: about.syskey, n3, n4, n5, n6, n7, n8, t1: about.t1, t2, t3, t4, t5, n9: parent };
      }),
  );
}
