import { waitingRequests } from '../../company/requests/counts.ts';
import type { Answers, World } from '../../company/world.ts';

/** The counts on the tiles of the requests. */
export function requestCounts(world: World): Answers {
  return {
    'serviceRegistrationAPI/getRequestNotiCountByEmpSK': (_, { person }) => waitingRequests(world, person?.empSK),
  };
}
