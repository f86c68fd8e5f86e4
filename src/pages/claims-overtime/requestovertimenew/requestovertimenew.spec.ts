import { overtimeRequests } from '@sandbox/company/requests/overtime';
import type { Sandbox } from '@sandbox/sandbox';
import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { overtimeRow } from '@/records/requests/overtime';
import { choose } from '@/testing/choose';
import { press, says } from '@/testing/controls';
import { officer, openScreen } from '@/testing/open-screen';
import { openOfTeam, pick } from '@/testing/requests';
import { failOnce, failsWith, outOfReach, sentTo, serverError } from '@/testing/servers';
import { slots } from './slots';

const save = 'serviceOvertime/saveOvertime';
const withAssignedHours = 1005;

describe('overtime', () => {
  beforeEach(() => vi.setSystemTime('2026-05-08T18:08'));

  it('counts free hours on the minute step, up to 48', async () => {
    const { page, server } = await openScreen('RequestovertimePage');
    await press('New request');
    await expect.element(page.getByLabelText('Start Time')).toHaveValue('6:15 PM');
    await press('Save');
    await expect.element(page.getByText('Please enter reason')).toBeVisible();
    await page.getByLabelText('Reason').fill('Stocktaking');
    await pick('End Date', '2026-05-10');
    await pick('End Time', '18:30');
    await press('Save');
    await expect.element(page.getByText('Total hour should not be greater than 48 hours')).toBeVisible();
    await pick('End Time', '18:15');
    await press('Save');
    await expect.element(page.getByText('08/05/2026 - 48.00 Hrs submitted')).toBeVisible();
    expect(sentTo(server, save)).toMatchObject([{ n1: 1, n4: '', t2: '20260510', t8: '18:15', n8: 1095, skey: null }]);
  });

  it('is about one day as that moves back, until its user has chosen the last one', async () => {
    const { page } = await openScreen('RequestovertimenewPage');
    await pick('Start Date', '2026-05-07');
    const end = page.getByLabelText('End Date');
    await expect.element(end).toHaveValue('07 May 2026');
    await pick('End Date', '2026-05-07');
    await pick('Start Date', '2026-05-06');
    await expect.element(page.getByLabelText('Start Date')).toHaveValue('06 May 2026');
    await expect.element(end).toHaveValue('07 May 2026');
  });

  it('leaves the times of a stored request off the step', async () => {
    const { page, server } = await openScreen(
      'RequestovertimePage',
      {},
      {
        prepare: (server) => overtimeRequests(server).forEach((row) => (row.t8 = '18:07')),
      },
    );
    await page.getByText(/Hrs submitted/).click();
    await expect.poll(() => sentTo(server, 'serviceOvertime/getOTWPFlag')).toHaveLength(1);
    await press('Update');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t8: '18:07', t7: '2.38' }]);
  });

  it("saves the server's hours for the days and slots that show, and nothing without them", async () => {
    const { page, server } = await openScreen('RequestovertimePage', {}, { as: withAssignedHours });
    await press('New request');
    await page.getByLabelText('Reason').fill('Closing the month');
    await choose('End Time', '8:00 PM');
    await choose('Start Time', '5:30 PM');
    await expect.element(page.getByLabelText('Hour')).toHaveValue('2.50');
    server.on('serviceOvertime/getOTduration', () => ({ state: false, msgDesc: 'The month is closed.' }));
    await pick('Start Date', '2026-05-07');
    await press('Save');
    await expect.element(page.getByText('The month is closed.')).toBeVisible();
    server.restore('serviceOvertime/getOTduration');
    // The slots that were chosen stay.
    await choose('Start Time', '6:00 PM');
    await press('Save');
    await expect
      .poll(() => sentTo(server, save))
      .toMatchObject([{ t1: '20260507', t2: '20260507', t8: '18:00', t9: '20:00', t7: '2.00' }]);
    expect(sentTo(server, save)[0]).not.toHaveProperty('n8');
  });

  it('sends no time of the clock once slots are known to take its place', async () => {
    const prepare = (server: Sandbox) => failOnce(server, 'serviceOvertime/getOTWPFlag');
    const { page, server } = await openScreen('RequestovertimenewPage', {}, { as: withAssignedHours, prepare });
    await page.getByLabelText(/^Reason/).fill('Closing the month');
    await pick('Start Time', '17:15');
    await pick('End Time', '20:15');
    await press('Save');
    await says(/^More has been loaded/);
    expect(sentTo(server, save)).toEqual([]);
  });

  it('takes no time before it is known whether slots will replace it', async () => {
    let release!: () => void;
    const prepare = (server: Sandbox) => void (release = server.hold('serviceOvertime/getOTWPFlag'));
    await openScreen('RequestovertimenewPage', {}, { as: withAssignedHours, prepare });
    const waiting = () => document.querySelectorAll('app-date-field[inert]').length;
    await expect.poll(waiting).toBe(2);
    release();
    await expect.poll(waiting).toBe(0);
  });

  it('sends no slot within the assigned hours, also when they were told late', async () => {
    const prepare = (server: Sandbox) => failOnce(server, 'serviceOvertime/getOTtime');
    const { page, server } = await openScreen('RequestovertimenewPage', {}, { as: withAssignedHours, prepare });
    await page.getByLabelText(/^Reason/).fill('Closing the month');
    await choose('Start Time', '10:00 AM');
    await choose('End Time', '8:00 PM');
    await press('Save');
    await says('Invalid Time');
    expect(sentTo(server, save)).toEqual([]);
    await choose('Start Time', '6:00 PM');
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t8: '18:00', t9: '20:00' }]);
  });

  it('keeps the stored hours of unchanged slots, and asks for none before an end is chosen', async () => {
    const own = {
      syskey: 1,
      t6: 'OT-1',
      t1: '20260507',
      t2: '20260507',
      t8: '18:00',
      t9: '20:00',
      t7: '1.75',
      t5: '-',
    };
    const row = { ...own, n5: 1, parentId: withAssignedHours, empid: 'V-005', empName: 'Ma Su Mon' };
    const { page, server } = await openScreen('RequestovertimePage', {}, { as: withAssignedHours });
    server.on('serviceOvertime/SearchOvertime', () => ({ state: true, data: row }));
    await press('New request');
    await choose('Start Time', '6:00 PM');
    await expect.element(page.getByLabelText('Hour')).toHaveValue('00:00');
    await choose('End Time', '7:30 PM');
    await expect.element(page.getByLabelText('Hour')).toHaveValue('1.50');
    expect(sentTo(server, 'serviceOvertime/getOTduration')).toMatchObject([{ t3: '18:00', t4: '19:30' }]);

    await TestBed.inject(Navigation).setRoot('RequestovertimenewPage', { data: overtimeRow(row) });
    await page.getByLabelText(/^Reason/).fill('Closing the month');
    await press('Update');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t7: '1.75', t5: 'Closing the month' }]);
    expect(sentTo(server, 'serviceOvertime/getOTduration')).toHaveLength(1);
  });

  it.each([
    ['only late', true],
    ['never', false],
  ])('keeps the hours that its server has counted, which %s says whether it counts them', async (_, isKnown) => {
    const own = {
      syskey: 1,
      t1: '20260507',
      t2: '20260507',
      t8: '17:00',
      t9: '21:00',
      t7: '2.50',
      t5: 'Closing',
      n5: 1,
    };
    const data = overtimeRow({ ...own, parentId: withAssignedHours, empid: 'V-005' });
    const { page, server } = await openScreen(
      'RequestovertimenewPage',
      { data },
      { as: withAssignedHours, prepare: (server) => server.on('serviceOvertime/getOTWPFlag', outOfReach) },
    );
    server.on('serviceOvertime/SearchOvertime', () => ({ state: true, data }));
    await page.getByLabelText(/^Reason/).fill('Closing the month');
    await press('Update');
    await says(/^Not sent: not all/);
    expect(sentTo(server, save)).toEqual([]);
    if (isKnown) server.restore('serviceOvertime/getOTWPFlag');
    else server.on('serviceOvertime/getOTWPFlag', serverError);
    await press('Update');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t7: '2.50', t5: 'Closing the month' }]);
  });

  it('sends overtime to a server that never answers what the form asks, but not past a page in its place', async () => {
    const prepare = (server: Sandbox) => {
      server.on('serviceOvertime/getTimeInterval', failsWith(404));
      server.on('serviceOvertime/getOTWPFlag', () => '<html>Sign in to the network</html>' as never);
    };
    const { page, server } = await openScreen('RequestovertimenewPage', {}, { prepare });
    await page.getByLabelText(/^Reason/).fill('Stocktaking');
    await pick('End Time', '20:08');
    await press('Save');
    await says(/^Not sent: not all/);
    expect(sentTo(server, save)).toEqual([]);
    server.on('serviceOvertime/getOTWPFlag', failsWith(404));
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t8: '18:08', t9: '20:08', t7: '2.00' }]);
  });

  it('shows a time that moves to the late minute step before it is sent, and needs no flag but an answer', async () => {
    const { page, server } = await openScreen(
      'RequestovertimenewPage',
      {},
      {
        prepare: (server) => {
          failOnce(server, 'serviceOvertime/getTimeInterval');
          server.on('serviceOvertime/getOTWPFlag', () => null as never);
        },
      },
    );
    await expect.element(page.getByLabelText('Start Time')).toHaveValue('6:08 PM');
    await page.getByLabelText(/^Reason/).fill('Stocktaking');
    await pick('End Time', '20:10');
    await press('Save');
    await says(/^More has been loaded/);
    await expect.element(page.getByLabelText('End Time')).toHaveValue('8:15 PM');
    expect(sentTo(server, save)).toEqual([]);
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t8: '18:15', t9: '20:15', t7: '2.00' }]);
  });

  it.each([
    ['start', '09:00', '10:30', ['09:00', '09:30', '10:00']],
    ['end', '09:00', '10:30', ['09:30', '10:00', '10:30']],
    ['start', '22:00', '06:00', []],
  ] as const)('offers no %s within %s to %s', (side, starttime, endtime, barred) => {
    expect(slots(side, { starttime, endtime }).flatMap(({ data, disabled }) => (disabled ? data : []))).toEqual(barred);
  });

  it('decides again with the stored hours, whatever they are', async () => {
    const { server } = await openScreen(
      'RequestovertimePage',
      {},
      {
        as: officer,
        prepare: (server) =>
          Object.assign(
            overtimeRequests(server).find(({ t5 }) => t5.includes('stand'))!,
            { t7: '50.00', t5: '' },
          ),
      },
    );
    await openOfTeam(/50.00 Hrs/);
    await choose('Status, Approved', 'Rejected');
    await press('Save');
    await expect
      .poll(() => sentTo(server, save))
      .toMatchObject([{ parentId: 1004, t7: '50.00', t8: '18:00', n1: 1, n5: 3 }]);
  });
});
