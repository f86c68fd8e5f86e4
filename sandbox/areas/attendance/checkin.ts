import { format } from 'date-fns';
import type { InOut } from '../../../src/records/attendance/attendance.ts';
import type { QrDisplaySettings } from '../../../src/records/attendance/qr.ts';
import { attendance, lastRecord } from '../../company/attendance/attendance.ts';
import { conversation } from '../../company/chat/conversations.ts';
import type { Person } from '../../company/people.ts';
import type { Answers, Body, World } from '../../company/world.ts';

/** Check-ins, and attendance by QR code. */
export function checkin(world: World): Answers {
  return { ...groups(world), ...employeeCodes(world), ...officeCodes(world), ...webSignIn(world) };
}

function groups(world: World): Answers {
  return {
    'serviceDailyLog/getQuickTracking': ({ t1, t2, t3 }) => {
      const meetsHere = (key: number) => {
        const place = conversation(world, key)?.place;
        const offsets = place && [place.latitude - Number(t2), place.longitude - Number(t3)];
        return offsets?.every((offset) => Math.abs(offset) <= place!.allowance);
      };
      return { n1: String(t1).split(',').map(Number).find(meetsHere) ?? 0 };
    },
    'serviceAttendance/saveTrackingData': () => ({ state: true }),
  };
}

/** An administrator scans the code on an employee's card. */
function employeeCodes(world: World): Answers {
  const { company } = world;
  return {
    'serviceAttendance/getEmpDataByEmpSK': ({ t1 }) => {
      const person = company.person(t1);
      if (!person) return { flag: false };
      const { empSK, userId, userName, position, t2 } = person;
      return {
        flag: true,
        t4: lastRecord(world, empSK).t5,
        ...scanTime(world, 't5', 't6'),
        empID: userId,
        t2: userName,
        t3: `A${empSK}`,
        empsyskey: empSK,
        t19: t2,
        position,
      };
    },
    'serviceLogin/saveScannedQRData1': (body) => {
      const { t1, t5, t8, n7, n8, locationSK } = body;
      record(world, company.person(t1)!, t5 as InOut, { t8, n7, n8, locationSK });
      return { state: true };
    },
  };
}

/** Employees scan the code that an administrator's phone shows. A code serves once. */
function officeCodes(world: World): Answers {
  const { company, live } = world;
  const codes = new Map<number, QrDisplaySettings>();
  let made = 9000;

  const use = (syskey: unknown) => {
    const code = codes.get(Number(syskey));
    codes.delete(Number(syskey));
    return code;
  };
  const inOut = (code: QrDisplaySettings, person: Person, action: InOut) =>
    record(world, person, action, { t8: code.t6, n7: code.n4, n8: code.n5, locationSK: code.n6 });

  live.on('QR-CheckIn', (data) => {
    const { t2, t5, t7, syskey, empSK } = data as Body;
    const person = company.person(empSK)!;
    const code = use(syskey);
    if (code) inOut(code, person, t5 === 'IN' ? 'In' : 'Out');
    live.tell('QR-Response', {
      flag: !!code,
      t1: code ? '' : 'This QR code was used already. Please scan the new one.',
      t2,
      t3: person.userName,
      t4: person.position,
      t6: t7,
      t9: person.t2,
      t12: t5,
      ...scanTime(world, 't13', 't14'),
      n7: 0,
    });
  });
  live.on('QR-Success', (data) => live.tell('QR-Response', data));

  return {
    'serviceQR/saveQR': (body) => {
      codes.set(++made, body as unknown as QrDisplaySettings);
      return { state: true, syskey: made };
    },
    'serviceLogin/readGeneratedQR1': ({ syskey }, { person }) => {
      const code = codes.get(Number(syskey));
      if (!code) return { syskey: 0 };
      const reply = { ...code, syskey: Number(syskey), ...scanTime(world, 't4', 't5'), n2: 1 };
      if (code.n7 !== 0 || code.n9 !== 1) return reply;
      // Whoever has not timed out yesterday arrives all the same.
      const { t1, t3, t5 } = lastRecord(world, person!.empSK);
      const action = t5 === 'In' && t3 === t1 ? 'Out' : 'In';
      inOut(use(syskey)!, person!, action);
      return { ...reply, flag: action.toUpperCase() };
    },
  };
}

/** Somebody signs in on a web page by scanning its code. */
function webSignIn({ live }: World): Answers {
  live.on('pellora-login', () => live.tell('pellora-success', { role: 1 }));
  return {
    'serviceQR/checkValidWebLoginQR': ({ syskey }, { person }) =>
      syskey
        ? { empsyskey: person?.empSK ?? 1, empID: person?.userId ?? '' }
        : { empsyskey: 0, t1: 'The code is too old.' },
  };
}

/** Today and the time of day, in fields of the given names. */
function scanTime<D extends string, T extends string>(world: World, day: D, time: T) {
  const now = world.now();
  return { [day]: format(now, 'yyyyMMdd'), [time]: format(now, 'h:mm a') } as Record<D | T, string>;
}

function record(world: World, { empSK }: Person, t5: InOut, place: Record<'t8' | 'n7' | 'n8' | 'locationSK', unknown>) {
  const now = world.now();
  attendance(world).push({
    t1: String(empSK),
    t2: `A${empSK}`,
    t3: format(now, 'yyyyMMdd'),
    t4: format(now, 'HH:mm:ss'),
    t5,
    t6: '',
    t8: String(place.t8),
    t9: 'Other',
    n7: Number(place.n7).toFixed(6),
    n8: Number(place.n8).toFixed(6),
    locationSK: String(place.locationSK),
  });
}
