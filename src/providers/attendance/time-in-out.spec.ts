import { TestBed } from '@angular/core/testing';
import { addDays, addHours, addMinutes, format, subDays } from 'date-fns';
import { page } from 'vitest/browser';
import { Camera } from '@/platform/media/camera';
import { QrScanner } from '@/platform/media/scanner';
import { Position, PositionFailure } from '@/platform/position/position';
import { OpenSqlEngine } from '@/platform/storage/sql-database';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Attendance } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { OutboxFiles } from '@/providers/outbox/outbox-files';
import { LocalDatabase, type Values } from '@/providers/storage/local-database';
import { Navigation } from '@/providers/screens/navigation';
import { SignOut } from '@/providers/session/sign-out';
import { databaseInMemory } from '@/testing/database-in-memory';
import { drawApp, employee, officer, type openScreen, signIn as signInAs } from '@/testing/open-screen';
import { failsWith, outOfReach, sentTo, serverError } from '@/testing/servers';
import { atRest } from '@/testing/tour';
import { type Sandbox } from '@sandbox/sandbox';

const phoneAt = (latitude: number, longitude: number) => ({
  provide: Position,
  useValue: { fix: async () => ({ latitude, longitude }), watch: () => () => undefined },
});
const atHeadOffice = phoneAt(16.8253, 96.1289);
const elsewhere = phoneAt(16.8, 96.1);

const saved = (server: Sandbox) => sentTo(server, 'serviceAttendance/saveInOut');
const today = () => format(new Date(), 'yyyyMMdd');

interface Circumstances extends NonNullable<Parameters<typeof openScreen>[2]> {
  /** Times that an older version of the app has left on the phone. */
  left?: Values<'checkin_data1'>[];
}

/** Opens the home screen of a phone that knows the registered places. */
async function openHome({ providers = [atHeadOffice], left = [], ...circumstances }: Circumstances = {}) {
  const { server } = await drawApp({ providers, ...circumstances });
  if (left.length > 0) await TestBed.inject(LocalDatabase).insert('checkin_data1', left);
  await signInAs(server, employee);
  await TestBed.inject(Navigation).setRoot('HomePage');
  const home = { page, server };
  await TestBed.inject(CheckinLocations).getLocationList(2);
  const button = (name: string | RegExp) => home.page.getByRole('button', { name });
  /** Presses a button of the window that stands over the screen. */
  const confirm = async (name: string) => {
    await expect.element(button('Cancel')).toBeVisible();
    await button(name).last().click();
  };
  await expect.element(button(/^Time (In|Out)$/)).toBeEnabled();
  return { ...home, button, confirm };
}

/** The home data tells this of the last record from now on. */
function tellAtHome(server: Sandbox, lastrecord: unknown) {
  const homeData = server.answerTo('serviceLogin/loginservices');
  server.on('serviceLogin/loginservices', (body, asked) => ({ ...(homeData(body, asked) as object), lastrecord }));
}

async function signIn(server: Sandbox, empSK: number) {
  await signInAs(server, empSK);
  await TestBed.inject(Navigation).setRoot('HomePage');
}

/** The first record arrives, but its answer does not. */
function breakFirstSave(server: Sandbox) {
  const save = server.answerTo('serviceAttendance/saveInOut');
  let broken = true;
  server.on('serviceAttendance/saveInOut', (body, asked) => {
    const answer = save(body, asked);
    if (!broken) return answer;
    broken = false;
    return outOfReach();
  });
}

