import { eachDayOfInterval, startOfMonth } from 'date-fns';
import type { EmojiType } from '../../../src/records/performance/mood.ts';
import { dayText, today } from '../../company/days.ts';
import { employee } from '../../company/people.ts';
import { type Answers, store, type World } from '../../company/world.ts';

const types: EmojiType[] = [
  { syskey: 1, t1: 'sohappy', t2: 'Very happy' },
  { syskey: 2, t1: 'happy', t2: 'Somewhat happy' },
  { syskey: 3, t1: 'normal', t2: 'Neutral' },
  { syskey: 4, t1: 'sad', t2: 'Somewhat unhappy' },
  { syskey: 5, t1: 'sosad', t2: 'Very unhappy' },
];

/** Most people are content. */
const usual = [0, 1, 2, 1, 0, 1, 3, 2, 1, 2, 0, 1, 4];

/** One mood for each person and day, by "yyyyMMdd key". The employee has not chosen one today. */
const recorded = store((world) => {
  const moods = new Map<string, EmojiType>();
  for (const day of eachDayOfInterval({ start: startOfMonth(world.now()), end: world.now() })) {
    for (const { empSK } of world.company.people)
      moods.set(`${dayText(day)} ${empSK}`, types[usual[(empSK + 3 * day.getDate()) % usual.length]]);
  }
  moods.delete(`${today(world)} ${employee}`);
  return moods;
});

/** The mood of the day, and the counts that are made of everybody's. */
export function moods(world: World): Answers {
  /** The counts of the days whose text begins so. */
  const counts = (days: string, n3: number) =>
    types.map((type) => {
      const found = [...recorded(world)].filter(([key, mood]) => key.startsWith(days) && mood === type);
      return { t2: type.t1, t3: String(found.length), n3 };
    });

  return {
    'serviceDailyLog/getEmojiType': () => ({ arr: types }),
    'serviceDailyLog/readEmojiType': ({ n2 }) => recorded(world).get(`${today(world)} ${n2}`) ?? null,
    'serviceDailyLog/saveEmoji': ({ n1, n2 }) => {
      const mood = types.find(({ syskey }) => syskey === n1);
      if (!mood) return { state: false, msgDesc: 'There is no such mood.' };
      recorded(world).set(`${today(world)} ${n2}`, mood);
      return { state: true, msgDesc: 'Saved Successfully.' };
    },
    'serviceDailyLog/readEmojiCount': () => ({
      arr: [...counts(today(world), 1), ...counts(today(world).slice(0, 6), 2)],
    }),
  };
}
