import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Camera } from '@/platform/media/camera';
import { Position, PositionFailure } from '@/platform/position/position';
import { OpenSqlEngine } from '@/platform/storage/sql-database';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { OwnMessages } from '@/providers/chat/own-messages';
import { Outbox } from '@/providers/outbox/outbox';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Navigation } from '@/providers/screens/navigation';
import { LocalDatabase } from '@/providers/storage/local-database';
import { choose } from '@/testing/choose';
import { windowOpens } from '@/testing/controls';
import { databaseInMemory } from '@/testing/database-in-memory';
import { drawApp, employee, officer, openScreen, signIn as signInAs } from '@/testing/open-screen';
import { failsWith, loseReply, outOfReach, sentTo, serverError } from '@/testing/servers';
import { atRest } from '@/testing/tour';
import { conversation } from '@sandbox/company/chat/conversations';
import { places } from '@sandbox/company/places';
import { type Sandbox } from '@sandbox/sandbox';

const office = { latitude: 16.8253, longitude: 96.1289 };
const warehouse = { latitude: 16.8701, longitude: 96.0588 };
const nextDoor = { ...warehouse, latitude: 16.8711 };

/** Presses the check-in button of the home screen. */
async function checkIn(fix: object | undefined, { as = officer, prepare, photo, providers = [] }: Circumstances = {}) {
  const screen = await openScreen(
    'HomePage',
    {},
    {
      as,
      prepare,
      providers: [
        {
          provide: Position,
          useValue: { fix: async () => fix ?? Promise.reject(new PositionFailure('refused')) },
        },
        { provide: Camera, useValue: { takePhoto: async () => photo } },
        ...providers,
      ],
    },
  );
  await TestBed.inject(CheckinLocations).getLocationList(2);
  const button = screen.page.getByRole('button', { name: 'Check In' });
  await button.dblClick();
  const sent = (operation: string) => sentTo(screen.server, operation);
  const confirm = async () => {
    await expect.element(screen.page.getByPlaceholder('Write details here...')).toBeVisible();
    await button.last().dblClick();
  };
  return { ...screen, button, confirm, sent, saved: () => sent('serviceAttendance/saveDailyLog') };
}
interface Circumstances {
  as?: number;
  prepare?: (server: Sandbox) => void;
  photo?: File | Promise<never>;
  providers?: Provider[];
}

