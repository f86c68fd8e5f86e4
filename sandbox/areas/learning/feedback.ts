/*
 * Collects employees' feedback on classes that are over, which are those whose `t4` lies before
 * today. The same questions are asked about every class, and their keys are worked out from the
 * class key. An answer is found again by employee and question key, both to show it with the
 * questions and to replace it when it is sent anew.
 */
import type { FeedbackQuestion } from '../../../src/records/learning/feedback.ts';
import { classPlans } from '../../company/class-plans.ts';
import { today } from '../../company/days.ts';
import { employee } from '../../company/people.ts';
import { type Answers, nextKey, store, type World } from '../../company/world.ts';

/**
 * The position is part of the question's key, so a new order would tie stored answers to other
 * questions.
 */
const questions = [
  'How useful was the class for your work?',
  'How clear was the trainer?',
  'သင်တန်းခန်းမနှင့် စာရွက်စာတမ်းများကို မည်သို့ထင်ပါသလဲ။',
];
const options = ['Excellent', 'Good', 'Fair', 'Poor'];

/** An employee's answer: `n1` who, `n2` the class, `n3` the question, `n4` the option. */
type Given = Record<'syskey' | 'n1' | 'n2' | 'n3' | 'n4', number> & { createdDate: string };

/** Ma Aye Chan has given her feedback on the first class. */
const given = store((world): Given[] =>
  questions.map((_, place) => ({
    syskey: place + 1,
    n1: employee,
    n2: 701,
    n3: 7010 + place,
    n4: 70101 + 10 * place,
    createdDate: classPlans(world)[0].t4,
  })),
);

export function feedbackAnswers(world: World): Answers {
  // The class needs no check of its own, since the question's key contains it.
  const answerTo = (question: number, empSK: number) =>
    given(world).find(({ n1, n3 }) => n1 === empSK && n3 === question);
  return {
    'serviceFeedback/getfeedbackList': () => classPlans(world).filter(({ t4 }) => t4 < today(world)),
    'serviceFeedback/getfeedbackQList': (_, { query }) =>
      questions.map((t1, place): FeedbackQuestion => {
        const n1 = Number(query.get('classSK'));
        // Class 701 has the questions 7010 to 7012, and question 7010 the options 70100 to 70103.
        // One digit is left for each position, so an eleventh question or option would run into
        // the next key.
        const syskey = 10 * n1 + place;
        const answer = answerTo(syskey, Number(query.get('empSK')));
        return {
          questionHeader: {
            syskey,
            n1,
            t1,
            n2: answer?.n4 ?? 0,
            n3: answer?.syskey ?? 0,
            t4: answer?.createdDate ?? '',
          },
          quesDetail: options.map((t1, option) => ({ syskey: 10 * syskey + option, t1, n1: syskey })),
        };
      }),
    'serviceFeedback/saveFeedbackAns': ({ feedbackAns }) => {
      for (const sent of feedbackAns as Given[]) {
        const stored = answerTo(sent.n3, sent.n1);
        // A changed answer keeps its key and its first date. A new one gets both here, whatever
        // key was sent.
        if (stored) stored.n4 = sent.n4;
        else given(world).push({ ...sent, syskey: nextKey(given(world)), createdDate: today(world) });
      }
      return { msgDesc: 'Saved Successfully!' };
    },
  };
}
