/*
 * Serves the class plans and the training requests. A search shows the rows whose parentid the
 * asker may see, a save goes through accept to saveTraining, and a deletion takes only the asker's
 * own row while its n3 is 1.
 */
import { classPlans } from '../../company/class-plans.ts';
import { accept, maySee, withdraw } from '../../company/requests/keeping.ts';
import { saveTraining, trainingRequests } from '../../company/requests/training.ts';
import type { Answers, World } from '../../company/world.ts';

/** Training requests and their decisions. */
export function training(world: World): Answers {
  // Asks the world at each call, so no answer holds on to an older list.
  const requests = () => trainingRequests(world);
  return {
    'serviceTraining/readClassPlan': () => classPlans(world),
    'serviceTraining/readTrainingRequest': (_, { person }) => ({
      state: true,
      dataList: requests().filter(({ parentid }) => maySee(world, person, parentid)),
    }),
    'serviceTraining/saveTraining': (body, { person }) =>
      accept(requests(), body['syskey'], person, (sender) => saveTraining(world, body, sender)),
    'serviceTraining/deleteTraining': ({ syskey }, { person }) =>
      withdraw(requests(), (row) => row.syskey === syskey && row.parentid === person?.empSK && row.n3 === 1),
  };
}
