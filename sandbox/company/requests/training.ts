import { subDays } from 'date-fns';
import { type TrainingRequest, trainingRequest } from '../../../src/records/requests/training.ts';
import { dayText, today } from '../days.ts';
import type { Person } from '../people.ts';
import { type Body, nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

/** What the sandbox starts with; `ago` counts days. */
const examples = [
  { by: 1003, ago: 40, n3: 2, t4: 'First Aid at Work' },
  { by: 1003, ago: 21, n3: 3, t4: 'Advanced Photography' },
  { by: 1004, ago: 6, n3: 1, t4: 'အရောင်းမြှင့်တင်ရေးသင်တန်း' },
  { by: 1003, ago: 2, n3: 1, t4: 'Negotiation Skills' },
];

/** Everybody's training requests, latest first. */
export const trainingRequests = store((world) => {
  const requests: TrainingRequest[] = [];
  for (const { by, ago, ...fields } of examples)
    save(requests, fields, world.company.person(by)!, dayText(subDays(world.now(), ago)));
  return requests;
});

/** Saves a request as its applicant or its decider sends it. What is not sent stays: `syskey` and `n3` make a decision. */
export function saveTraining(world: World, sent: Body, sender: Person): void {
  save(trainingRequests(world), sent, sender, today(world));
}

function save(requests: TrainingRequest[], sent: Body, { empSK, userId, userName }: Person, day: string): void {
  const stored = requests.find(({ syskey }) => syskey === Number(sent['syskey'])) ?? {
    syskey: nextKey(requests, 901),
    parentid: empSK,
    empid: userId,
    empname: userName,
    t1: day,
    createddate: day,
  };
  const { t2, t4, n1, n2, n3 } = trainingRequest({ ...stored, ...sent });
  keep(requests, { ...stored, t2, t3: userName, t4, n1, n2, n3 });
}
