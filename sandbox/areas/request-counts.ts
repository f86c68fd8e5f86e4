/*
 * Counts the asker's own leave requests whose n5 is 1 and sets the other kinds to a fixed 0. The
 * total is summed over the finished counts, before totalcount joins them in the reply.
 */
import { leaveRequests } from '../company/requests/leave.ts';
import type { Answers, World } from '../company/world.ts';

/** How many of a person's own requests of each kind wait for a decision. */
export function requestCounts(world: World): Answers {
  return {
    'serviceRegistrationAPI/getRequestNotiCountByEmpSK': (_, { person }) => {
      const counts = {
        claim: 0,
        earlyout: 0,
        general: 0,
        inclomplete: 0,
        late: 0,
        leave: leaveRequests(world).filter(({ empSK, n5 }) => empSK === person?.empSK && n5 === 1).length,
        overtime: 0,
        training: 0,
        travel: 0,
        unregister: 0,
      };
      return { ...counts, totalcount: Object.values(counts).reduce((sum, count) => sum + count) };
    },
  };
}