describe('a check-in', () => {
  it('is recorded once, at the place that the user chooses', async () => {
    const { page, button, confirm, saved } = await checkIn({ latitude: 16.82541234, longitude: 96.129 });
    await choose('Place', 'Sales Training Room');
    await page.getByPlaceholder('Write details here...').fill('Stocktaking');
    await confirm();

    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    expect(saved()).toHaveLength(1);
    const at = { n9: 16.825412, n10: 96.129 };
    expect(saved()[0]).toMatchObject({ ...at, t6: 'Stocktaking', t7: 'Sales Training Room', n15: 2, n16: 0, t17: '' });
    await expect.element(button).toBeEnabled();
  });

  it('is recorded also where the server takes no word of SQL in its details', async () => {
    const prepare = (server: Sandbox) => {
      const save = server.answerTo('serviceAttendance/saveDailyLog');
      const refuse = failsWith(403);
      server.on('serviceAttendance/saveDailyLog', (body, asked) =>
        /\bcall\b(?!\$%)/.test(String(body['t6'])) ? refuse() : save(body, asked),
      );
    };
    const { page, confirm, saved } = await checkIn(warehouse, { prepare });
    await page.getByPlaceholder('Write details here...').fill('Sales call: create an order');
    await confirm();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    expect(saved().at(-1)).toMatchObject({ t6: 'Sales $%call$%: create an order' });
  });

  it('carries the photo that was asked for, and is not recorded without it', async () => {
    const photo = new File(['jpeg'], 'picture.jpg');
    for (const taken of [undefined, photo]) {
      TestBed.resetTestingModule();
      const { page, button, confirm, saved } = await checkIn(warehouse, { photo: taken });
      await page.getByText('Camera').click();
      await confirm();
      await expect.element(button).toBeEnabled();
      expect(saved()).toMatchObject(taken ? [{ t17: expect.stringMatching(/^Vantor_CheckIn_V-002_.*jpg$/) }] : []);
    }
  });

  it.each([warehouse, nextDoor, office])(
    'offers its details again where they were typed, and not elsewhere (%j)',
    async (next) => {
      let fix = warehouse;
      const position = { provide: Position, useValue: { fix: async () => fix } };
      const prepare = (server: Sandbox) => {
        const [, place] = places(server);
        place.n4 = 0.0004;
        places(server).push({ ...place, syskey: 5006, t1: 'Tea Shop', n2: nextDoor.latitude });
      };
      const { page, button, confirm } = await checkIn(warehouse, { prepare, providers: [position] });
      const details = page.getByPlaceholder('Write details here...');
      await details.fill('Stocktaking');
      await page.getByText('Camera').click();
      await confirm();
      await expect.element(button).toBeEnabled();
      fix = next;
      await button.click();
      await expect.element(details).toHaveValue(next === warehouse ? 'Stocktaking' : '');
    },
  );

  it('says that it was not recorded when its time is over, and keeps its details', async () => {
    const isOpen = windowOpens();
    const { page, button } = await checkIn(warehouse);
    await isOpen;
    const details = page.getByPlaceholder('Write details here...');
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    await details.fill('Stocktaking');
    vi.advanceTimersByTime(90_000);
    await expect.element(page.getByText('Check In: not recorded')).toBeVisible();
    await button.click();
    await expect.element(details).toHaveValue('Stocktaking');
  });

  it('says that it was not recorded when its window closes by itself', async () => {
    const { page } = await checkIn(warehouse);
    await expect.element(page.getByPlaceholder('Write details here...')).toBeVisible();
    await TestBed.inject(Navigation).show('NotiListPage');
    await expect.element(page.getByText('Check In: not recorded')).toBeVisible();
  });

  it('hands its photo to the daily-log form, which lets go of it as it closes', async () => {
    const addresses = vi.spyOn(URL, 'createObjectURL');
    const { page } = await checkIn(warehouse, { photo: new File(['jpeg'], 'picture.jpg') });
    await page.getByText('Camera').click();
    await page.getByPlaceholder('Write details here...').fill('Stocktaking');
    await page.getByRole('button', { name: 'More', exact: true }).last().click();
    await expect.element(page.getByRole('textbox', { name: /^Details/ })).toHaveValue('Stocktaking');
    await expect.element(page.getByRole('button', { name: /photo$/ })).toBeVisible();
    const photo = () => fetch(addresses.mock.results[0].value).then((kept) => kept.text());
    await expect(photo()).resolves.toBe('jpeg');

    // The photo alone is worth a question.
    await page.getByRole('textbox', { name: /^Details/ }).clear();
    void TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('Save your changes?')).toBeVisible();
    await page.getByRole('button', { name: 'No' }).click();
    await expect.poll(() => photo().catch(() => 'gone')).toBe('gone');
  });

  it('outlives an app that the phone ends behind the camera', async () => {
    const engine = await databaseInMemory.useValue();
    const providers = [{ provide: OpenSqlEngine, useValue: async () => engine }];
    const { page, confirm, saved } = await checkIn(office, { photo: new Promise(() => undefined), providers });
    await page.getByRole('checkbox', { name: 'Camera' }).click();
    await confirm();
    await expect.poll(async () => (await TestBed.inject(LocalDatabase).rows('outbox')).length).toBe(1);
    expect(saved()).toEqual([]);

    TestBed.resetTestingModule();
    const { server } = await drawApp({ providers });
    await signInAs(server, officer);
    await TestBed.inject(AttendancePhotos).takeUp(Promise.resolve(new File(['jpeg'], 'photo.jpg')));
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    const [{ t17 }, ...others] = sentTo(server, 'serviceAttendance/saveDailyLog');
    await expect.poll(() => server.files.has(`checkin/${t17}`)).toBe(true);
    expect(others).toEqual([]);
  });

  it('holds up nobody while a poor network carries it, and does not wait for its photo', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    let release = () => undefined as void;
    const prepare = (server: Sandbox) => {
      release = server.hold('serviceAttendance/saveDailyLog');
      server.on('file/fileuploadMobile', serverError);
    };
    const { page, button, confirm, saved } = await checkIn(warehouse, { photo: new File(['jpeg'], 'a.jpg'), prepare });
    await page.getByText('Camera').click();
    await confirm();
    await expect.poll(saved).toHaveLength(1);
    vi.advanceTimersByTime(15_000);
    await expect.element(page.getByText('It waits on this phone and will be sent.')).toBeVisible();
    await expect.element(button).toBeEnabled();
    release();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
  });

  it('without a position says so, and then is for the user alone', async () => {
    const { page, confirm, saved } = await checkIn(undefined, { as: employee });
    await expect
      .element(page.getByText('Your position was not found: you can only check in for yourself.'))
      .toBeVisible();
    await expect
      .element(page.getByText(/^Your place is unknown: the app is not allowed to use your location/))
      .toBeVisible();
    await confirm();
    await expect.poll(saved).toMatchObject([{ t7: 'Unknown Location', n9: null, n10: null, n16: 0 }]);
  });

  it.each([
    ['chat/serviceChat/readGroupChannel', outOfReach],
    ['chat/serviceChat/readGroupChannel', () => ({ state: false, msgDesc: 'Session expired' })],
    ['serviceDailyLog/getQuickTracking', outOfReach],
  ])('is for the user alone when %s fails, who is told', async (operation, answer) => {
    const { page } = await checkIn(office, { as: employee, prepare: (server) => server.on(operation, answer) });
    await expect.element(page.getByText(/^Your groups could not be read/)).toBeVisible();
    await expect.element(page.getByPlaceholder('Write details here...')).toBeVisible();
  });

  it('asks for no groups of a user who has no chat account', async () => {
    const { page, sent } = await checkIn(office, { as: 1045 });
    await expect.element(page.getByPlaceholder('Write details here...')).toBeVisible();
    expect(sent('chat/serviceChat/readGroupChannel')).toEqual([]);
  });

  it.each(['chat/serviceChat/readGroupChannel', 'serviceDailyLog/getQuickTracking'])(
    'does not wait for %s when that hangs',
    async (operation) => {
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
      onTestFinished(() => void vi.useRealTimers());
      const prepare = (server: Sandbox) => void server.hold(operation);
      const { page, sent } = await checkIn(office, { as: employee, prepare });
      await expect.poll(() => sent(operation)).toHaveLength(1);
      vi.advanceTimersByTime(5000);
      await expect.element(page.getByPlaceholder('Write details here...')).toBeVisible();
    },
  );

  it('is told as recorded when only the reply was lost', async () => {
    const { page, confirm, saved } = await checkIn(warehouse, {
      prepare: (server) => loseReply(server, 'serviceAttendance/saveDailyLog'),
    });
    await confirm();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    expect(saved()).toHaveLength(1);
  });

  it.each([
    [{ state: false, msgDesc: 'Too late.' }, /^Too late\.$/],
    [{ error: 'Down' }, /^(?!Checked in)./],
    [null, /^Can't connect right now/],
  ])('is told when it was not recorded: %j', async (reply, told) => {
    const prepare = (server: Sandbox) => server.on('serviceAttendance/saveDailyLog', () => reply as object);
    const { confirm } = await checkIn(warehouse, { prepare });
    await confirm();
    await expect.poll(() => document.querySelector('ion-toast')?.message).toMatch(told);
  });
});

