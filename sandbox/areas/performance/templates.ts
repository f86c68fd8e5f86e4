/*
 * Defines the rating scale and the two appraisal templates that can be chosen. The templates are
 * written as short nested tuples, which sectionsOf turns into sections, questions and
 * sub-questions with computed keys. Saved answers are found by these keys, so moving or inserting
 * a question changes which answers belong to it.
 */
import type { Rating, TemplateEntry } from '../../../src/records/performance/appraisal.ts';

/** A question's title and description, and its sub-questions, which only the flexible form asks. */
type Question = [t1: string, t2: string, subQuestions?: string[]];
type Section = [t2: string, t3: string, questions: Question[]];

export interface Template extends TemplateEntry {
  /** 1 has peers and sub-coordinators rate in the fixed form. */
  flag: number;
  /** Who rates the steps of the flexible form. */
  steps: ('Self' | 'Reporting Officer' | 'HR Manager')[];
  sections: ReturnType<typeof sectionsOf>;
}

/**
 * The best comes first, with key 75, grade 5 and 100 points; the last has 71, 1 and 20. The
 * invented appraisals draw on the first three, so the order matters.
 */
export const scale: Rating[] = ['Outstanding', 'Very good', 'Good', 'Fair', 'Poor'].map((t2, index) => ({
  syskey: 75 - index,
  t1: String(5 - index),
  t2,
  n1: 100 - 20 * index,
}));

/**
 * The invented appraisals use the first template. The number given to sectionsOf has to equal the
 * template's syskey, or keys of two templates could clash.
 */
export const templates: Template[] = [
  {
    syskey: 1,
    t1: 'Annual review',
    t2: 'Annual review',
    flag: 0,
    steps: ['Reporting Officer', 'HR Manager'],
    sections: sectionsOf(1, [
      [
        'Results',
        'What was reached in the period.',
        [
          ['Quality of work', 'The work is accurate, complete and on time.'],
          ['Working with others', 'Shares what they know, and helps out.', ['With the team', 'ဖောက်သည်များနှင့် ဆက်ဆံရေး']],
        ],
      ],
      ['Overall', 'The period as a whole.', [['Overall performance', '-']]],
    ]),
  },
  {
    syskey: 2,
    t1: 'All-round review',
    t2: 'All-round review (360°)',
    flag: 1,
    steps: ['Self', 'Reporting Officer', 'HR Manager'],
    sections: sectionsOf(2, [
      [
        'Conduct',
        'As colleagues see it.',
        [
          ['Reliability', 'Keeps promises, and says early when one is at risk.'],
          ['Initiative', 'Sees what needs doing without being told.'],
        ],
      ],
    ]),
  },
];

function sectionsOf(template: number, sections: Section[]) {
  return sections.map(([t2, t3, questions], place) => {
    // The letters below cover three sections.
    const syskey = 10 * template + place;
    return {
      sectionData: { syskey, t1: `Section ${'ABC'[place]}`, t2, t3 },
      questions: questions.map(([t1, t2, subQuestions = []], index) => {
        // In template 1, the second question of the first section gets 100 * 10 + 10 = 1010, and
        // its sub-questions 1011 and 1012. This leaves room for nine sub-questions to a question
        // and ten questions to a section before keys overlap.
        const key = 100 * syskey + 10 * index;
        return {
          questionData: { syskey: key, t1, t2, n1: index + 1 },
          subQuestions: subQuestions.map((t1, sub) => ({ syskey: key + sub + 1, t1, t2: '-', n1: sub + 1 })),
        };
      }),
    };
  });
}