describe('a time in or out', () => {
  it('is recorded once at the registered place, however often the button is pressed', async () => {
    const { page, server, button, confirm } = await openHome();
    await button('Time In').dblClick();
    await expect.element(page.getByText('Head Office, Yangon')).toBeVisible();
    await expect.element(page.getByText('16.825300,96.128900 (4)')).toBeVisible();
    const card = document.querySelector('app-day-card')!;
    const shown = new Set<string>();
    const watch = new MutationObserver(() => shown.add(card.textContent));
    watch.observe(card, { characterData: true, childList: true, subtree: true });
    await confirm('Time In');

    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(button('Time Out')).toBeEnabled();
    expect([...shown].join()).toContain('Timed in');
    expect([...shown].join()).not.toContain('not sent yet');
    expect(saved(server)).toEqual([
      expect.objectContaining({ t1: '1003', t3: today(), t5: 'In', locationSK: '5001', countcheck: 0, t6: '' }),
    ]);
  });

  it('asks for all that its question needs at once', async () => {
    const { server, button } = await openHome();
    const [day, clock] = ['serviceAttendance/readLasttRecord', 'serviceAttendance/getServerTimeIn'];
    const release = server.hold(day);
    await button('Time In').click();
    await expect.poll(() => sentTo(server, clock)).toHaveLength(1);
    expect(sentTo(server, day)).toHaveLength(1);
    release();
    await expect.element(button('Cancel')).toBeVisible();
  });

  it('takes the name that the user gives a place that is not registered, and asks for it once', async () => {
    const { page, server, button, confirm } = await openHome({ providers: [elsewhere] });
    server.on('serviceAttendance/saveInOut', () => ({ state: false, msgDesc: 'Try again.' }));
    await button('Time In').click();
    await page.getByLabelText('Place').fill('Client');
    await confirm('Time In');
    await expect.element(page.getByText('Try again.')).toBeVisible();

    server.restore('serviceAttendance/saveInOut');
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Client')).toBeVisible();
    expect(saved(server).slice(1)).toEqual([
      expect.objectContaining({ locationSK: '0', t8: 'Client', n7: '16.800000', n8: '96.100000' }),
    ]);
  });

  it('is recorded by a phone whose database cannot be opened', async () => {
    const noDatabase = { provide: OpenSqlEngine, useValue: () => Promise.reject(new Error()) };
    const { page, server, button, confirm } = await openHome({ providers: [atHeadOffice, noDatabase] });
    await button('Time In').click();
    await page.getByLabelText('Place').fill('Head Office');
    const save = server.answerTo('serviceAttendance/saveInOut');
    server.on('serviceAttendance/saveInOut', outOfReach);
    await confirm('Time In');
    await expect.element(page.getByText(/Leave the app open until it is sent/)).toBeVisible();
    server.on('serviceAttendance/saveInOut', save);
    await button('Try again').click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    expect(saved(server).at(-1)).toMatchObject({ t8: 'Head Office' });
  });

  it('names its photo, and is not recorded when the user takes none', async () => {
    const photos = [undefined, new File(['jpeg'], 'picture.jpg')];
    const camera = { provide: Camera, useValue: { takePhoto: async () => photos.shift() } };
    const { page, server, button, confirm } = await openHome({ providers: [atHeadOffice, camera] });
    const timeInWithPhoto = async () => {
      await button('Time In').click();
      await page.getByRole('checkbox', { name: 'Camera' }).click();
      await confirm('Time In');
    };
    await timeInWithPhoto();
    await expect.element(page.getByText('Nothing was recorded: no photo was taken.')).toBeVisible();
    expect(saved(server)).toEqual([]);

    await timeInWithPhoto();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    const [{ t6 }] = saved(server);
    expect(t6).toMatch(/^Vantor_CheckIn_V-003_/);
    await expect.poll(() => server.files.has(`timein/${t6}`)).toBe(true);
  });

  it.each([
    ['its photo', new File(['jpeg'], 'photo.jpg')],
    ['no photo', undefined],
  ])('outlives an app that the phone ends behind the camera, which then hands over %s', async (_, photo) => {
    const engine = await databaseInMemory.useValue();
    const camera = { provide: Camera, useValue: { takePhoto: () => new Promise(() => undefined) } };
    const providers = [atHeadOffice, camera, { provide: OpenSqlEngine, useValue: async () => engine }];
    const { server, button, confirm } = await openHome({ providers });
    await button('Time In').click();
    await page.getByRole('checkbox', { name: 'Camera' }).click();
    await confirm('Time In');
    await expect.poll(async () => (await TestBed.inject(LocalDatabase).rows('outbox')).length).toBe(1);
    expect(saved(server)).toEqual([]);

    TestBed.resetTestingModule();
    const again = await drawApp({ providers });
    await signInAs(again.server, employee);
    await TestBed.inject(AttendancePhotos).takeUp(Promise.resolve(photo));
    await TestBed.inject(Navigation).setRoot('HomePage');
    await expect.element(page.getByText(photo ? 'Timed in' : 'Not timed in yet')).toBeVisible();
    const files = () => saved(again.server).map(({ t6 }) => again.server.files.has(`timein/${t6}`));
    await expect.poll(files).toEqual(photo ? [true] : []);
  });

  it('keeps its photo when another one outlives the app, whose form is gone', async () => {
    const camera = { provide: Camera, useValue: { takePhoto: async () => new File(['jpeg'], 'picture.jpg') } };
    const { server, button, confirm } = await openHome({ providers: [atHeadOffice, camera] });
    server.on('serviceAttendance/saveInOut', outOfReach);
    await button('Time In').click();
    await page.getByRole('checkbox', { name: 'Camera' }).click();
    await confirm('Time In');
    await expect.element(page.getByText(/not sent yet/).first()).toBeVisible();
    await TestBed.inject(AttendancePhotos).takeUp(Promise.resolve(new File(['other'], 'photo.jpg')));
    await expect.element(page.getByText(/^Your phone closed the app while the camera was open/)).toBeVisible();
    const [{ files }] = TestBed.inject(Attendance).times.items();
    expect(await (await TestBed.inject(OutboxFiles).read(files[0]))!.text()).toBe('jpeg');
  });

  it('can be made up for when a time out is missing', async () => {
    const forget = ({ attendance }: Sandbox) => {
      attendance.splice(
        attendance.findLastIndex(({ t1, t5 }) => t1 === '1003' && t5 === 'Out'),
        1,
      );
    };
    const { page, server, button, confirm } = await openHome({ prepare: forget });
    const yesterday = subDays(new Date(), 1);
    await expect.element(page.getByText('No time out on')).toBeVisible();
    await button('Time Out').click();
    await expect.element(button('Time out today')).toBeVisible();
    const filled = [...document.querySelectorAll('page-popover-timeinout .button-solid')];
    const makeUp = `Time out of ${format(yesterday, 'dd/MM/yyyy')}`;
    expect(filled.map(({ textContent }) => textContent.trim())).toEqual([makeUp]);
    await button(makeUp).click();
    await confirm('OK');
    await expect.element(page.getByText('Not timed in yet')).toBeVisible();

    // What follows is an ordinary record again.
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    const [missed, next] = saved(server);
    expect(missed).toMatchObject({ t3: format(yesterday, 'yyyyMMdd'), t4: '17:30:00', t5: 'Out', status: '1' });
    expect(next).not.toHaveProperty('status');
  });

  it('keeps its own minute after office hours, unless the user has left earlier', async () => {
    const { page, server, button, confirm } = await openHome({
      prepare: (server) => {
        server.now = () => new Date(new Date().setHours(20, 0));
        server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today() });
      },
    });
    await button('Time Out').click();
    await expect.element(button('I left earlier')).toBeVisible();
    const filled = [...document.querySelectorAll('page-popover-timeinout .button-solid')];
    expect(filled.map(({ textContent }) => textContent.trim())).toEqual(['Time Out']);
    await confirm('Time Out');
    await expect.element(page.getByText('Timed out')).toBeVisible();
    expect(saved(server)[0]).not.toHaveProperty('status');
  });

  it.each(['answered', 'lost'])(
    'begins with the new day after a night with the app open, its questions %s',
    async (how) => {
      const { page, server, button } = await openHome();
      server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today() });
      document.dispatchEvent(new Event('visibilitychange'));
      await expect.element(page.getByText('Timed in')).toBeVisible();
      vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) });
      if (how === 'lost') {
        for (const name of ['serviceLogin/loginservices', 'serviceAttendance/readLasttRecord'])
          server.on(name, outOfReach);
        document.dispatchEvent(new Event('visibilitychange'));
        // What was told yesterday does not pass for today.
        await expect.element(page.getByText('No connection to the server')).toBeVisible();
      }
      await button('Time Out').click();
      await expect.element(button(`Time out of ${format(subDays(new Date(), 1), 'dd/MM/yyyy')}`)).toBeVisible();
      vi.useRealTimers();
    },
  );

  it.each(['this phone', 'an office’s code'])('of the night, recorded by %s, ends in the morning after', async (by) => {
    const night = { t3: format(subDays(new Date(), 1), 'yyyyMMdd'), t4: '22:00:00', t5: 'In' } as const;
    const at = (hour: number) => () => new Date(new Date().setHours(hour, 0));
    const { page, server, button, confirm } = await openHome({
      prepare: (server) => {
        server.now = at(2);
        Object.assign(server.rules, { shifttimeoutflag: true, shifttimeout: '06:00', reminderflag: true });
        const record = { ...server.attendance[0], t1: '1003', ...night };
        server.attendance.push(record);
        if (by === 'this phone') localStorage.setItem('CapacitorStorage.lastinout', JSON.stringify(record));
      },
    });
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await atRest(server);
    await expect.element(button('Cancel')).not.toBeInTheDocument();
    await button('Time Out').click();
    await expect.element(button('Cancel')).toBeVisible();
    await expect.element(button(/^Time out of|^I left earlier/)).not.toBeInTheDocument();
    await button('Cancel').click();
    server.now = at(7);
    await button('Time Out').click();
    await expect.element(button('I left earlier')).toBeVisible();
    await button('Cancel').click();

    // Who has forgotten that comes for the next night.
    server.now = at(21);
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('No time out on')).toBeVisible();
    await button(`Time out of ${format(subDays(new Date(), 1), 'dd/MM/yyyy')}`).click();
    await confirm('OK');
    await expect.poll(() => saved(server)).toMatchObject([{ t3: today(), t4: '06:00:00', t5: 'Out' }]);
  });

  it.each([
    ['who came after their shift', '18:30:10', '17:30', '18:31:00'],
    ['who has worked by day, before weeks of nights', '08:50:00', '06:00', '17:30:00'],
  ])('is proposed after the time in to somebody %s', async (_, t4, shifttimeout, proposed) => {
    const t3 = format(subDays(new Date(), 1), 'yyyyMMdd');
    const { server, button, confirm } = await openHome({
      prepare: (server) => {
        server.rules.shifttimeout = shifttimeout;
        const isEarlier = (time: { t1: string; t3: string }) => time.t1 !== '1003' || time.t3 < t3;
        server.attendance.splice(0, Infinity, ...server.attendance.filter(isEarlier));
        server.attendance.push({ ...server.attendance[0], t1: '1003', t3, t4, t5: 'In' });
      },
    });
    await atRest(server);
    await button('Time Out').click();
    await button(/^Time out of/).click();
    await confirm('OK');
    await expect.poll(() => saved(server)).toMatchObject([{ t3, t4: proposed, t5: 'Out' }]);
  });

  it('is not recorded by a phone that has slept since it asked', async () => {
    const { server, button } = await openHome();
    await button('Time In').click();
    await expect.element(button('Cancel')).toBeVisible();
    await atRest(server);
    vi.useFakeTimers({ toFake: ['Date'], now: addHours(new Date(), 9) });
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(button('Cancel')).not.toBeInTheDocument();
    expect(saved(server)).toEqual([]);
  });

  it('goes by the clock of the phone, and says so where that is another one than the server’s', async () => {
    const prepare = (server: Sandbox) => (server.now = () => addDays(new Date(), 1));
    const { page, button, confirm } = await openHome({ prepare });
    await button('Time In').click();
    await expect.element(page.getByText(/Recorded by your phone’s clock: \d\d/)).toBeVisible();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
  });

  it('is neither lost nor recorded twice when the connection breaks before the answer', async () => {
    const camera = { provide: Camera, useValue: { takePhoto: async () => new File(['jpeg'], 'picture.jpg') } };
    const { page, server, button, confirm } = await openHome({
      providers: [atHeadOffice, camera],
      prepare: breakFirstSave,
    });
    const upload = server.answerTo('file/fileuploadMobile');
    server.on('file/fileuploadMobile', outOfReach);
    await button('Time In').click();
    await page.getByRole('checkbox', { name: 'Camera' }).click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();

    server.on('file/fileuploadMobile', upload);
    const day = today();
    // The photo may have been tried twice already, or is just being, and rests then.
    const sendLater = () => {
      vi.setSystemTime(addMinutes(new Date(), 1));
      return TestBed.inject(Attendance).sendWaiting();
    };
    await sendLater();
    const recorded = server.attendance.filter(({ t1, t3 }) => t1 === '1003' && t3 === day);
    expect(recorded).toHaveLength(1);
    const hasPhoto = () => server.files.has(`timein/${recorded[0].t6}`);
    await expect.poll(async () => hasPhoto() || (await sendLater(), hasPhoto())).toBe(true);
    expect(await TestBed.inject(LocalDatabase).rows('checkin_data1')).toEqual([]);
  });

  it('leaves no word of a lost connection beside it once it is recorded', async () => {
    const { page, server, button, confirm } = await openHome();
    const homeData = server.answerTo('serviceLogin/loginservices');
    server.on('serviceLogin/loginservices', outOfReach);
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('No connection to the server')).toBeVisible();

    server.on('serviceLogin/loginservices', homeData);
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(page.getByText('No connection to the server')).not.toBeInTheDocument();
  });

  it('waits for its user when they sign out before it was sent', async () => {
    const { page, server, button, confirm } = await openHome();
    const save = server.answerTo('serviceAttendance/saveInOut');
    server.on('serviceAttendance/saveInOut', outOfReach);
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();
    await TestBed.inject(SignOut).logOut();

    server.on('serviceAttendance/saveInOut', save);
    await signIn(server, officer);
    await expect.element(page.getByText('Not timed in yet')).toBeVisible();
    await signIn(server, employee);
    await expect.element(page.getByText('Timed in')).toBeVisible();
    expect(saved(server).map(({ t1 }) => t1)).toEqual(['1003', '1003']);
  });

  it('is not held up by an old record that the server refuses, nor sends those of others', async () => {
    const old = { t3: '20260105', t4: '08:00:00', t5: 'In', t10: '', t11: '', locationSK: '0', n7: 16.8, n8: 96.1 };
    const { page, server, button, confirm } = await openHome({
      left: [
        { ...old, t1: '1003' },
        { ...old, t1: '1004' },
      ],
      prepare: (server) => {
        const save = server.answerTo('serviceAttendance/saveInOut');
        server.on('serviceAttendance/saveInOut', (body, asked) =>
          body['t3'] === old.t3 ? { state: false, msgDesc: 'Too late.' } : save(body, asked),
        );
      },
    });
    await expect.element(page.getByText('Time In 05/01/2026 8:00 AM: Too late.')).toBeVisible();
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    expect(saved(server)).toEqual([
      expect.objectContaining({ t1: '1003', t3: old.t3, n7: '16.800000' }),
      expect.objectContaining({ t1: '1003', t3: today() }),
    ]);
    expect(await TestBed.inject(LocalDatabase).rows('checkin_data1')).toHaveLength(2);
  });

  it('that was refused is not sent again once the user has made it anew', async () => {
    const { page, server, button, confirm } = await openHome({
      left: [{ t1: '1003', t3: today(), t4: '00:00:00', t5: 'In', t10: 'demo' }],
      prepare: (server) => server.on('serviceAttendance/saveInOut', () => ({ state: false, msgDesc: 'Try later.' })),
    });
    await expect.element(page.getByText(/Try later/)).toBeVisible();
    server.restore('serviceAttendance/saveInOut');
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();

    await TestBed.inject(SignOut).logOut();
    await signIn(server, employee);
    await TestBed.inject(Attendance).sendWaiting();
    expect(saved(server)).toHaveLength(2);
  });

  it.each(['Try again', 'Time In'])('that was taken elsewhere meanwhile is not sent on "%s"', async (name) => {
    const { page, server, button, confirm } = await openHome();
    server.on('serviceAttendance/saveInOut', outOfReach);
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();

    server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today(), t5: 'In' });
    await button(name).click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(button('Time Out')).toBeEnabled();
    expect(saved(server)).toHaveLength(1);
  });

  it('is kept while the whole server fails, and gives way to a new one when the server fails on it alone', async () => {
    const { page, server, button, confirm } = await openHome({ providers: [elsewhere] });
    const save = server.answerTo('serviceAttendance/saveInOut');
    const clock = server.answerTo('serviceAttendance/getServerTimeIn');
    const fail = failsWith(504);
    server.on('serviceAttendance/saveInOut', (body, asked) => (body['t8'] ? fail() : save(body, asked)));
    await button('Time In').click();
    await page.getByLabelText('Place').fill("U Ba's shop");
    await confirm('Time In');

    server.on('serviceAttendance/getServerTimeIn', fail);
    await button('Try again').click();
    await expect.poll(() => saved(server)).toHaveLength(2);
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();

    server.on('serviceAttendance/getServerTimeIn', clock);
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
  });

  it.each<[string, (home: Awaited<ReturnType<typeof openHome>>) => unknown]>([
    ['when the app comes back', () => document.dispatchEvent(new Event('visibilitychange'))],
    ['when the button is pressed', ({ button }) => button('Time Out').click()],
  ])('that is sent late, %s, does not hide a newer one', async (_, act) => {
    const late = { t1: '1003', t3: '20260105', t4: '08:00:00', t5: 'In' };
    const home = await openHome({
      left: [late],
      prepare: (server) => {
        server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today() });
        server.on('serviceAttendance/saveInOut', outOfReach);
      },
    });
    await expect.element(home.button('Time Out')).toBeEnabled();
    home.server.restore('serviceAttendance/saveInOut');
    await act(home);
    await expect.element(home.page.getByText('Time In 05/01/2026 8:00 AM: recorded')).toBeVisible();
    await expect.element(home.page.getByText('Timed in')).toBeVisible();
    await expect.element(home.button('Time Out').last()).toBeEnabled();
    expect(saved(home.server).slice(-1)).toEqual([expect.objectContaining(late)]);
  });

  it.each([
    ['refused', /^Nothing was recorded: the app is not allowed to use your location/],
    ['switched off', /^Nothing was recorded: the location of your phone is switched off/],
    ['timeout', /^Nothing was recorded: your position was not found/],
  ] as const)('needs a position (%s)', async (reason, told) => {
    const fix = () => Promise.reject(new PositionFailure(reason));
    const noPosition = { provide: Position, useValue: { fix, watch: () => () => undefined } };
    const { page, server, button } = await openHome({ providers: [noPosition] });
    await button('Time In').click();
    await expect.element(page.getByText(told)).toBeVisible();
    await expect.element(button('Time In')).toBeEnabled();
    expect(saved(server)).toEqual([]);
  });

  it('goes on with a rough position, and says why the place may be missing', async () => {
    const fix = async () => ({ latitude: 16.85, longitude: 96.15, accuracy: 2000 });
    const { page } = await openHome({ providers: [{ provide: Position, useValue: { fix } }] });
    await page.getByRole('button', { name: 'Time In' }).click();
    await expect.element(page.getByText(/^Your position is only known roughly/)).toBeVisible();
    await expect.element(page.getByRole('heading', { name: 'Time In' })).toBeVisible();
  });

  it.each([
    ['refuses it', () => ({ state: false, t1: '08:05' }), 'Nothing can be recorded here at this time.'],
    ['refuses without a time', () => ({ state: 0, t1: null }), 'Nothing can be recorded here at this time.'],
    ['cannot be reached', outOfReach, 'Nothing can be recorded now: the server cannot be reached.'],
  ])('is impossible while the server %s', async (_, answer, told) => {
    const { page, server, button } = await openHome({
      prepare: (sandbox) => sandbox.on('serviceAttendance/getServerTimeIn', answer),
    });
    await button('Time In').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent(told);
    await expect.element(page.getByText('Head Office, Yangon')).toBeVisible();
    await expect.element(page.getByText('12:00 AM')).not.toBeInTheDocument();
    await button('Cancel').click();
    await expect.element(button('Time In')).toBeEnabled();
    expect(saved(server)).toEqual([]);
  });
});

