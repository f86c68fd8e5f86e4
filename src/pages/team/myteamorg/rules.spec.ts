import { teamMemberRecord } from '@/records/attendance/team';
import { memberDay } from './member-day';
import { noFilters, type TeamQuestion, teamRequest } from '@/pages/team/team-request';

describe('the request for a team', () => {
  const own = { locatinTypeSK: 0, directRO: true };
  it.each<[Partial<TeamQuestion>, string, object]>([
    [{}, 'orgchart1', { ...own, start: 0, size: 600 }],
    [{ search: 'Ko', among: 37 }, 'orgchart1', { ...own, empId: 'Ko', size: 37 }],
    [
      { mode: 'myteaminfo', t1: 7, checkIn: 'Off', isChosen: true },
      'getAbsentByRo1',
      { ...own, t1: 7, start: 0, size: 20 },
    ],
    [{ mode: 'admin', page: 2 }, 'getALLEmpDetailList1', { sortingSK: 1, start: 40, size: 20 }],
    [
      { mode: 'admin', checkIn: 'On', isChosen: true, search: 'Ko' },
      'getTimeInListByRo1',
      { sortingSK: 1, locatinTypeSK: 0, all: true, empId: 'Ko', size: 20 },
    ],
  ])('with %j is %s', (question, operation, fields) => {
    const request = teamRequest({ ...noFilters, mode: 'home', page: 0, ...question });
    expect([request.operation, request.fields]).toEqual([`serviceAttendance/${operation}`, fields]);
  });
});

describe("a member's day", () => {
  it.each([
    [
      { inoutflag: '0', t6: 2 },
      { words: 'Approved', leaveStatus: 'L' },
    ],
    [{ inoutflag: 0, t6: '6' }, {}],
    [{ inoutflag: 1, t5: '9:06 AM', t9: '20240106' }, { words: '9:06 AM' }],
    [
      { inoutflag: 1, t5: '9:06 AM', t9: '20240105' },
      { words: '9:06 AM', since: '05/01/2024' },
    ],
    [{ inoutflag: 2, t7: '9:06 AM', t5: '5:30 PM', t9: '20240105' }, { words: '9:06 AM\n5:30 PM' }],
    [{ t6: '0' }, {}],
  ])('%j reads %j', (member, day) => expect(memberDay(teamMemberRecord(member), '20240106')).toEqual(day));
});
