import type { InOutRecord } from '../../../src/records/attendance/attendance.ts';
import { joinPlace, splitPlace } from '../../../src/records/attendance/place-text.ts';
import {
  type AttApproval,
  attApproval,
  type CorrectableRecord,
  correctionTypes,
} from '../../../src/records/requests/correction.ts';
import { today } from '../days.ts';
import type { Person } from '../people.ts';
import { places } from '../places.ts';
import {
  clockOf,
  hoursOf,
  isIncomplete,
  isUnregistered,
  keyOfTime,
  timeByKey,
  timeRecords,
} from '../attendance/time-records.ts';
import { type Body, nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

const { incomplete, unregistered } = correctionTypes;

/** What the sandbox starts with; `nth` counts the applicant's records of that type from the oldest. */
const examples: (Body & { by: number; type: number; nth: number; status?: number })[] = [
  { by: 1003, type: incomplete, nth: 0, status: 3, reason: 'I forgot' },
  { by: 1007, type: incomplete, nth: 0, status: 2, reason: 'My battery was flat in the evening' },
  { by: 1006, type: incomplete, nth: 0, status: 4, reason: 'Left straight from a customer' },
  { by: 1003, type: unregistered, nth: 0, status: 3, locatoinSK: 5001, reason: 'The phone found no position' },
  { by: 1004, type: incomplete, nth: 0, reason: 'ရုံးဆင်းချိန် မှတ်ရန် မေ့သွားပါသည်', remark: 'Left at 5:40 PM' },
  { by: 1004, type: unregistered, nth: 0, locatoinSK: 5002, reason: 'Fetched goods on the way to the warehouse' },
  { by: 1003, type: unregistered, nth: 1, locatoinSK: 5001, reason: 'Visited a customer for the head office' },
  { by: 1008, type: incomplete, nth: 0, reason: 'I was with a customer until late' },
];

/** Everybody's requests to correct their attendance, latest first. */
export const correctionRequests = store((world) => {
  const requests: AttApproval[] = [];
  for (const { by, nth, status = 1, ...fields } of examples) {
    const applicant = world.company.person(by)!;
    const record = faultyRecords(world, applicant, fields.type).at(-1 - nth);
    if (!record) continue;
    const day = record.effectiveDate as string;
    save(world, requests, { ...record, ...fields, appliedDate: day, status: 1 }, applicant);
    if (status === 1) continue;
    save(world, requests, { syskey: requests[0].syskey, status }, world.company.person(applicant.officer)!);
    requests[0].approvedDate = day;
  }
  return requests;
});

/** Where the times were taken that an approval has given a registered place, for when it is taken back. */
const formerPlaces = store(() => new Map<InOutRecord, Pick<InOutRecord, 'locationSK' | 't8'>>());

/** Somebody's incomplete records or unregistered times, latest first, with their days as "yyyyMMdd". */
export function faultyRecords(world: World, person: Person, type: number): CorrectableRecord[] {
  const { userId: empID, userName: empName, empSK: empSyskey, position } = person;
  const row = (timeIn?: InOutRecord, timeOut?: InOutRecord): CorrectableRecord => ({
    empID,
    empName,
    empSyskey,
    position,
    inoutType: '',
    inoutSyskey: 0,
    incompleteBatchNo: 0,
    dateIn: timeIn?.t3 ?? '',
    timeIn: clockOf(timeIn),
    dateOut: timeOut?.t3 ?? '',
    timeOut: clockOf(timeOut),
    effectiveDate: (timeIn ?? timeOut)!.t3,
  });
  const records = timeRecords(world, empSyskey);
  if (type === incomplete) {
    return records
      .filter((record) => isIncomplete(world, record))
      .map(({ syskey, timeIn, timeOut }) => ({ ...row(timeIn, timeOut), incompleteBatchNo: syskey }));
  }
  return records
    .flatMap(({ timeIn, timeOut }) => [timeOut ?? [], timeIn ?? []].flat())
    .filter(isUnregistered)
    .map((time) => ({
      ...(time.t5 === 'In' ? row(time) : row(undefined, time)),
      inoutType: time.t5,
      inoutSyskey: keyOfTime(world, time),
    }));
}

/**
 * Saves a request as its applicant or its decider sends it. What is not sent stays: `syskey` and `status` make a
 * decision. An unregistered time has the place of its request for as long as that is approved.
 */
export function saveCorrection(world: World, sent: Body, sender: Person): void {
  const { type, status, inoutSyskey, locatoinSK } = save(world, correctionRequests(world), sent, sender);
  const time = type === unregistered && timeByKey(world, inoutSyskey);
  if (!time) return;
  Object.assign(time, formerPlaces(world).get(time));
  formerPlaces(world).delete(time);
  const place = places(world).find(({ syskey }) => syskey === locatoinSK);
  if (status !== 2 || !place) return;
  formerPlaces(world).set(time, { locationSK: time.locationSK, t8: time.t8 });
  time.locationSK = String(place.syskey);
  time.t8 = joinPlace({ ...splitPlace(time.t8), name: place.t1 });
}

function save(world: World, requests: AttApproval[], sent: Body, sender: Person): AttApproval {
  const stored = requests.find(({ syskey }) => syskey === Number(sent['syskey']));
  const { empSK, userId, userName, position } = world.company.person(stored?.empSyskey) ?? sender;
  const syskey = stored?.syskey ?? nextKey(requests, 301);
  // Only the record's own fields are kept, not the session that they came with.
  const known = Object.entries(sent).filter(([field]) => field in attApproval.fields);
  const request = attApproval({
    ...stored,
    ...Object.fromEntries(known),
    syskey,
    refNo: `AT-${syskey}`,
    empSyskey: empSK,
    empID: userId,
    empName: userName,
    position,
    userid: sender.userId,
    username: sender.userName,
  });
  // A decision about many at once tells of each only a part.
  if (stored && request.status !== 1) {
    const { status, userid, username } = request;
    Object.assign(request, stored, { status, userid, username });
  }
  request.approvedDate = request.status === 1 ? '' : today(world);
  const key = request.type === incomplete ? Number(request.incompleteBatchNo) : request.inoutSyskey;
  const time = timeByKey(world, key);
  const record = timeRecords(world, empSK).find(({ timeIn, timeOut }) => time && [timeIn, timeOut].includes(time));
  request.t7 = hoursOf(record ?? {}) || '0:00';
  keep(requests, request);
  return request;
}
