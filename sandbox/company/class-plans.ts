import { addDays } from 'date-fns';
import type { TrainingClassPlan } from '../../src/records/requests/training.ts';
import { dayText } from './days.ts';
import { store } from './world.ts';

const plans: [course: string, beginsIn: number][] = [
  ['First Aid at Work', -30],
  ['Customer Care', -12],
  ['ကွန်ပျူတာအခြေခံသင်တန်း', -6],
  ['Negotiation Skills', 9],
  ['အရောင်းမြှင့်တင်ရေးသင်တန်း', 23],
];

/** The tenant's training classes of three days each, held and to come. */
export const classPlans = store(({ now }) =>
  plans.map(([t2, beginsIn], place): TrainingClassPlan => ({
    syskey: 701 + place,
    t1: `TC-0${place + 1}`,
    t2,
    t3: dayText(addDays(now(), beginsIn)),
    t4: dayText(addDays(now(), beginsIn + 2)),
  })),
);