describe('the day', () => {
  const timeOf = (server: Sandbox, t5: 'In' | 'Out', t4 = '00:01:00', t3 = today()) =>
    void server.attendance.push({ ...server.attendance[0], t1: '1003', t3, t4, t5 });
  const timesOf = ({ attendance }: Sandbox) =>
    attendance.filter(({ t1, t3 }) => t1 === '1003' && t3 >= today()).map(({ t5 }) => t5);

  it.each(['before the press', 'while the user is asked'])('is not changed by what is there %s', async (moment) => {
    const { page, server, button, confirm } = await openHome();
    if (moment === 'before the press') timeOf(server, 'In');
    await button('Time In').click();
    if (moment !== 'before the press') {
      await expect.element(button('Cancel')).toBeVisible();
      timeOf(server, 'In');
      await confirm('Time In');
    }
    await expect.element(page.getByText('Time In: already recorded')).toBeVisible();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(button('Time Out')).toBeEnabled();
    expect([saved(server), TestBed.inject(Attendance).unsent()]).toEqual([[], []]);
  });

  it.each([
    ['Time In', 'Head Office, Yangon'],
    ['Check In', 'First Aid Training Attendance'],
  ])('asks whoever has gone on once they are back (%s)', async (action, question) => {
    let find!: (fix: object) => void;
    const fix = () => new Promise((resolve) => (find = resolve));
    const slow = { provide: Position, useValue: { fix, watch: () => () => undefined } };
    const { page, button } = await openHome({ providers: [slow] });
    const navigation = TestBed.inject(Navigation);
    await button(action).click();
    await expect.poll(() => !!find).toBe(true);
    await navigation.push('ThemePage');
    find({ latitude: 16.8253, longitude: 96.1289 });
    await expect.element(page.getByText(`${action}: go back to confirm`)).toBeVisible();
    expect(document.querySelector('ion-modal')).toBeNull();
    await navigation.pop();
    await expect.element(page.getByText(question)).toBeVisible();
  });

  it("lets an office's code wait until the time on its way has its answer", async () => {
    const code = { type: 4, syskey: 9001, domain: 'demo', locname: 'Head Office, Yangon' };
    const scanner = { provide: QrScanner, useValue: { scan: async () => JSON.stringify(code) } };
    const { page, server, button, confirm } = await openHome({ providers: [atHeadOffice, scanner] });
    server.handle('/demo/module001/serviceQR/saveQR', { n7: 0, n9: 1, t6: 'Head Office, Yangon' });
    const release = server.hold('serviceAttendance/saveInOut');
    await button('Time In').click();
    await confirm('Time In');
    await expect.poll(() => saved(server)).toHaveLength(1);
    await button('QR').click();
    await expect.element(page.getByText('Please wait...')).toBeVisible();
    release();
    await expect.element(page.getByText('Time In: already recorded')).toBeVisible();
    expect(timesOf(server)).toEqual(['In']);
  });

  it('leaves it to the user whether a time counts beside one that was taken elsewhere', async () => {
    const { page, server, button, confirm } = await openHome();
    for (const answer of ['Remove', 'Record it']) {
      server.attendance.length = 1;
      document.dispatchEvent(new Event('visibilitychange'));
      await expect.element(button('Time In')).toBeEnabled();
      server.on('serviceAttendance/saveInOut', outOfReach);
      await button('Time In').click();
      await confirm('Time In');
      await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();

      timeOf(server, 'In');
      timeOf(server, 'Out', '23:59:00');
      server.restore('serviceAttendance/saveInOut');
      await button('Try again').click();
      await expect.element(page.getByText('Not accepted: another one is recorded at 12:01 AM')).toBeVisible();
      await expect.element(page.getByText('Timed out')).toBeVisible();
      expect(timesOf(server)).toEqual(['In', 'Out']);
      await button(answer).click();
      if (answer === 'Remove') await button('Yes').click();
      await expect.element(button(answer)).not.toBeInTheDocument();
      await expect.poll(() => timesOf(server)).toEqual(answer === 'Remove' ? ['In', 'Out'] : ['In', 'Out', 'In']);
    }
  });

  it('has one time in, however often it was pressed for while nothing could be saved', async () => {
    const { page, server, button, confirm } = await openHome();
    server.on('serviceAttendance/saveInOut', serverError);
    for (let press = 0; press < 3; press++) {
      await button('Time In').click();
      await confirm('Time In');
      await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();
      await expect.element(button('Time In')).toBeEnabled();
    }
    const { times, unsent } = TestBed.inject(Attendance);
    expect(unsent()).toHaveLength(3);
    // A press hours later says something else, which its user is asked about.
    const t4 = new Date().getHours() < 12 ? '23:58:00' : '00:01:00';
    times.letGo(await times.add({ lane: 'times', body: { ...unsent()[0].body, t4 } }));
    server.restore('serviceAttendance/saveInOut');
    await button('Try again').click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect
      .poll(() => times.items())
      .toMatchObject([{ body: { t4 }, refusal: expect.stringContaining('another one') }]);
    expect(timesOf(server)).toEqual(['In']);
  });

  it('goes on though the server can never tell what became of a time', async () => {
    const { page, server, button, confirm } = await openHome({ prepare: breakFirstSave });
    server.on('serviceAttendance/readMyDay', serverError);
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();
    await button('Time In').click();
    await expect.element(page.getByText('Time In: already recorded')).toBeVisible();
    await button('Time Out').click();
    await confirm('Time Out');
    await expect.poll(() => timesOf(server)).toEqual(['In', 'Out']);
    expect(TestBed.inject(Attendance).unsent()).toMatchObject([{ body: { t5: 'In' } }]);

    const { times } = TestBed.inject(Attendance);
    vi.useFakeTimers({ toFake: ['Date'] });
    for (let hour = 0; hour < 25; hour++) {
      vi.setSystemTime(addHours(new Date(), 1));
      await times.runItems();
    }
    await expect.element(page.getByText('The server gives no clear answer')).toBeVisible();
    server.restore('serviceAttendance/readMyDay');
    await button('Try again').click();
    await expect.poll(() => times.items()).toEqual([]);
    vi.useRealTimers();
    expect(timesOf(server)).toEqual(['In', 'Out']);
  });

  it.each([{}, { error: 'Down' }, 'A page of HTML'])('waits for a clear answer: %j', async (reply) => {
    const { page, server, button, confirm } = await openHome();
    const save = server.answerTo('serviceAttendance/saveInOut');
    server.on('serviceAttendance/saveInOut', (body, asked) => (save(body, asked), reply));
    await button('Time In').click();
    server.on('serviceAttendance/readMyDay', outOfReach);
    await confirm('Time In');
    await expect.element(page.getByText('Time in, not sent yet')).toBeVisible();
    server.restore('serviceAttendance/readMyDay');
    await button('Try again').click();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    expect([saved(server).length, timesOf(server)]).toEqual([1, ['In']]);
  });

  it('is no other one for a phone whose date is ahead', async () => {
    const { page, button, confirm } = await openHome({
      prepare: (server) => (server.now = () => subDays(new Date(), 1)),
    });
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(button('Time Out')).toBeEnabled();
  });

  it.each([null, '', undefined])('begins with a time in for somebody without any record: %j', async (lastrecord) => {
    const { server, button, confirm } = await openHome({
      prepare: (server) => {
        server.attendance.length = 0;
        tellAtHome(server, lastrecord);
      },
    });
    await button('Time In').click();
    await confirm('Time In');
    await expect.poll(() => saved(server)).toMatchObject([{ t5: 'In' }]);
  });

  it.each([null, { t1: 0, t2: 0, t3: 0, t5: 0 }])(
    'takes no empty reply for a sign that the last time in is gone: %j',
    async (reply) => {
      const { server, button, confirm } = await openHome();
      await button('Time In').click();
      await confirm('Time In');
      server.on('serviceAttendance/readLasttRecord', () => reply);
      await button('Time Out').click();
      await confirm('Time Out');
      await expect.poll(() => saved(server)).toMatchObject([{ t5: 'In' }, { t5: 'Out' }]);
    },
  );

  it.each([
    ['comes back', () => document.dispatchEvent(new Event('visibilitychange'))],
    [
      'has only what it stored',
      () => {
        TestBed.inject(Attendance).last.set(undefined);
        return TestBed.inject(Navigation).setRoot('HomePage');
      },
    ],
  ])('stands where the app %s, though its server refuses to tell of it beside the clock', async (_, open) => {
    const { page, server, button, confirm } = await openHome();
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    const refusal = { t1: today(), t2: '09:30', t3: '', t5: '', state: false, msgDesc: 'Server busy' };
    server.on('serviceAttendance/readLasttRecord', () => refusal);
    tellAtHome(server, refusal);
    const before = sentTo(server, 'serviceLogin/loginservices').length;
    await open();
    await expect.poll(() => sentTo(server, 'serviceLogin/loginservices').length).toBeGreaterThan(before);
    await button('Time Out').click();
    await confirm('Time Out');
    await expect.poll(() => saved(server)).toMatchObject([{ t5: 'In' }, { t5: 'Out' }]);
  });

  it('is without a time in once the server tells so by zeros, whatever words stand beside them', async () => {
    const { page, server, button, confirm } = await openHome();
    await button('Time In').click();
    await confirm('Time In');
    await expect.element(page.getByText('Timed in')).toBeVisible();
    const none = { t1: today(), t2: '09:30', t3: '00000000', t5: '', state: false, msgDesc: 'No data found' };
    tellAtHome(server, none);
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('Not timed in yet')).toBeVisible();
  });

  it('ends with a session that has expired, which a refused time may be the first to notice', async () => {
    const { page, server, button, confirm } = await openHome();
    await button('Time In').click();
    server.on('serviceAttendance/saveInOut', () => ({ state: false }));
    server.on('serviceLogin/loginservices', () => ({ state: false }));
    await confirm('Time In');
    await expect.element(page.getByText('Please log in again.')).toBeVisible();
  });
});
