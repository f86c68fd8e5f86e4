import { leaveRow } from './leave';

it.each([
  [
    { typeSK: 11, appliedtime: '09:00', fromtime: 'PM', totime: 'am' },
    { n1: 11, typeSK: 11, t10: '09:00', appliedtime: '09:00', n8: 2, n4: 1 },
  ],
  [
    { n1: '12', t10: '09:30', n8: '2', n4: 1 },
    { n1: 12, typeSK: 12, t10: '09:30', appliedtime: '09:30', n8: 2, n4: 1, fromtime: 'PM', totime: 'AM' },
  ],
  [
    { empSK: 1003, t4: '20261204' },
    { parentid: 1003, apporveDate: '20261204' },
  ],
  [
    { n8: 2, fromtime: 'AM' },
    { n8: 2, fromtime: 'AM' },
  ],
  [{ fromtime: null }, { n8: 1, n4: 2, fromtime: '', totime: '' }],
])('a leave that is sent as %o is read with %o', (sent, read) => {
  expect(leaveRow(sent)).toMatchObject(read);
  expect(leaveRow(leaveRow(sent))).toEqual(leaveRow(sent));
});