describe('where a group meets, a check-in', () => {
  it('is for the group, which is told of it', async () => {
    const { page, sent, saved } = await checkIn(office, { as: employee });
    await expect.element(page.getByText('First Aid Training Attendance')).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).dblClick();

    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    const name = 'Head Office, Yangon';
    expect(saved()).toMatchObject([{ t7: name, t16: 'First Aid Training', n16: 501, n9: 16.8253, n10: 96.1289 }]);
    await expect
      .poll(() => sent('chat/serviceChat/sendMessage1'))
      .toMatchObject([{ t2: 'First Aid Training', t16: `${name}&${name}`, t20: 2, n20: 501, groupName: '' }]);
  });

  it.each(['request', 'reply'])('is told to the group once, also when its %s was lost', async (lost) => {
    const { page, server, sent, saved } = await checkIn(office, { as: employee });
    if (lost === 'reply') loseReply(server, 'serviceAttendance/saveDailyLog');
    else server.on('serviceAttendance/saveDailyLog', outOfReach);
    await page.getByRole('button', { name: 'Yes' }).click();
    const messages = () => sent('chat/serviceChat/sendMessage1');
    if (lost === 'request') {
      await expect.element(page.getByText('It waits on this phone and will be sent.')).toBeVisible();
      expect(messages()).toEqual([]);
      server.restore('serviceAttendance/saveDailyLog');
      await TestBed.inject(Outbox).run();
    }
    await expect.poll(messages).toMatchObject([{ t2: 'First Aid Training', t20: 2, n20: 501 }]);
    expect(saved()[0]).not.toHaveProperty('message');
  });

  it.each([
    ['refuses', () => ({ state: false, msgDesc: 'It is closed.' }), /Only the group has not been told. It is closed.$/],
    ['does not confirm', () => ({ data: [] }), /^The check-in is recorded. The group may have been told/],
    ['does not get', outOfReach, /^The check-in is recorded. The group may have been told/],
  ])('is known to be recorded when the chat server %s the message of it', async (_, answer, words) => {
    const prepare = (server: Sandbox) => server.on('chat/serviceChat/sendMessage1', answer);
    const { page, saved } = await checkIn(office, { as: employee, prepare });
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText(words)).toBeVisible();
    expect(saved()).toHaveLength(1);
  });

  it('leaves no doubt about its group where only the answer to the message was lost', async () => {
    const prepare = (server: Sandbox) => loseReply(server, 'chat/serviceChat/sendMessage1');
    const { page, server } = await checkIn(office, { as: employee, prepare });
    const { length } = conversation(server, 501)!.messages;
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('Checked in successfully')).toBeVisible();
    await expect.poll(() => conversation(server, 501)!.messages).toHaveLength(length + 1);
    await atRest(server);
    expect(TestBed.inject(OwnMessages).unsent()).toEqual([]);
    await expect.element(page.getByText(/^The check-in is recorded/)).not.toBeInTheDocument();
  });

  it('can be an entry of the daily log instead', async () => {
    const { page, saved } = await checkIn(office, { as: employee });
    await page.getByRole('button', { name: 'No', exact: true }).click();
    await expect.element(page.getByText('You are here')).toBeVisible();
    await expect.element(page.getByRole('button', { name: '16.8253,96.1289' }).last()).toBeVisible();
    expect(saved()).toEqual([]);
  });
});
