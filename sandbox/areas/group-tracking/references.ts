/*
 * Serves the references, which are the world's jobs, and the schedules that point to them by `n1`.
 * The first schedules are derived from the jobs. Both kinds are changed through `save` and
 * `remove`, which work on the given list in place and answer with success or a refusal. A
 * reference stays as long as a schedule points to it, and two references cannot share a `t1`.
 */
import { addDays } from 'date-fns';
import { jobReference, type ReferenceSchedule, referenceSchedule } from '../../../src/records/chat/group-tracking.ts';
import { dayText } from '../../company/days.ts';
import { administrator } from '../../company/people.ts';
import { places } from '../../company/places.ts';
import { jobs } from '../../company/references.ts';
import { type Answers, nextKey, store, type World } from '../../company/world.ts';

/** The newest first. */
export const schedules = store((world): ReferenceSchedule[] =>
  jobs(world)
    .slice(1)
    .map(({ syskey: n1, t1 }, index) => {
      // The schedules take the first five places in turn. A missing place leaves its name empty
      // and its key 0.
      const place = places(world).at(index % 5);
      // Index 1 starts 14 - 4 = 10 days from now and ends a day later, as 1 % 3 is 1. From index 4
      // on the start lies in the past.
      const day = (later: number) => dayText(addDays(world.now(), 14 - 4 * index + later));
      const [t4, t5] = index % 2 ? ['13:30 PM', '17:00 PM'] : ['09:00 AM', '12:00 PM'];
      return {
        syskey: n1 + 200,
        t1,
        n1,
        t2: day(0),
        t3: day(index % 3),
        t4,
        t5,
        t6: place?.t1 ?? '',
        n3: place?.syskey ?? 0,
        n2: administrator,
      };
    }),
);

/** The references and their schedules. */
export function references(world: World): Answers {
  return {
    'serviceJob/searchJob': ({ pager }) => {
      const { current, size } = pager as Pager;
      return { state: true, totalCount: jobs(world).length, jobArl: jobs(world).slice(current - 1, size) };
    },
    'serviceJob/getJobComboData': () => ({ state: true, jobArl: jobs(world) }),
    'serviceJob/saveJob': ({ syskey, t1, t2, t3 }) =>
      jobs(world).some((job) => job.t1 === t1 && job.syskey !== syskey)
        ? refusal('This Ref ID exists already.')
        : save(jobs(world), jobReference({ syskey, t1, t2, t3 })),
    'serviceJob/deleteJob': ({ syskey }) =>
      schedules(world).some(({ n1 }) => n1 === syskey)
        ? refusal('This reference has a schedule.')
        : remove(jobs(world), syskey),
    'serviceSchedule/searchSchedule': ({ pager }) => {
      const { current, size } = pager as Pager;
      const all = schedules(world);
      // Pages count from 1: page 2 of size 10 is `slice(10, 20)`.
      return { state: true, totalCount: all.length, dataArl: all.slice((current - 1) * size, current * size) };
    },
    'serviceSchedule/saveSchedule': ({ sessionID: _, ...fields }) => save(schedules(world), referenceSchedule(fields)),
    'serviceSchedule/deleteSchedule': ({ syskey }) => remove(schedules(world), syskey),
  };
}

interface Pager {
  current: number;
  size: number;
}

function save<R extends { syskey: number }>(records: R[], sent: R) {
  const stored = records.find(({ syskey }) => syskey === sent.syskey);
  // A key of 0 means a new record. Any other key has to be in the list, so a record deleted
  // meanwhile does not come back.
  if (sent.syskey && !stored) return refusal('This record is gone.');
  if (stored) Object.assign(stored, sent);
  else records.unshift({ ...sent, syskey: nextKey(records) });
  // A new record went to the front of the list, so the first one carries the key just given.
  return { state: true, keyResult: (stored ?? records[0]).syskey, msgDesc: '' };
}

function remove(records: { syskey: number }[], key: unknown) {
  const index = records.findIndex(({ syskey }) => syskey === key);
  if (index < 0) return refusal('This record is gone.');
  records.splice(index, 1);
  return { state: true, msgDesc: '' };
}

function refusal(msgDesc: string) {
  return { state: false, keyResult: 0, msgDesc };
}
