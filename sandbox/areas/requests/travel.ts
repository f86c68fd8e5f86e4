/*
 * Serves travel requests and the destinations to choose from, and adds two sample attachments to
 * the world's files. Whose request it is comes from traveller, both for what a search may show and
 * for who may delete.
 */
import { destinationList } from '../../../src/records/requests/travel.ts';
import { accept, maySee, paper, touches, withdraw } from '../../company/requests/keeping.ts';
import { destinations, saveTravel, traveller, travelRequests } from '../../company/requests/travel.ts';
import type { Answers, World } from '../../company/world.ts';

/** Travel requests, their decisions and their destinations. */
export function travel(world: World): Answers {
  const requests = () => travelRequests(world);
  world.files.set('travelRequest/invitation.svg', paper('Invitation', 'We look forward to seeing you.'));
  world.files.set('travelRequest/ticket.svg', paper('Boarding pass', 'From Yangon, 07:30', 'Seat 14C'));

  // A setup list other than the destinations is answered as empty, not as an error. The search
  // reads only the first entry of travelDetailList for the days, so a request needs at least one
  // entry.
  return {
    'serviceTravel/getSetupList': ({ t1 }) => ({ state: true, datalist: t1 === destinationList ? destinations : [] }),
    'serviceTravel/searchTravelRequest': ({ t9, t10 }, { person }) => ({
      state: true,
      dataList: requests()
        .filter((request) => maySee(world, person, traveller(request)))
        .filter(({ travelDetailList: [{ t1, t2 }] }) => touches([t1, t2], t9, t10)),
    }),
    'serviceTravel/saveTravelRequest': (body, { person }) =>
      accept(requests(), body['syskey'], person, (sender) => saveTravel(world, body, sender)),
    'serviceTravel/deleteTravel': ({ syskey }, { person }) =>
      withdraw(requests(), (row) => row.syskey === syskey && traveller(row) === person?.empSK && row.status === 1),
  };
}
