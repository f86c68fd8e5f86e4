import { myDayRow } from '@/records/attendance/daily-log';
import { inOutDetail, weekOf } from './week';
import { checkInvalidChar, removeInvalidChar } from './word-mask';

const entry = (t6: string, t1: string, t3: string, more = {}) => myDayRow({ n17: 1, n8: 1, t6, t1, t3, ...more });
const read = (...rows: Parameters<typeof weekOf>) =>
  weekOf(...rows).map(({ t1, day, data }) => [t1, day, data.map(({ t6 }) => t6).join()]);

describe('a week', () => {
  it('stands day by day and by the time on either clock, unsent rows first among equals', () => {
    const rows = [
      entry('no day', 'soon', '9:00 AM'),
      entry('next', '20240108', '8:00 AM'),
      entry('no time', '20240107', ''),
      myDayRow({ t6: 'out', t1: '20240107', t5: 'Out', t2: '1:00 AM', t4: '1:00 PM' }),
      myDayRow({ t6: 'in', t1: '20240107', t5: 'In', t2: '09:30:10' }),
      entry('noon', '20240107', '12:15 PM'),
      entry('nine', '20240107', '9:00 AM'),
      entry('night', '20240107', '12:15 AM'),
    ];
    expect(read(rows, [entry('unsent', '20240107', '9:00 AM'), entry('old', '20231201', '9:00 AM')])).toEqual([
      ['01/12/2023', 'Fri', 'old'],
      ['07/01/2024', 'Sun', 'night,unsent,nine,in,noon,out,no time'],
      ['08/01/2024', 'Mon', 'next'],
      ['', '', 'no day'],
    ]);
  });

  it('shows an unsent change in place of its entry, and beside one that is decided', () => {
    const on = (t6: string, syskey: number, more = {}) => entry(t6, '20240107', `${syskey}:00 AM`, { syskey, ...more });
    const rows = [on('old', 1), on('approved', 2, { n19: 2 }), on('calendar', 1, { n8: 3 })];
    expect(read(rows, [on('new', 1), on('late', 2)])).toEqual([['07/01/2024', 'Sun', 'new,calendar,late,approved']]);
  });

  it('tells a time in from a time out by its kind, not by its position', () => {
    const both = { t2: '9:00 AM', t4: '5:00 PM', locationin: 'Office|gate', outlat: 16, outlng: 96 };
    expect(['In', 'Out'].map((t5) => inOutDetail(myDayRow({ ...both, t5 })))).toMatchObject([
      { inouttext: 'In', time: '9:00 AM', locname: 'Office', lat: 0 },
      { inouttext: 'Out', time: '5:00 PM', locname: 'Unregistered', lat: 16 },
    ]);
  });
});

describe('the word mask', () => {
  it.each([
    ['Team CALL about SKILLS', 'Team $%call$% about S$%kill$%S', 'Team call about SkillS'],
    ['Callback, then rollback', '$%call$%back, then $%rollback$%', 'callback, then rollback'],
    ['5$% off', '5$% off', '5$% off'],
  ])('%s', (typed, sent, shown) => {
    expect([checkInvalidChar(typed), removeInvalidChar(sent)]).toEqual([sent, shown]);
  });
});
