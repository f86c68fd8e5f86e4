/*
 * Reads back the times that employees have recorded, paired as records of in and out, and applies
 * later corrections to them. Employees reach their own records through empSK and syskey, while an
 * officer or admin changes a single time by its key. The reading side reshapes the pairs into flat
 * rows, either one per record or one per unregistered time. Corrections are written into the time
 * objects or added to the attendance list.
 */
import { format, parse } from 'date-fns';
import type { AttendanceRecord, InOutRecord, UnregisteredCheckin } from '../../../src/records/attendance/attendance.ts';
import { unregistered } from '../../../src/records/attendance/place-text.ts';
import { attendance } from '../../company/attendance/attendance.ts';
import {
  clockOf,
  hoursOf,
  isUnregistered,
  keyOfTime,
  timeByKey,
  type TimeRecord,
  timeRecords,
} from '../../company/attendance/time-records.ts';
import { places } from '../../company/places.ts';
import type { Answers, Body, World } from '../../company/world.ts';

const unknown = { state: false, msgDesc: 'This record was not found.' };
const updated = { state: true, msgDesc: 'Updated Successfully.' };

/** Everybody's times in and out as they are read back, and what is changed of them afterwards. */
export function timeHistory(world: World): Answers {
  // Searches only the records of the employee named, so a key belonging to somebody else is not
  // found. The key is compared strictly, without conversion.
  const own = ({ empSK, syskey }: Body) => timeRecords(world, empSK).find((record) => record.syskey === syskey);

  return {
    'serviceAttendance/readInOut': (body) => {
      const records = timeRecords(world, body['t1']).map((record) => listed(world, record));
      return pageOf(records, body);
    },
    'serviceAttendance/updateInOut': (body) => {
      const record = own(body);
      if (!record) return unknown;
      if (record.timeIn) record.timeIn.t8 = String(body['locationin']);
      // A request without locationout leaves the stored place as it is.
      if (record.timeOut) record.timeOut.t8 = String(body['locationout'] ?? record.timeOut.t8);
      return updated;
    },
    'serviceAttendance/incompleteInOut': (body) => {
      const record = own(body);
      if (!record) return unknown;
      // The text goes to the existing time out or to a new one. The new one is a copy of the time
      // in, so it keeps that day, clock and position, while t6 is emptied so that the photo is not
      // shown twice.
      const t8 = String(body['t8']);
      // A record that is still open ends where it began.
      if (record.timeOut) record.timeOut.t8 = t8;
      else attendance(world).push({ ...record.timeIn!, t5: 'Out', t6: '', t8 });
      return updated;
    },

    'serviceSummary/readLocUnregiterList': (body) =>
      pageOf(
        timeRecords(world, body['t1']).flatMap((record) => checkins(world, record)),
        body,
      ),
    'serviceAttendance/updateInOutRecordByAdmin': ({ syskey, t2, n2, locationin, locationout }, { person }) => {
      // The key belongs to one time, not to a record, so in and out are corrected separately.
      const time = timeByKey(world, syskey);
      if (!time) return unknown;
      // The change needs a person with `ro` or `admin` set, and is refused before anything is
      // written.
      if (!person?.ro && !person?.admin) return { state: false, msgDesc: 'You may not change this record.' };
      // The clock arrives as '1:05 PM' and is stored as '13:05:00', the day in t3 staying the
      // same. A text that does not parse makes format throw, before any field has changed.
      time.t4 = format(parse(String(t2), 'h:mm a', 0), 'HH:mm:ss');
      // Both places may be sent, but only the one for the side this time stands for is used.
      time.t8 = String(time.t5 === 'In' ? locationin : locationout);
      time.locationSK = String(n2);
      return updated;
    },
  };
}

/** `start` and `size` are the numbers of the first and the last row, from 1. */
function pageOf<R>(rows: R[], { start, size }: Body) {
  // Start 21 and size 40 give slice(20, 40), rows 21 to 40, with the total counted over all rows.
  return { state: true, totalCount: rows.length, dataList: rows.slice(Number(start) - 1, Number(size)) };
}

function listed(world: World, record: TimeRecord): AttendanceRecord {
  // A missing side still fills its fields, with a day of '00000000', empty texts and 0
  // coordinates. An empty type means that there is no time; a time whose place is not in the
  // register gets the `unregistered` text instead.
  const side = (time?: InOutRecord) => ({
    day: time?.t3 ?? '00000000',
    place: time?.t8 ?? '',
    type: time ? (places(world).find(({ syskey }) => syskey === Number(time.locationSK))?.t7 ?? unregistered) : '',
    lat: Number(time?.n7 ?? 0),
    lng: Number(time?.n8 ?? 0),
    photo: time?.t6 ?? '',
  });
  const { syskey, timeIn, timeOut } = record;
  const [from, to] = [side(timeIn), side(timeOut)];
  return {
    syskey,
    outsyskey: keyOfTime(world, timeOut),
    t5: hoursOf(record),
    t1: from.day,
    t2: clockOf(timeIn),
    t3: to.day,
    t4: clockOf(timeOut),
    locationin: from.place,
    typeIn: from.type,
    inlat: from.lat,
    inlng: from.lng,
    inupload: from.photo,
    locationout: to.place,
    typeOut: to.type,
    outlat: to.lat,
    outlng: to.lng,
    outupload: to.photo,
  };
}

/** The unregistered times of a record, the later one first. */
function checkins(world: World, { timeIn, timeOut }: TimeRecord): UnregisteredCheckin[] {
  // A missing side becomes an empty array, which flat removes. The objects themselves are passed
  // on, so the comparison with timeIn below can tell the two sides apart; copying them first would
  // turn each row into an out.
  return [timeOut ?? [], timeIn ?? []]
    .flat()
    .filter(isUnregistered)
    .map((time) => ({
      syskey: keyOfTime(world, time),
      insyskey: keyOfTime(world, timeIn),
      t1: time.t3,
      t2: clockOf(time),
      n1: Number(time.t1),
      n5: Number(time.t1),
      ...(time === timeIn
        ? { n3: 1, locationin: time.t8, locationout: '' }
        : { n3: 2, locationin: '', locationout: time.t8 }),
    }));
}
