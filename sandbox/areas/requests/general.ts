/*
 * Serves general requests and the fixed lists of service types, request types and cost centers.
 * Searching, saving and deleting work on the same list of requests, taken from the world at each
 * call. Setting up these answers also puts a sample quotation among the world's files.
 */
import {
  costCenters,
  generalRequests,
  requestTypes,
  saveGeneral,
  serviceTypes,
} from '../../company/requests/general.ts';
import { accept, maySee, paper, touches, withdraw } from '../../company/requests/keeping.ts';
import type { Answers, World } from '../../company/world.ts';

/** General requests, and the lists that they are classed by. */
export function general(world: World): Answers {
  const requests = () => generalRequests(world);
  world.files.set('general/quotation.svg', paper('Quotation', 'One laptop charger, 65 W', '48,000 MMK'));

  // A general request has a single day, t5, which is passed to touches as both start and end.
  // Deleting finds the row by t1 instead of syskey, and it must be the asker's own.
  return {
    'serviceGeneral/servicetype': () => ({ state: true, datalist: serviceTypes }),
    'serviceGeneral/servicerequesttype': () => ({ state: true, datalist: requestTypes }),
    'serviceGeneral/servicecostcenter': () => ({ state: true, datalist: costCenters }),
    'serviceGeneral/searchGeneral': ({ fromdate, todate }, { person }) => ({
      state: true,
      dataList: requests().filter(
        ({ parentid, t5 }) => maySee(world, person, parentid) && touches([t5, t5], fromdate, todate),
      ),
    }),
    'serviceGeneral/saveGeneral': (body, { person }) =>
      accept(requests(), body['syskey'], person, (sender) => saveGeneral(world, body, sender)),
    'serviceGeneral/deleteRequest': ({ t1 }, { person }) =>
      withdraw(requests(), (row) => row.t1 === t1 && row.parentid === person?.empSK),
  };
}
