import { TestBed } from '@angular/core/testing';
import type { page } from 'vitest/browser';
import { Browser } from '@/platform/browser';
import { Position } from '@/platform/position/position';
import { QrScanner } from '@/platform/media/scanner';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Navigation } from '@/providers/screens/navigation';
import { patience } from '@/providers/qr/office-qr-events';
import { Session } from '@/providers/session/session';
import { administrator, openScreen } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';
import { today } from '@sandbox/company/days';
import { forgetful } from '@sandbox/company/people';
import { type Body, type Sandbox, Unreachable } from '@sandbox/sandbox';

const office = { latitude: 16.8253, longitude: 96.1289 };

interface Circumstances {
  as?: number;
  fix?: () => Promise<object>;
  prepare?: (server: Sandbox) => void;
  /** What is special about the session. */
  signedIn?: (session: Session) => Promise<void>;
}

const noPosition = 'Nothing was recorded: your position was not found. Please try again.';

/** Opens the home screen and holds the camera before a code; `again` does that once more. */
async function scan(code: string | object, { as, fix = async () => office, prepare, signedIn }: Circumstances = {}) {
  const text = typeof code === 'string' ? code : JSON.stringify(code);
  const opened: string[] = [];
  const scans: ((text: string) => void)[] = [];
  const screen = await openScreen(
    'HomePage',
    {},
    {
      as,
      prepare,
      providers: [
        { provide: QrScanner, useValue: { scan: () => new Promise((read) => scans.push(read)) } },
        { provide: Position, useValue: { fix, watch: () => () => undefined } },
        { provide: Browser, useValue: { open: (address: string) => opened.push(address) } },
      ],
    },
  );
  await TestBed.inject(CheckinLocations).getLocationList(2);
  if (signedIn) {
    await signedIn(TestBed.inject(Session));
    await TestBed.inject(Navigation).setRoot('HomePage');
  }
  const again = async () => {
    await screen.page.getByRole('button', { name: 'QR' }).dblClick();
    for (const read of scans.splice(0)) read(text);
  };
  await again();
  const sent = (operation: string) => sentTo(screen.server, operation);
  return { ...screen, again, opened, sent };
}

/** Presses the phone's back button: what has the highest priority takes it. */
function pressBack() {
  const takers: { priority: number; take: () => void }[] = [];
  const register = (priority: number, take: () => void) => takers.push({ priority, take });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  takers.sort((one, other) => other.priority - one.priority)[0].take();
}

