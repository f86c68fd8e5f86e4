import { dailyLogEntry } from '@/records/attendance/daily-log';
import {
  allDayChange,
  classNameOf,
  type EntryDraft,
  draftOf,
  earliestEnd,
  noGroup,
  recordOf,
  type SaveMode,
  startingAt,
  typeChange,
  openedEntry,
} from './draft';

const now = new Date(2027, 0, 4, 14, 5);
const types = [{ syskey: 4, t2: 'Onsite In' }];
const groups = [{ key: 501, name: 'First Aid' }];
const here = { name: 'Market', latitude: 16.7, longitude: 96.2 };

const event = { syskey: 7, n8: 1, t1: '20270101', t2: '20270102', t3: '9:30 AM', t4: '1:00 PM', n15: 1 };
const started = { syskey: 8, t1: '20270103', t3: '9:05 AM', t13: '9:05 AM', t7: 'Office', n9: 16.8, n10: 96.1, n15: 2 };
const ended = { ...started, t4: '11:00 AM', t14: '11:00 AM', t15: 'Harbour', n11: 16.9, n12: 96.3, n13: 1 };
const night = { startTime: '22:00', endTime: '06:00' };
const storedNight = { ...event, t1: '20270104', t2: '20270105', t3: '10:00 PM', t4: '6:00 AM' };
const inGroup = { n16: 501, t16: 'First Aid' };

describe('the record of an entry', () => {
  it.each<[string, SaveMode, object, Partial<EntryDraft>, object]>([
    [
      'a new event',
      'save',
      { n8: 1, t1: '20270104' },
      { description: 'One\nTwo' },
      { syskey: 0, t2: '20270104', t3: '2:00 PM', t14: '3:00 PM', t6: 'One<br>Two', t7: '', n2: '', n9: '', n11: null },
    ],
    ['a moved event', 'save', event, { day: '2027-01-31' }, { t1: '20270131', t2: '20270201', t3: '9:30 AM' }],
    ['a night', 'save', { n8: 1, t1: '20270131' }, night, { t1: '20270131', t2: '20270201', t4: '6:00 AM' }],
    ['a night that is moved', 'save', storedNight, { day: '2027-01-08' }, { t1: '20270108', t2: '20270109' }],
    ['a moment', 'save', { ...storedNight, t2: '20270104', t4: '10:00 PM' }, { description: 'x' }, { t2: '20270104' }],
    [
      'a night no more',
      'save',
      storedNight,
      { startTime: '13:00', endTime: '14:00' },
      { t1: '20270104', t2: '20270104' },
    ],
    ['a night that takes all day', 'save', storedNight, { allDay: true }, { t2: '20270104', t4: '5:30 PM' }],
    [
      'a way home, which has one time',
      'save',
      { ...storedNight, t2: '', t3: '6:00 AM', n6: 2 },
      {},
      { t2: '20270104' },
    ],
    ['all day', 'save', event, { allDay: true }, { t3: '9:00 AM', t13: '9:00 AM', t4: '5:30 PM', n13: 1 }],
    ['all day no more', 'save', event, allDayChange(false, dailyLogEntry(event), now), { t4: '1:00 PM', n13: 0 }],
    ['onsite', 'save', event, typeChange(types[0], now), { t3: '2:05 PM', t4: '', n2: 4, n6: 1 }],
    ['a type that the list lacks', 'save', { ...event, n2: 9, n6: 2 }, {}, { n2: 9, n6: 2 }],
    ['no group any more', 'save', { ...event, ...inGroup }, { group: noGroup }, { t10: '', t16: '', n16: 0 }],
    [
      'a check-in, which was begun before midnight',
      'checkIn',
      { t1: '20270103' },
      { group: '501' },
      {
        t1: '20270104',
        t2: '20270104',
        t3: '2:05 PM',
        t4: '',
        t7: 'Market',
        t15: 'Market',
        t16: '501',
        n8: 0,
        n9: 16.7,
        n11: 0,
        n16: 501,
      },
    ],
    [
      'its end',
      'end',
      started,
      {},
      { t2: '20270103', t3: '9:05 AM', t14: '2:05 PM', t7: 'Office', t15: 'Market', n9: 16.8, n11: 16.7, n18: 1 },
    ],
    ['its end in a group', 'end', { ...started, ...inGroup }, {}, { t15: 'Office', t10: '501', t16: '', n15: 2 }],
    [
      'an ended check-in, whose stamps no type changes',
      'save',
      { ...ended, ...inGroup },
      typeChange(types[0], now),
      { t3: '9:05 AM', t4: '11:00 AM', t15: 'Harbour', t16: 'First Aid', n11: 16.9, n13: 1 },
    ],
  ])('%s', (_, mode, opened, changes, expected) => {
    const entry = dailyLogEntry(opened);
    const circumstances = { entry, types, groups, here, empSK: 1003, origin: 1, now };
    expect(recordOf(mode, { ...draftOf(entry, now), ...changes }, circumstances)).toMatchObject(expected);
  });
});

it.each([
  [{ n16: 501, t16: '501' }, 'First Aid'],
  [{ n16: 9, t16: '9', t10: 'Cooking' }, 'Cooking'],
  [{ n16: 9, t16: '9' }, '-'],
  [{ t16: 'valid' }, '-'],
])('names the class group of %j', (entry, name) => {
  expect(classNameOf(dailyLogEntry(entry), groups)).toBe(name);
});

describe('the times proposed for an event', () => {
  it.each([
    [10, 7, '10:00', '11:00'],
    [10, 53, '11:00', '12:00'],
    [23, 10, '23:15', '00:15'],
    [23, 58, '23:45', '00:45'],
  ])('at %i:%i', (hour, minute, startTime, endTime) => {
    expect(draftOf(dailyLogEntry({ n8: 1 }), new Date(2027, 0, 4, hour, minute))).toMatchObject({ startTime, endTime });
    expect(startingAt(startTime)).toEqual({ startTime, endTime });
  });
});

it.each([
  ['9:00 AM', '10:00 AM', '09:00'],
  ['9:50 AM', '10:45 AM', '09:00'],
  ['11:00 AM', '12:00 PM', undefined],
  ['10:00 PM', '6:00 AM', undefined],
  ['9:00 AM', '1:30 AM', undefined],
  ['', '1:30 PM', undefined],
])('offers for an event from "%s" to "%s" no end before %s', (t3, t4, earliest) => {
  expect(earliestEnd(draftOf(dailyLogEntry({ ...event, t3, t4 }), now))).toBe(earliest);
});

it('opens an entry with its day and its stamps as they are saved', () => {
  const listed = dailyLogEntry({ t1: '05/01/2026', t3: '09:05 am', t13: '09:05 AM', t4: '13:00' });
  expect(openedEntry(listed)).toMatchObject({ t1: '20260105', t3: '9:05 AM', t13: '9:05 AM', t4: '1:00 PM', t14: '' });
});
