/*
 * Invents 42 surveys with their votes, and answers the requests that list, open, vote in and count
 * them. Votes live inside the choices of a survey, so a saved vote shows at once in the counts and
 * in the list. Whether a survey is answered depends on who asks, so that is worked out for each
 * request and not kept. All this relies on the store giving back the same surveys for a world on
 * each call.
 */
import { addDays, subDays } from 'date-fns';
import type { SurveyQuestion, SurveyRow, SurveySubQuestion } from '../../../src/records/learning/survey.ts';
import { dayText } from '../../company/days.ts';
import { type Answers, store, type World } from '../../company/world.ts';
import { landscape } from './samples.ts';

type Survey = SurveyQuestion & Omit<SurveyRow, 'flag' | 'qcompletestatus'>;
type Asking = [question: string, n2: 0 | 1, ...choices: string[]];

const mood: Asking = ['How was your week at work?', 0, 'Very good', 'Good', 'So-so', 'Hard'];

/** The latest surveys; a weekly one with a single question lies before them. */
const latest: { title: string; photos: number; asks: Asking[] }[] = [
  {
    title: 'Annual staff trip',
    photos: 7,
    asks: [
      ['Where shall we go?', 0, 'Bagan', 'Inle Lake', 'Ngwe Saung'],
      ['What would you like to do?', 1, 'Hiking', 'Boat trip', 'Cooking class', 'Football', 'Karaoke', 'Sightseeing'],
      ['Will your family join?', 0, 'Yes', 'No'],
    ],
  },
  { title: 'ရုံးစားသောက်ဆိုင် စစ်တမ်း', photos: 1, asks: [['မနက်စာအတွက် ဘာကြိုက်ပါသလဲ။', 1, 'မုန့်ဟင်းခါး', 'ရှမ်းခေါက်ဆွဲ', 'ထမင်းကြော်']] },
  { title: 'The new uniform', photos: 3, asks: [['Which colour do you prefer?', 0, 'Navy', 'Teak', 'White'], mood] },
];

/** Latest first. The first three still run, and V-001 to V-005 have not answered them. */
export const surveys = store(({ company, now }) =>
  Array.from({ length: 42 }, (_, place): Survey => {
    const { title, photos, asks } = latest[place] ?? { title: `Weekly pulse ${42 - place}`, photos: 0, asks: [mood] };
    // Question and choice keys are built from this one: survey 342 has question 3421, whose third
    // choice is 34212. More than ten questions, or ten choices, would make keys collide.
    const syskey = 342 - place;
    const isRunning = place < latest.length;
    // A voter gets one choice per question by remainder: in the first survey empSK 1006 has 1006 %
    // 7 = 5, and 5 % 3 = 2 picks the third of three choices. Running surveys also leave out the
    // keys that divide by 4.
    const voters = company.people.filter(({ empSK }) => !isRunning || (empSK > 1005 && empSK % 4 > 0));
    // Place 3 starts 21 days back and ends 13 days later, 8 days ago, so its dates agree with its
    // closed n10.
    const first = subDays(now(), isRunning ? place + 1 : 7 * place);
    return {
      syskey,
      t3: title,
      t4: dayText(first),
      t5: dayText(addDays(first, 13)),
      n10: isRunning ? 0 : 1,
      t7: 'All branches',
      t8: 'Human Resources',
      t9: 'Tell us what you think. It takes a minute, and it helps us plan.',
      uploadedPhoto: Array.from({ length: photos }, (_, photo) => ({ t7: `survey-${photo}.svg` })),
      subquestionList: asks.map(([t3, n2, ...choices], question) => ({
        syskey: 10 * syskey + question,
        t3,
        n2,
        subchoiceList: choices.map((t3, choice) => ({
          syskey: 100 * syskey + 10 * question + choice,
          t3,
          vote: voters
            .filter(({ empSK }) => ((empSK + place) % 7) % choices.length === choice)
            .map(({ empSK }) => ({ syskey: empSK })),
        })),
      })),
    };
  }),
);

export function surveyAnswers(world: World): Answers {
  // Seven is the largest photo count in the list above; a survey with more would name files that
  // are not registered here.
  for (let photo = 0; photo < 7; photo++) world.files.set(`employee/survey-${photo}.svg`, () => landscape(photo));
  world.files.openToAll('employee/survey-');
  const withKey = (key: unknown) => surveys(world).filter(({ syskey }) => syskey === Number(key));

  // The list counts from 1 and includes both ends: start 1 and end 10 become slice(0, 10).
  return {
    'serviceQuestion/searchQueList': ({ start, end, empSK }) => ({
      state: true,
      data: surveys(world)
        .slice(Number(start) - 1, Number(end))
        .map((survey) => rowFor(Number(empSK), survey)),
    }),
    'serviceQuestion/getQueData': (_, { query }) => ({ state: true, data: withKey(query.get('key')) }),
    'serviceQuestion/savevote': ({ n1, n4, choiceList }) => {
      const [survey] = withKey(n4);
      if (!survey || survey.n10 === 1) return { state: false, data: [] };
      // The voter is first taken out of each choice of the question, so voting again replaces the
      // earlier vote. Questions that are not sent keep their votes, and an unknown question key is
      // passed over.
      for (const { n2, choicesys } of choiceList as { n2: number; choicesys: number[] }[]) {
        for (const choice of survey.subquestionList.find(({ syskey }) => syskey === n2)?.subchoiceList ?? []) {
          choice.vote = choice.vote.filter(({ syskey }) => syskey !== n1);
          if (choicesys.includes(choice.syskey)) choice.vote.push({ syskey: Number(n1) });
        }
      }
      return { state: true, data: [{ syskey: survey.syskey }] };
    },
    'serviceQuestion/adminvoterestult': ({ syskey }) => ({
      state: true,
      data: withKey(syskey)
        .flatMap(({ subquestionList }) => subquestionList)
        .map(({ t3, subchoiceList }) => ({
          t1: t3,
          data: subchoiceList.map(({ t3, vote }) => ({ t1: t3, vote_amount: vote.length })),
        })),
    }),
  };
}

function rowFor(empSK: number, { syskey, t3, t4, t5, t7, t8, t9, subquestionList }: Survey): SurveyRow {
  const isAnswered = ({ subchoiceList }: SurveySubQuestion) =>
    subchoiceList.some(({ vote }) => vote.some((voter) => voter.syskey === empSK));
  // Status 2 stands for all questions answered, 1 for some and 0 for none: one answer out of two
  // gives a false flag and status 1.
  const flag = subquestionList.every(isAnswered);
  return { syskey, t3, t4, t5, t7, t8, t9, flag, qcompletestatus: flag ? 2 : Number(subquestionList.some(isAnswered)) };
}