describe('a scanned code', () => {
  it.each<[code: string | object, message: string]>([
    ['4006381333931x', 'Unknown QR type or please check domain!'],
    ['See https://a.example', 'Unknown QR type or please check domain!'],
    ['https://a.example/ is our page', 'Unknown QR type or please check domain!'],
    [{ type: 7 }, 'Unknown QR type or please check domain!'],
    [{ type: 2, syskey: 1003, domain: 'demo' }, 'Only admin can make employee QR attendance!'],
    [{ type: 3, domain: 'other' }, 'Your domain does not match!'],
    [{ type: 4, syskey: 1 }, 'Please check domain!'],
    [{ type: 4, syskey: 1, domain: 'other' }, "Domain doesn't match!"],
    [{ type: 5, syskey: 1, domain: 'other' }, 'Please check domain.'],
    [{ type: 4, syskey: 1, domain: 'DEMO' }, "Can't read data from server!"],
  ])('%s is answered by "%s"', async (code, message) => {
    const { page, opened } = await scan(code);
    await expect.element(page.getByText(message)).toBeVisible();
    expect(opened).toEqual([]);
  });

  it.each([
    ['https://a.example/menu?table=4', 'https://a.example/menu?table=4'],
    [' https://a.example/lunch.pdf\r\n', 'https://a.example/lunch.pdf'],
  ])('opens in the browser when it is a web address: %j', async (text, address) => {
    const { opened } = await scan(text);
    await expect.poll(() => opened).toEqual([address]);
  });

  it('of an employee lets an administrator take their time, and leaves the own next action alone', async () => {
    const { page, sent } = await scan({ syskey: 1003, type: 2, domain: 'demo' }, { as: administrator });
    await expect.element(page.getByText('Ma Aye Chan')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).dblClick();
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();

    const records = sent('serviceLogin/saveScannedQRData1');
    expect(records).toHaveLength(1);
    expect(records[0]).toMatchObject({ t1: 1003, t5: 'In', t15: administrator, n3: 123456, locationSK: '5001' });
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeVisible();
  });

  it('of an employee without any record is for their first time in, unless the server refuses to tell', async () => {
    const prepare = (server: Sandbox) => {
      server.attendance.length = 0;
      server.on('serviceAttendance/readLasttRecord', () => ({ state: false, msgDesc: 'Please sign in again' }));
    };
    const code = { syskey: 1003, type: 2, domain: 'demo' };
    const { page, server, again, sent } = await scan(code, { as: administrator, prepare });
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText("Can't connect right now. [000-240]")).toBeVisible();
    expect(sent('serviceLogin/saveScannedQRData1')).toEqual([]);

    server.on('serviceAttendance/readLasttRecord', () => null);
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();

    // Nothing says that a time out is there already.
    await again();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('Ma Aye Chan: OUT recorded')).toBeVisible();
    expect(sent('serviceLogin/saveScannedQRData1')).toMatchObject([{ t1: 1003, t5: 'In' }, { t5: 'Out' }]);
  });

  it('of an employee who forgot to time out has the administrator say what is due, and records that', async () => {
    const { page, again, sent } = await scan({ syskey: forgetful, type: 2, domain: 'demo' }, { as: administrator });
    const question = page.getByText(/^There is no time out after the time in of \d/);
    await expect.element(question).toBeVisible();
    await TestBed.inject(Navigation).show('NotiListPage');
    await expect.element(page.getByText('Time Out: not recorded')).toBeVisible();
    await TestBed.inject(Navigation).pop();
    await again();
    await expect.element(question).toBeVisible();
    await page.getByRole('button', { name: 'Time In' }).last().click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('Ma Su Mon: IN recorded')).toBeVisible();
    expect(sent('serviceLogin/saveScannedQRData1')).toMatchObject([{ t1: forgetful, t5: 'In' }]);
  });

  it('of an employee is not recorded until the server says so', async () => {
    const prepare = (server: Sandbox) => server.on('serviceLogin/saveScannedQRData1', () => ({ error: 'Down' }));
    const { page } = await scan({ syskey: 1003, type: 2, domain: 'demo' }, { as: administrator, prepare });
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText("Can't read data from server!")).toBeVisible();
  });

  it.each(['reply', 'request'])('of an employee is recorded once, also when the %s was lost', async (lost) => {
    const { page, server, sent } = await scan({ syskey: 1003, type: 2, domain: 'demo' }, { as: administrator });
    const save = server.answerTo('serviceLogin/saveScannedQRData1');
    server.on('serviceLogin/saveScannedQRData1', (body, asked) => {
      if (lost === 'reply') save(body, asked);
      throw new Unreachable();
    });
    await page.getByRole('button', { name: 'OK' }).click();
    if (lost === 'request') {
      await expect.element(page.getByText("Can't connect right now. [005-240]")).toBeVisible();
      server.restore('serviceLogin/saveScannedQRData1');
      await page.getByRole('button', { name: 'OK' }).click();
    }
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();
    expect(sent('serviceLogin/saveScannedQRData1')).toHaveLength(lost === 'reply' ? 1 : 2);
    expect(server.attendance.filter(({ t1, t3 }) => t1 === '1003' && t3 === today(server))).toHaveLength(1);
  });

  it('of an employee records nothing without a position', async () => {
    const fix = () => Promise.reject(new Error());
    const { page, sent } = await scan({ syskey: 1003, type: 2, domain: 'demo' }, { as: administrator, fix });
    await expect.element(page.getByText(noPosition)).toBeVisible();
    expect(sent('serviceAttendance/getEmpDataByEmpSK')).toEqual([]);
  });

  it('signs users in on web pages, if they agree', async () => {
    const login = vi.fn();
    const prepare = ({ live }: Sandbox) => live.on('pellora-login', login);
    const { page, server, again, sent } = await scan({ type: 6, syskey: 'k1' }, { prepare });
    await page.getByRole('button', { name: 'No' }).click();
    await expect.element(page.getByRole('button', { name: 'No' })).not.toBeInTheDocument();
    expect(sent('serviceQR/checkValidWebLoginQR')).toEqual([]);

    await again();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect
      .poll(() => login.mock.calls)
      .toEqual([[{ domain: 'demo', sysKey: 1003, userID: 'V-003', passcode: 'k1' }]]);
    server.live.tell('pellora-success', { role: 0 });
    await expect.element(page.getByText('Login Fail!')).toBeVisible();
  });

  it('of a web page may be too old', async () => {
    const { page } = await scan({ type: 6 });
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('The code is too old.')).toBeVisible();
  });

  it.each<[t1: string, sent: Body[]]>([
    ['+959700000003', [{ syskey: 'k1', t1: '09700000003', domain: 'shop', t2: 9 }]],
    ['ayechan@demo.example', []],
    ['+441632960961', []],
  ])('of the second product is for %s', async (t1, expected) => {
    const { page, server } = await scan(
      { type: 9, syskey: 'k1', domain: 'shop' },
      { signedIn: (session) => session.update({ t1 }) },
    );
    const asked = () => server.requests.filter(({ server }) => server === 'qr').map(({ body }) => body);
    if (expected.length > 0) await page.getByRole('button', { name: 'Yes' }).click();
    else await expect.element(page.getByText(/^Only users who signed in with their phone number/)).toBeVisible();
    await expect.poll(asked).toEqual(expected);
  });
});

