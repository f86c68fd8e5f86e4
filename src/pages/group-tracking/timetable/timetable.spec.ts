import { TestBed } from '@angular/core/testing';
import { classes } from '@sandbox/areas/group-tracking/timetables';
import type { Sandbox } from '@sandbox/sandbox';
import { format } from 'date-fns';
import { page } from 'vitest/browser';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { stayAway } from '@/testing/away';
import { press, says } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { loseReply, outOfReach, sentTo, serverError } from '@/testing/servers';
import { convertTime } from './entry-rows';
import { firstError, whileEditing } from './plan';

const header = 'serviceAttendance/readGroupNRefByGroup';
const create = 'serviceAttendance/createSchedule';
const update = 'serviceAttendance/updateGroupDetail';
const monday = { syskey: 1, t1: '20240506', t2: 'MONDAY', t3: '08:30:00', t4: '13:30', n3: 2, n4: 502 };
const tuesday = { ...monday, syskey: 2, t1: '20240507', n3: 3 };
const twoDays = (server: Sandbox) => void classes(server).push({ ...monday }, { ...tuesday });

async function open(isInstructor: boolean, prepare?: (server: Sandbox) => void) {
  const { server } = await openScreen('ThemePage', {}, { prepare });
  await TestBed.inject(Navigation).push('CreateSchedulePage', { channelkey: 502, isInstructor });
  return server;
}

