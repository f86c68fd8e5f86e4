import { TestBed } from '@angular/core/testing';
import { attendance } from '@sandbox/company/attendance/attendance';
import { today } from '@sandbox/company/days';
import { type Sandbox } from '@sandbox/sandbox';
import { Attendance } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { addressLifetime } from '@/providers/storage/stored-files';
import { attendanceRecord, type InOutRecord } from '@/records/attendance/attendance';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { employee, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { sentTo, serverError } from '@/testing/servers';

const rows = () =>
  [...document.querySelectorAll('page-attendance-root ion-label')].map((row) =>
    [...row.children].map((line) => line.textContent.replace(/\s+/g, ' ').trim()).join(' / '),
  );
const pull = () => document.querySelector('ion-refresher')!.dispatchEvent(new CustomEvent('ionRefresh'));

const day = {
  ...{ syskey: 1, t1: '20260305', t2: '9:00 AM', locationin: 'Office', typeIn: 'Office' },
  ...{ outsyskey: 2, t3: '20260306', t4: '5:00 PM', locationout: 'Office', typeOut: 'Office', t5: '8:00' },
};

const records = Array.from({ length: 65 }, (_, syskey) => ({ ...day, syskey: syskey + 1 }));
const answerOf65 = ({ start, size }: Record<string, unknown>) => ({
  dataList: records.slice(Number(start) - 1, Number(size)),
});

describe('the history of times in and out', () => {
  it('tells of each record its day, its places, its times and its hours', async () => {
    const dataList = [
      {},
      { outsyskey: 0, t4: '', locationin: '' },
      { typeIn: 'Unregistered' },
      { locationin: 'Market|rain', locationout: 'Incomplete|forgot' },
      { t1: '00000000', t2: '', t5: '', locationin: '' },
      { t1: '2026035' },
    ].map((other, syskey) => ({ ...day, ...other, syskey }));
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readInOut', () => ({ dataList }));
    await openScreen('AttendanceRootPage', {}, { prepare });
    await expect
      .poll(rows)
      .toEqual([
        '05/03/2026 / Office / 9:00 AM – 5:00 PM (8:00 H)',
        '05/03/2026 / Unregistered / 9:00 AM',
        '05/03/2026 / Office - Office / 9:00 AM – 5:00 PM (8:00 H)',
        '05/03/2026 / Market - Incomplete / 9:00 AM – 5:00 PM',
        '06/03/2026 / Unregistered - Office / 5:00 PM',
        ' / Office / 9:00 AM – 5:00 PM (8:00 H)',
      ]);
  });

  it('grows with each pull, and keeps its rows when one fails', async () => {
    const dataList = Array.from({ length: 12 }, (_, syskey) => ({ ...day, syskey }));
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readInOut', () => ({ dataList }));
    const { page, server } = await openScreen('AttendanceRootPage', {}, { prepare });
    await expect.poll(rows).toHaveLength(12);
    server.on('serviceAttendance/readInOut', serverError);
    pull();
    await expect.element(page.getByText("Can't connect right now. [002-26]")).toBeVisible();
    await expect.element(page.getByLabelText('Loading')).not.toBeInTheDocument();
    pull();
    await expect
      .poll(() => sentTo(server, 'readInOut').filter(({ start }) => start === 1))
      .toMatchObject([30, 42, 72].map((size) => ({ size })));
    expect(rows()).toHaveLength(12);
  });

  it('goes on under its last row, to its end', async () => {
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readInOut', answerOf65);
    const { server } = await openScreen('AttendanceRootPage', {}, { prepare });
    await scrollToEnd(() => expect(rows()).toHaveLength(65));
    expect(sentTo(server, 'readInOut').slice(0, 3)).toMatchObject([
      { start: 1, size: 30 },
      { start: 31, size: 60 },
      { start: 61, size: 90 },
    ]);
    // The user comes back from correcting a row.
    TestBed.inject(Events).publish('getchecklist');
    await expect.poll(() => sentTo(server, 'readInOut').at(-1)).toMatchObject({ start: 1, size: 65 });
  });

  it('is whole again at "Try again", though its user has scrolled on after it could not be read', async () => {
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readInOut', answerOf65);
    const { page, server } = await openScreen('AttendanceRootPage', {}, { prepare });
    await expect.poll(() => rows().length).toBeGreaterThan(0);
    server.on('serviceAttendance/readInOut', serverError);
    TestBed.inject(Events).publish('getchecklist');
    const again = page.getByRole('button', { name: 'Try again' });
    await expect.element(again).toBeVisible();
    server.on('serviceAttendance/readInOut', answerOf65);
    await scrollToEnd(() => expect(rows()).toHaveLength(65));
    await again.click();
    await expect.element(again).not.toBeInTheDocument();
    expect(rows()).toHaveLength(65);
  });

  it('has a time that the phone records meanwhile', async () => {
    const { server } = await openScreen('AttendanceRootPage');
    await expect.poll(rows).not.toHaveLength(0);
    const { times } = TestBed.inject(Attendance);
    const body = { ...attendance(server)[0], t1: String(employee), t3: today(server), t4: '09:05:00' };
    await times.deliver(await times.add({ lane: 'times', body, files: [] }));
    await expect.poll(() => rows()[0]).toMatch(/9:05 AM$/);
  });

  it('asks nothing for a user without an attendance ID', async () => {
    const { page, server } = await openScreen('IncompletePage');
    await TestBed.inject(Session).update({ attID: '' });
    await TestBed.inject(Navigation).setRoot('AttendanceRootPage');
    await expect.element(page.getByText('Contact to Administrator.')).toBeVisible();
    pull();
    await expect.element(page.getByText('No Result Found.')).not.toBeInTheDocument();
    expect(sentTo(server, 'readInOut')).toEqual([]);
  });
});

describe('a record of the history', () => {
  it('gets a name and a remark for its unknown place, and loses its hours when it is voided', async () => {
    const prepare = (server: Sandbox) => {
      const time = {
        t1: String(employee),
        t2: '',
        t3: today(server),
        t6: '',
        t9: 'Other' as const,
        n7: '16',
        n8: '96',
      };
      attendance(server).push(
        { ...time, t4: '09:00:00', t5: 'In', t8: '', locationSK: '0' },
        { ...time, t4: '17:00:00', t5: 'Out', t8: 'Head Office|a|b', locationSK: '5001' },
      );
    };
    const { page, server } = await openScreen('AttendTrackingTabPage', {}, { prepare });
    await page.getByRole('tab', { name: 'Time In/Out' }).click({ force: true });
    await page.getByText('(8:00 H)').first().click();
    const [timeIn, timeOut] = ['In', 'Out'].map((name) => page.getByRole('group', { name, exact: true }));
    const name = { name: /^Location Name/ };
    await expect.element(timeOut.getByRole('textbox', name)).toHaveAttribute('readonly');
    await timeIn.getByRole('textbox', name).fill('Gate A|B');
    await timeIn.getByLabelText('Remark').fill('rain');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => rows()[0]).toContain('Gate A/B - Head Office / 9:00 AM – 5:00 PM (8:00 H)');
    expect(sentTo(server, 'updateInOut')).toMatchObject([
      { locationin: 'Gate A/B|rain', locationout: 'Head Office|a|b' },
    ]);

    await expect.element(timeIn).not.toBeInTheDocument();
    await page.getByText('Gate A/B').click();
    await page.getByRole('button', { name: 'Void' }).click();
    await expect.poll(() => rows()[0]).toMatch(/Gate A\/B - Incomplete \/ 9:00 AM – 5:00 PM$/);
    expect(sentTo(server, 'incompleteInOut')).toMatchObject([{ t8: 'Incomplete|a|b' }]);

    await page.getByRole('tab', { name: 'Events' }).click({ force: true });
    await expect.element(page.getByText('9:00 AM - Gate A/B')).toBeVisible();
  });

  it('offers a time in again once the one of today is void', async () => {
    const time: InOutRecord = {
      ...{ t1: String(employee), t2: '', t4: '09:00:00', t5: 'In', t6: '', t9: 'Other', n7: '16', n8: '96' },
      ...{ t3: '', t8: 'Market', locationSK: '0' },
    };
    const prepare = (server: Sandbox) => attendance(server).push({ ...time, t3: today(server) });
    const { page } = await openScreen('AttendTrackingTabPage', {}, { prepare });
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeVisible();
    await page.getByRole('tab', { name: 'Time In/Out' }).click({ force: true });
    await page.getByText('Market').first().click();
    await page.getByRole('button', { name: 'Void' }).click();
    await page.getByRole('tab', { name: 'Events' }).click({ force: true });
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeVisible();
  });

  it('sends only its time in while it is open, and stays as typed when it is refused', async () => {
    const detailData = attendanceRecord({ ...day, syskey: -1, outsyskey: 0, t4: '', locationin: '|late bus' });
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readInOut', () => ({ dataList: [detailData] }));
    const { page, server } = await openScreen('AttendanceVoidUpdatePage', { data: 'In', detailData }, { prepare });
    await page.getByRole('textbox', { name: /^Remark/ }).fill('rain');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText('Fail!')).toBeVisible();
    expect(sentTo(server, 'updateInOut')[0]).toMatchObject({ locationin: '|rain' });
    expect(sentTo(server, 'updateInOut')[0]).not.toHaveProperty('locationout');
    await page.getByRole('button', { name: 'Void' }).click();
    await expect.element(page.getByText('This record was not found.')).toBeVisible();
    expect(sentTo(server, 'incompleteInOut')).toMatchObject([{ syskey: -1, t8: 'Incomplete|rain' }]);
  });

  it('takes a remark beside the place that an officer has given it meanwhile, once, whatever gets lost', async () => {
    const time: InOutRecord = {
      ...{ t1: String(employee), t2: '', t4: '09:00:00', t5: 'In', t6: '', t9: 'Other', n7: '16', n8: '96' },
      ...{ t3: '', t8: 'Market', locationSK: '0' },
    };
    const prepare = (server: Sandbox) => attendance(server).push(Object.assign(time, { t3: today(server) }));
    const { page, server } = await openScreen('AttendanceRootPage', {}, { prepare });
    await page.getByText('Market').click();
    await page.getByRole('textbox', { name: /^Location Name/ }).fill('Bazaar');
    await page.getByLabelText('Remark').fill('rain');
    Object.assign(time, { t8: 'Mandalay Store', locationSK: '5004' });
    await saveOnBadNetwork(server, 'serviceAttendance/updateInOut', 'Update');
    await expect.poll(() => rows()[0]).toContain('Mandalay Store');
    expect(time.t8).toBe('Mandalay Store|rain');
    expect(sentTo(server, 'updateInOut')).toHaveLength(2);

    await page.getByText('Mandalay Store').click();
    attendance(server).push({ ...time, t4: '17:00:00', t5: 'Out' });
    await page.getByRole('button', { name: 'Void' }).click();
    await expect.element(page.getByText('Not voided: it has a time out by now.')).toBeVisible();
    expect(sentTo(server, 'incompleteInOut')).toEqual([]);
  });

  it('opens its photo by a signed address, but not once the user has left', async () => {
    const prepare = (server: Sandbox) => (server.files.photostatus = 2);
    const { page, server } = await openScreen('AttendanceRootPage', {}, { prepare });
    const detailData = attendanceRecord({ ...day, outupload: 'evening.jpg' });
    const navigation = TestBed.inject(Navigation);
    await navigation.push('AttendanceVoidUpdatePage', { data: 'Out', detailData });
    const push = vi.spyOn(navigation, 'push').mockResolvedValue();
    const link = page.getByRole('button', { name: 'Vantor_TimeOut_Photo' });
    await link.click();
    await expect
      .poll(() => push.mock.calls)
      .toEqual([['ImageViewmorePage', { data: expect.stringContaining('evening.jpg') }]]);

    // By then the address may have run out.
    vi.setSystemTime(Date.now() + addressLifetime);
    server.on('file/downloadFile', () => ({ data: [] }));
    await link.click();
    await expect.element(page.getByText('The photo was not found.')).toBeVisible();

    server.restore('file/downloadFile');
    const release = server.hold('file/downloadFile');
    await link.click();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect.poll(() => document.querySelector('page-attendance-void-update')).toBeNull();
    release();
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(push).toHaveBeenCalledOnce();
  });
});
