/*
 * Lists, saves and withdraws requests to correct attendance, and offers the faulty records that
 * such a request can be about. The two searches are one function given different types. Records
 * are checked against the stored requests each time, so a record leaves the offer once it is asked
 * for and returns when its request is withdrawn.
 */
import { type CorrectableRecord, correctionTypes } from '../../../src/records/requests/correction.ts';
import { correctionRequests, faultyRecords, saveCorrection } from '../../company/requests/corrections.ts';
import { accept, maySee, touches, withdraw } from '../../company/requests/keeping.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

const { incomplete, unregistered } = correctionTypes;

/** Requests to correct the attendance, and the records that they can be about. */
export function corrections(world: World): Answers {
  const requests = () => correctionRequests(world);
  const search =
    (type: number): Answer =>
    (body, { person }) => {
      const dataList = requests().filter(
        (request) => request.type === type && maySee(world, person, request.empSyskey) && isOfDays(request, body),
      );
      return { state: dataList.length > 0, dataList };
    };
  // The two types point to their records by different keys, so the type picks the field to
  // compare. A request with status 3 does not count, which makes its record available again.
  const isAskedFor = (record: CorrectableRecord, type: number) => {
    const key = type === incomplete ? 'incompleteBatchNo' : 'inoutSyskey';
    return requests().some((request) => request.type === type && request.status !== 3 && request[key] === record[key]);
  };

  return {
    'serviceAttApproval/searchAttApproval': search(incomplete),
    'serviceAttApproval/searchUnregAttApproval': search(unregistered),
    'serviceAttApproval/saveAttApprovalList': (body, { person }) =>
      accept(requests(), body['syskey'], person, (sender) => saveCorrection(world, body, sender)),
    'serviceAttApproval/deleteAttApproval': ({ syskey }, { person }) =>
      withdraw(requests(), (row) => row.syskey === syskey && row.empSyskey === person?.empSK && row.status === 1),

    // Type 2 asks for both types.
    'serviceAttApproval/getAttApprovalList': (body, { person }) => {
      const types = body['type'] === 2 ? [incomplete, unregistered] : [Number(body['type'])];
      // The dates are put into slashed form last, because the filter by days works on the stored
      // form.
      const dataList = types
        .flatMap((type) => (person ? faultyRecords(world, person, type) : []).filter((row) => !isAskedFor(row, type)))
        .filter((record) => isOfDays(record, body))
        .map((record) => ({ ...record, dateIn: slashed(record.dateIn), dateOut: slashed(record.dateOut) }));
      return { state: dataList.length > 0, dataList };
    },
  };
}

function isOfDays({ dateIn, dateOut }: CorrectableRecord, { fromdate, todate }: Body): boolean {
  // A record may lack one of its two days. The other then stands in for it, so the record counts
  // as lying on that single day.
  return touches([dateIn || dateOut, dateOut || dateIn], fromdate, todate);
}

function slashed(day: string): string {
  // Turns 20310405 into 05/04/2031, and leaves an empty day empty.
  return day && `${day.slice(6)}/${day.slice(4, 6)}/${day.slice(0, 4)}`;
}