describe('The timetable of a class', () => {
  it('is created only with the key of its group, which is read again when it is missing', async () => {
    const server = await open(true, (server) => server.on(header, serverError));
    await press('Create');
    await says('Please choose day');
    await page.getByRole('checkbox', { name: format(new Date(), 'EEE') }).click();
    await pick('Start Time', '00:00');
    await pick('End Time', '23:59');
    await press('Create');
    await expect.poll(() => sentTo(server, header)).toHaveLength(2);
    expect(sentTo(server, create)).toEqual([]);

    server.on(header, () => ({ syskey: 44 }));
    await press('Create');
    await says('12:00 AM ~ 11:59 PM');
    expect(sentTo(server, create)).toMatchObject([
      { n1: 502, n2: 44, n4: 1, t6: String(new Date().getDay() + 1), t8: '00:00', t9: '23:59' },
    ]);
  });

  it('shows an entry that was moved, and closes when it is deleted whole', async () => {
    const server = await open(true, twoDays);
    await page.getByText('Monday (06/05/2024)').click();
    await pick('Date', '2024-05-08');
    await press('Update');
    await says('Wednesday (08/05/2024)');
    expect(sentTo(server, update)).toMatchObject([
      { syskey: 1, userid: 'V-003', t1: '20240508', t2: 'WEDNESDAY', n3: 4, t3: '08:30', n4: 502, n5: 1 },
    ]);

    await press('Timetable menu');
    await press('Delete All');
    await press('Yes');
    await expect.poll(() => document.querySelector('page-create-schedule')).toBeNull();
    expect(sentTo(server, update)[1]).toMatchObject({ syskey: 0, n4: 502, n5: 3 });
  });

  it('takes a deleted row out, and closes with the last one', async () => {
    await open(true, twoDays);
    const deleteLast = async () => {
      await expect.element(page.getByRole('button', { name: 'Yes' })).not.toBeInTheDocument();
      [...document.querySelectorAll('ion-item-option')].at(-1)!.click();
      await press('Yes');
    };
    await says('Tuesday (07/05/2024)');
    await deleteLast();
    await expect.element(page.getByText('Tuesday (07/05/2024)')).not.toBeInTheDocument();
    await says('Monday (06/05/2024)');
    await deleteLast();
    await expect.poll(() => document.querySelector('page-create-schedule')).toBeNull();
  });

  it('shows a row no more that somebody else has deleted', async () => {
    const server = await open(true, twoDays);
    await says('Tuesday (07/05/2024)');
    classes(server).pop();
    [...document.querySelectorAll('ion-item-option')].at(-1)!.click();
    await press('Yes');
    await says('This schedule is gone.');
    await expect.element(page.getByText('Tuesday (07/05/2024)')).not.toBeInTheDocument();
    await says('Monday (06/05/2024)');
  });

  it('offers a member nothing but the way back', async () => {
    await open(false, twoDays);
    await says('Monday (06/05/2024)');
    await expect.element(page.getByRole('button')).toHaveAccessibleName(/back/i);
  });

  it('shows a member what was planned since they opened it, and keeps that without a word where there is no answer', async () => {
    const server = await open(false, (server) => void classes(server).splice(0));
    await says('No Schedule Found');
    twoDays(server);
    stayAway(10);
    await says('Monday (06/05/2024)');

    server.distort = outOfReach;
    stayAway(10);
    await says("Can't connect right now.");
    await says('Monday (06/05/2024)');
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('takes the first entry where the server has words in place of none, and keeps those that show', async () => {
    const entries = 'serviceAttendance/readGroupClassTime';
    const server = await open(true, (server) => {
      twoDays(server);
      server.on(entries, () => ({ state: false, msgDesc: 'No data found' }));
    });
    await says('No data found');
    await expect.element(page.getByRole('button', { name: 'Timetable menu' })).toBeVisible();
    const reload = () => TestBed.inject(Events).publish('updateGroupDetail', true);
    server.restore(entries);
    reload();
    await says('Monday (06/05/2024)');
    server.on(entries, () => ({ state: false, msgDesc: 'Not now' }));
    reload();
    await says('Not now');
    await says('Monday (06/05/2024)');
  });

  it('leaves a first plan to whoever fills it in', async () => {
    const server = await open(true, (server) => void classes(server).splice(0));
    const friday = page.getByRole('checkbox', { name: 'Fri' });
    await friday.click();
    const asked = sentTo(server, 'readGroupSk').length;
    twoDays(server);
    stayAway(10);
    await new Promise((later) => setTimeout(later, 300));
    await expect.element(friday).toBeChecked();
    expect(sentTo(server, 'readGroupSk')).toHaveLength(asked);
  });

  it('keeps the form for more entries open when none was made', async () => {
    const prepare = (server: Sandbox) => server.on(create, () => ({ state: true, dataList: [], msgDesc: 'No day' }));
    const { server } = await openScreen('AddSchedulePage', { channelkey: 502, headerSK: 9 }, { prepare });
    for (const name of ['Fri', 'Mon', 'Wed']) await page.getByRole('checkbox', { name }).click();
    await press('Add');
    await says('Start Time and End Time could not be same!');
    await pick('Start Time', '00:00');
    await pick('End Time', '23:59');
    await press('Add');
    await says('No day');
    expect(sentTo(server, create)).toMatchObject([{ n2: 9, t6: '2,4,6' }]);
  });

  it('is made once when the answer is lost', async () => {
    const { server } = await openScreen('ThemePage');
    await TestBed.inject(Navigation).push('AddSchedulePage', { channelkey: 502, headerSK: 9 });
    await pick('Start Time', '00:00');
    await pick('End Time', '23:59');
    for (const name of ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'])
      await page.getByRole('checkbox', { name }).click();
    const before = classes(server).length;
    loseReply(server, create);
    await press('Add');
    await expect.poll(() => classes(server)).toHaveLength(before + 1);
    await expect.element(page.getByRole('checkbox', { name: 'Mon' })).not.toBeInTheDocument();
    expect(sentTo(server, create)).toHaveLength(1);
  });

  it('is made whole beside single entries that are older or of a colleague', async () => {
    vi.setSystemTime('2026-05-04T08:30');
    const same = (t1: string, n3: number) => ({ ...monday, syskey: 100 + n3, t1, t3: '08:00', t4: '10:00', n3 });
    const prepare = (server: Sandbox) => void classes(server).push(same('20260504', 2));
    const { server } = await openScreen('AddSchedulePage', { channelkey: 502, headerSK: 9 }, { prepare });
    const mine = () => classes(server).filter(({ n4, t3 }) => n4 === 502 && t3 === '08:00');
    await pick('End Date', '2026-05-06');
    await pick('Start Time', '08:00');
    await pick('End Time', '10:00');
    for (const name of ['Mon', 'Tue', 'Wed']) await page.getByRole('checkbox', { name }).click();
    server.on(create, outOfReach);
    await press('Add');
    await says('Not saved.');
    classes(server).push(same('20260505', 3));
    server.restore(create);
    await expect.element(page.getByRole('button', { name: 'Add' })).toBeEnabled();
    loseReply(server, create);
    await press('Add');
    await says('Saved.');
    expect(mine()).toHaveLength(5);
    expect(sentTo(server, create)).toHaveLength(2);
  });

  it('moves an entry as it is now, and none that is gone', async () => {
    const server = await open(true, twoDays);
    await page.getByText('Monday (06/05/2024)').click();
    const entry = classes(server).find(({ syskey, n4 }) => syskey === 1 && n4 === 502)!;
    entry.t4 = '15:00';
    await pick('Date', '2024-05-08');
    await press('Update');
    await says('Wednesday (08/05/2024)');
    expect(entry).toMatchObject({ t1: '20240508', t3: '08:30', t4: '15:00' });

    // A new end belongs to the start that its user has seen.
    await page.getByText('Wednesday (08/05/2024)').click();
    Object.assign(entry, { t3: '18:00', t4: '19:00' });
    await pick('End Time', '16:00');
    await press('Update');
    await says('08:30 AM ~ 4:00 PM');
    expect(entry).toMatchObject({ t3: '08:30', t4: '16:00' });

    await page.getByText('Wednesday (08/05/2024)').click();
    classes(server).splice(classes(server).indexOf(entry), 1);
    await press('Update');
    await says('Not saved: it is no longer there.');
    expect(sentTo(server, update)).toHaveLength(2);
  });

  it('gets one new entry though the answer is lost', async () => {
    const server = await open(true, twoDays);
    const before = classes(server).length;
    await press('New entry');
    await pick('Start Time', '00:00');
    await pick('End Time', '23:59');
    loseReply(server, update);
    await press('Save');
    await says('12:00 AM ~ 11:59 PM');
    expect(classes(server)).toHaveLength(before + 1);
  });

  it('loads again as a plain list when it is told of a change', async () => {
    const { server } = await openScreen('ClassSchedulePage', { gpsk: 502, name: 'Sales' }, { prepare: twoDays });
    await says('TUESDAY (07/05/2024)');
    classes(server).pop();
    TestBed.inject(Events).publish('updateGroupDetail', true);
    await expect.element(page.getByText('TUESDAY (07/05/2024)')).not.toBeInTheDocument();
  });

  it('writes times with a leading zero only before noon', () => {
    expect(['00:15', '09:05', '12:00', '13:30:00'].map(convertTime)).toEqual([
      '12:15 AM',
      '09:05 AM',
      '12:00 PM',
      '1:30 PM',
    ]);
  });

  it.each([
    [{}, undefined],
    [{ startDate: '2025-01-11', days: [] }, { days: 'Please choose day' }],
    [{ startDate: '2025-01-11', endTime: '08:00' }, { dates: whileEditing.lateDate }],
    [{ startDate: '2025-01-10', endTime: '08:00' }, { times: whileEditing.lateTime }],
  ])('finds the first fault of a plan with %j', (change, error) => {
    const plan = { startDate: '2024-12-15', endDate: '2025-01-10', startTime: '09:00', endTime: '10:00', days: [2] };
    expect(firstError({ ...plan, ...change }, whileEditing)).toEqual(error);
  });
});