describe("a chat group's code", () => {
  const code = { type: 3, domain: 'demo', t17: 502, t2: 'Sales Meeting & more', t20: 1 };

  it('lets others join, after a question', async () => {
    const { page, sent } = await scan(code);
    await expect.element(page.getByText('Sales Meeting & more Join?')).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.poll(() => sent('chat/serviceChat/addMember')).toMatchObject([{ channelkey: 502, t1: 7003, n3: 1 }]);
  });

  it('leaves the answers in reach, however long the name that it gives', async () => {
    const { page } = await scan({ ...code, t2: 'Sales Meeting '.repeat(200) });
    await expect.element(page.getByRole('button', { name: 'No' })).toBeInViewport({ ratio: 1 });
  });

  it.each([
    ['the place where the phone is', {}, { t7: 'Sales Training Room', n9: 16.8253, n10: 96.1289 }],
    ['the place that it names', { locname: 'Hall 2', lat: '16.9', lng: 96.2 }, { t7: 'Hall 2', n9: 16.9, n10: 96.2 }],
    [
      'the place where the phone is, if the one that it names is nowhere on earth',
      { locname: 'Hall 2', lat: 'Infinity', lng: 96.2 },
      { t7: 'Sales Training Room', n9: 16.8253, n10: 96.1289 },
    ],
  ])('checks members in at %s, and tells the group', async (_, place, entry) => {
    const { page, sent } = await scan({ ...code, t17: 501, ...place });
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    expect(sent('serviceAttendance/saveDailyLog')).toMatchObject([{ ...entry, n16: 501 }]);
    const t16 = `${entry.t7}&${entry.n9},${entry.n10}`;
    await expect.poll(() => sent('chat/serviceChat/sendMessage1')).toMatchObject([{ t16, groupName: code.t2, t20: 2 }]);
  });

  it.each([
    ['demo', 'Checked in successfully', 1],
    ['harbour', noPosition, 0],
  ])('needs a position, except at the demo tenant (%s)', async (domain, message, saved) => {
    const signedIn = (session: Session) => session.chooseTenant({ ...session.tenant(), domain });
    const fix = () => Promise.reject(new Error());
    const { page, sent } = await scan({ ...code, t17: 501, domain }, { fix, signedIn });
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText(message)).toBeVisible();
    expect(sent('serviceAttendance/saveDailyLog')).toHaveLength(saved);
  });
});

describe("an office's code", () => {
  const code = { type: 4, syskey: 9001, domain: 'demo', locname: 'Head Office, Yangon' };
  const settings = { t1: 'V-001', t6: 'Head Office, Yangon', n4: 16.8253, n5: 96.1289, n6: 5001, n7: 0, n9: 0 };

  /** Scans the code of an office with the given settings. */
  async function scanOffice(
    more: object,
    prepare?: (server: Sandbox) => void,
    answer?: (shown: typeof page) => Promise<void>,
  ) {
    const success = vi.fn();
    const screen = await scan(code, {
      prepare: (server) => {
        server.handle('/demo/module001/serviceQR/saveQR', { ...settings, ...more });
        server.live.on('QR-Success', success);
        prepare?.(server);
      },
    });
    await answer?.(screen.page);
    await expect.element(screen.page.getByText('Time & Attendance')).toBeVisible();
    const press = () => screen.page.getByRole('button', { name: 'OK' }).dblClick();
    const times = () =>
      screen.server.attendance.filter(({ t1, t3 }) => t1 === '1003' && t3 === today(screen.server)).map(({ t5 }) => t5);
    return { ...screen, success, press, times };
  }

  /** Confirms a time of which the server says nothing, until the wait is over. */
  async function confirmUnanswered() {
    const screen = await scanOffice({ n9: 0 }, ({ live }) => live.on('QR-CheckIn', vi.fn()));
    const { page, press } = screen;
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    await press();
    await expect.element(page.getByText('Please wait...')).toBeVisible();
    vi.advanceTimersByTime(patience);
    await expect.element(page.getByText(/^No answer yet/)).toBeVisible();
    return screen;
  }

  it('takes the time that the employee confirms, once', async () => {
    const { page, press, times } = await scanOffice({ n9: 0 });
    expect(times()).toEqual([]);
    await press();
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();
    expect(times()).toEqual(['In']);
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeVisible();
  });

  it.each([
    [0, true],
    [0, 'OUT'],
    [1, true],
  ])('says IN also where its record holds another value in that place (%s, %s)', async (n9, flag) => {
    const { page, press, success, times } = await scanOffice({ n9 }, (server) => {
      const read = server.answerTo('serviceLogin/readGeneratedQR1');
      server.on('serviceLogin/readGeneratedQR1', (...asking) => ({ ...(read(...asking) as object), flag }));
    });
    await expect.element(page.getByText('IN', { exact: true })).toBeVisible();
    if (n9 === 0) await press();
    await expect.poll(times).toEqual(['In']);
    expect(success.mock.calls).toMatchObject(n9 === 0 ? [] : [[{ t12: 'IN' }]]);
  });

  it('tells of a time that was taken late, also when the employee has stopped waiting', async () => {
    const { page, server } = await confirmUnanswered();
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeVisible();

    server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today(server), t5: 'In' });
    const answer = { flag: true, t2: 'A1003' };
    server.live.tell('QR-Response', { ...answer, t12: 'Tracking' });
    server.live.tell('QR-Response', { ...answer, t12: 'IN' });
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeVisible();

    // One that comes even later says nothing of how the day has gone on.
    server.attendance.push({ ...server.attendance[0], t1: '1003', t3: today(server), t4: '23:59:00', t5: 'Out' });
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByText('Timed out')).toBeVisible();
  });

  it('takes no later time for the answer to one that was never recorded', async () => {
    const { page, server, again, success } = await confirmUnanswered();

    // The employee times in elsewhere, and later out at a code that needs no confirmation.
    const attendance = TestBed.inject(Attendance);
    const done = { ...settings, syskey: 9001, n9: 1, n2: 1, t4: '', t5: '', flag: 'OUT' };
    server.on('serviceLogin/readGeneratedQR1', () => done);
    await again();
    await expect.element(page.getByText('OUT', { exact: true })).toBeVisible();
    server.live.tell('QR-Response', success.mock.calls[0][0]);
    await page.getByRole('button', { name: 'OK' }).hover();
    expect(attendance.next()).toBe('in');
  });

  it('tells why a time was not taken', async () => {
    const refusal = { flag: false, t1: 'You are on leave.', t2: 'A1003' };
    const { page, press } = await scanOffice({ n9: 0 }, ({ live }) =>
      live.on('QR-CheckIn', () => {
        // Somebody of another tenant has the same attendance ID.
        live.tell('QR-Response', { ...refusal, flag: true, t6: 'H-001', t12: 'IN' });
        live.tell('QR-Response', refusal);
      }),
    );
    await press();
    await expect.element(page.getByText('You are on leave.')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time In' })).toBeVisible();
  });

  it('shows a time that needed no confirmation, also to the office', async () => {
    const { page, success, times } = await scanOffice({ n9: 1 });
    expect(times()).toEqual(['In']);
    expect(success.mock.calls).toMatchObject([[{ t2: 'A1003', t6: 'V-001', t12: 'IN', flag: true }]]);
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeVisible();
  });

  it.each([
    ['an employee', 'serviceAttendance/getEmpDataByEmpSK', { type: 2, syskey: 1003 }, undefined],
    ['a group', 'chat/serviceChat/checkGroupPerson', { type: 3, t17: 501 }, undefined],
    ['an office', 'serviceLogin/readGeneratedQR1', { type: 4, syskey: 9001 }, undefined],
    ['an office that has recorded', 'serviceLogin/readGeneratedQR1', { type: 4, syskey: 9001 }, 'recorded'],
  ])('opens nothing after the user has turned away from the wait: %s', async (_, operation, fields, recorded) => {
    let release!: () => void;
    const { page, sent } = await scan(
      { ...code, ...fields },
      {
        as: administrator,
        prepare: (server) => {
          server.handle('/demo/module001/serviceQR/saveQR', { ...settings, n9: recorded ? 1 : 0 });
          release = server.hold(operation);
        },
      },
    );
    await expect.poll(() => sent(operation)).toHaveLength(1);
    await expect.element(page.getByText('Please wait...')).toBeVisible();
    pressBack();
    await expect.element(page.getByText('Please wait...')).not.toBeInTheDocument();
    release();
    if (recorded) await expect.element(page.getByText('Time In: already recorded')).toBeVisible();
    await new Promise((later) => setTimeout(later, 300));
    expect(document.querySelector('page-qr-detail, ion-alert, ion-modal')).toBeNull();
  });

  it('is for the arrival when yesterday lacks its time out, which is asked for first', async () => {
    const forget = ({ attendance }: Sandbox) => {
      attendance.splice(
        attendance.findLastIndex(({ t1, t5 }) => t1 === '1003' && t5 === 'Out'),
        1,
      );
    };
    const done = await scanOffice({ n9: 1 }, forget);
    await expect.element(done.page.getByText('IN', { exact: true })).toBeVisible();

    TestBed.resetTestingModule();
    const { page, press, times, sent } = await scanOffice({ n9: 0 }, forget, async (page) => {
      await page.getByRole('button', { name: /^Time out of / }).click();
      await page.getByRole('button', { name: 'OK' }).click();
    });
    await expect.element(page.getByText('IN', { exact: true })).toBeVisible();
    await press();
    await expect.element(page.getByText('Ma Aye Chan: IN recorded')).toBeVisible();
    expect(sent('serviceAttendance/saveInOut')).toMatchObject([{ t5: 'Out', t4: '17:30:00', status: '1' }]);
    expect(times()).toEqual(['In']);
  });

  it('does not hide a time that was recorded when the answer is lost', async () => {
    const { page } = await scan(code, {
      prepare: (server) => {
        server.handle('/demo/module001/serviceQR/saveQR', { ...settings, n9: 1 });
        const read = server.answerTo('serviceLogin/readGeneratedQR1');
        server.on('serviceLogin/readGeneratedQR1', (body, asked) => {
          read(body, asked);
          throw new Unreachable();
        });
      },
    });
    await expect.element(page.getByText("Can't connect right now. [005-407]")).toBeVisible();
    await expect.element(page.getByText('Timed in')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Time Out' })).toBeVisible();
  });

  it.each([0, 1])('checks in (%s)', async (n9) => {
    const { page, press, sent, success } = await scanOffice({ n7: 1, n9 });
    if (n9 === 0) await press();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    expect(sent('serviceAttendance/saveDailyLog')).toMatchObject([{ t7: settings.t6, n9: settings.n4, n2: 0 }]);
    await expect.poll(() => success.mock.calls).toMatchObject([[{ t12: 'Tracking' }]]);
  });

  it('does not show a check-in that was refused', async () => {
    const refuse = () => ({ state: false, msgDesc: 'Too late.' });
    const { page, success } = await scanOffice({ n7: 1, n9: 1 }, (server) =>
      server.on('serviceAttendance/saveDailyLog', refuse),
    );
    await expect.element(page.getByText('Too late.')).toBeVisible();
    await expect.element(page.getByText('Time & Attendance')).not.toBeInTheDocument();
    expect(success).not.toHaveBeenCalled();
  });
});
