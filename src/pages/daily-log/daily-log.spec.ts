import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { dailyLogs, decideDailyLog } from '@sandbox/company/attendance/daily-logs';
import { type Sandbox } from '@sandbox/sandbox';
import { addHours, format, subDays } from 'date-fns';
import { page } from 'vitest/browser';
import { DeviceCalendar } from '@/platform/calendar';
import { Camera } from '@/platform/media/camera';
import { NetworkProvider } from '@/platform/network/network';
import { Position } from '@/platform/position/position';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Attendance } from '@/providers/attendance/attendance';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { Events } from '@/providers/events';
import { Outbox } from '@/providers/outbox/outbox';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { SignOut } from '@/providers/session/sign-out';
import { LocalDatabase } from '@/providers/storage/local-database';
import { stayAway } from '@/testing/away';
import { choose } from '@/testing/choose';
import { administrator, employee, officer, openScreen, signIn } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { failsWith, loseReply, noneInWords, outOfReach, sentTo, serverError } from '@/testing/servers';
import { CalendarImport } from './calendar-import';
import { OlderAttendance } from './calendar-event/older-attendance';

const save = 'serviceAttendance/saveDailyLog';
const week = 'serviceAttendance/readMyDay';
const saveAll = 'serviceAttendance/saveDailyLogwithBatch';
const upload = 'file/fileuploadMobile';
const insert = 'serviceDailyLog/insertCalendarEvent';

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const details = () => page.getByRole('textbox', { name: /^Details/ });
const sees = (text: string | RegExp) => expect.element(page.getByText(text).last()).toBeVisible();

async function openMyDay({ as = employee, prepare, providers = [] }: Parameters<typeof openScreen>[2] = {}) {
  const place = { fix: { latitude: 16.8253, longitude: 96.1289 } as object | undefined };
  // A slow phone prepares a photo while the user goes on.
  const takePhoto = async () => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    return new File(['photo'], 'taken.jpg');
  };
  const phone = [
    { provide: Position, useValue: { fix: async () => place.fix ?? Promise.reject(new Error()) } },
    { provide: Camera, useValue: { takePhoto } },
  ];
  const { server } = await openScreen('RequestdailylogPage', {}, { as, prepare, providers: [...phone, ...providers] });
  await TestBed.inject(CheckinLocations).getLocationList(2);
  const sent = (operation: string) => sentTo(server, operation);
  const stored = (text: string) => dailyLogs(server).filter(({ t6 }) => t6.includes(text));
  return { server, sent, stored, place };
}

async function write(text: string, press = 'Save') {
  await details().fill(text);
  await button(press).click();
}

async function isBackInList() {
  await expect.poll(() => document.querySelector('page-requestdailylognew')).toBeNull();
}

/** Wants an entry that was not sent neither kept on the phone nor saved on leaving. */
async function leaveUnsaved() {
  await button('No').click();
  await expect.element(page.getByText('Save Offline?')).not.toBeInTheDocument();
  void TestBed.inject(Navigation).pop();
  await sees('Save your changes?');
  await button('No').click();
  await isBackInList();
}

describe('an event', () => {
  it('is made, changed on leaving, and deleted', async () => {
    const { server, sent, stored } = await openMyDay();
    await button('Event').click();
    await details().fill('Recall\nthe samples');
    await choose('Type', 'Meeting');
    const release = server.hold(save);
    await button('Save').dblClick();
    release();
    await isBackInList();
    expect(sent(save)).toMatchObject([{ t6: 'Re$%call$%<br>the samples', n2: 3, n8: 1, n15: 1 }]);

    await page.getByText('Recall the samples').click();
    await expect.element(details()).toHaveValue('Recall\nthe samples');
    await details().fill('Recall the lot');
    void TestBed.inject(Navigation).pop();
    await button('Yes').click();
    await isBackInList();
    expect(stored('Re$%call$%')).toMatchObject([{ t6: 'Re$%call$% the lot', n2: 3 }]);

    await page.getByText('Recall the lot').click();
    await button('Delete').click();
    await button('Yes').click();
    await isBackInList();
    await expect.element(page.getByText('Recall the lot')).not.toBeInTheDocument();
  });

  it('that begins in the morning offers no end at night', async () => {
    await openMyDay();
    await button('Event').click();
    await pick('Start Time', '09:00');
    await page.getByLabelText('End Time').click();
    await expect.element(button('11')).toBeVisible();
    expect(button('1').elements()).toEqual([]);
    await button('Cancel').click();
    for (const chosen of ['09:00', '17:00', '09:00', '09:00']) await pick('End Time', chosen);
    await expect.element(page.getByLabelText('End Time')).toHaveValue('9:00 PM');
  });

  it('is cut once after a 403, and leaving still asks after it has failed', async () => {
    const { sent } = await openMyDay({ prepare: (server) => server.on(save, failsWith(403)) });
    await button('Event').click();
    await write('To do: Create it');
    await sees('Save Offline?');
    expect(sent(save).map(({ t6 }) => t6)).toEqual(['To do: Create it', 'To doCreate it']);
    await leaveUnsaved();
  });

  it.each([
    ['the back button', () => document.dispatchEvent(new Event('backbutton'))],
    ['a push', () => TestBed.inject(Navigation).show('NotiListPage')],
    ['a sign-out', () => TestBed.inject(SignOut).leave()],
  ])('is not given up by %s that closes the question whether to keep it', async (_, close) => {
    const { server, stored } = await openMyDay({ prepare: (server) => server.on(save, outOfReach) });
    await button('Event').click();
    await write('Recall');
    await sees('Save Offline?');
    void close();
    await expect.element(page.getByText('Save Offline?')).not.toBeInTheDocument();
    // What the user wrote is safe: leaving asks nothing.
    while (document.querySelector('page-requestdailylognew')) await TestBed.inject(Navigation).pop();

    server.restore(save);
    await signIn(server, employee);
    await TestBed.inject(Outbox).run();
    expect(stored('Re$%call$%')).toHaveLength(1);
  });

  it('is not sent while its user is asked whether to keep it', async () => {
    const { server, stored } = await openMyDay({ prepare: (server) => server.on(save, outOfReach) });
    await button('Event').click();
    await write('Undecided');
    await sees('Save Offline?');
    // The app waits for nobody but its user.
    await expect.poll(() => document.querySelector('page-requestdailylognew ion-spinner')).toBeNull();
    server.restore(save);
    await TestBed.inject(Outbox).run();
    expect(stored('Undecided')).toEqual([]);
  });

  it('is told to be safe while its server does not answer', async () => {
    const { server, sent } = await openMyDay();
    const release = server.hold(save);
    await button('Event').click();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    await write('Recall');
    await expect.poll(() => sent(save)).toHaveLength(1);
    vi.advanceTimersByTime(15_000);
    await sees('It waits on this phone and will be sent.');
    release();
    await isBackInList();
  });

  it('stays open with the message of a 400', async () => {
    await openMyDay();
    await button('Event').click();
    await details().fill('Text');
    const failure = new HttpErrorResponse({ status: 400, error: '{"message":"Too long"}' });
    vi.spyOn(TestBed.inject(TenantServer), 'post').mockRejectedValue(failure);
    await button('Save').click();
    await sees('Too long');
    await expect.element(details()).toHaveValue('Text');
  });

  it('offers its types as soon as they can be read', async () => {
    const types = 'serviceAttendance/readbyDailylogtypevantor';
    const { server } = await openMyDay({ prepare: (server) => server.on(types, outOfReach) });
    await button('Event').click();
    await sees('Not loaded. Tap to try again.');
    server.restore(types);
    await page.getByText('Not loaded. Tap to try again.').click({ force: true });
    await choose('Type', 'Meeting');
  });

  it('shows from its save to its deletion, though its week cannot be read again', async () => {
    const { server, sent } = await openMyDay();
    await sees('Visit');
    // The server has told of the week before, and its answer comes while the entry is on its way.
    const [tell, release] = [server.hold(week), server.hold(save)];
    const asked = sent(week).length;
    TestBed.inject(Events).publish('getdailyloglist');
    await expect.poll(() => sent(week).length).toBeGreaterThan(asked);
    server.on(week, outOfReach);
    await button('Event').click();
    await write('Saved all the same');
    await expect.poll(() => sent(save)).toHaveLength(1);
    tell();
    await new Promise((told) => setTimeout(told, 300));
    release();
    await isBackInList();
    await expect.element(button('Try again')).toBeVisible();
    await sees('Saved all the same');
    await page.getByText('Saved all the same').click();
    await write('Changed as well', 'Update');
    await button('Yes').click();
    await isBackInList();
    await expect.element(page.getByText('Saved all the same')).not.toBeInTheDocument();
    for (const text of ['Changed as well', /^Price list for next month/]) {
      await page.getByText(text).click();
      await button('Delete').click();
      await button('Yes').click();
      await isBackInList();
      await expect.element(page.getByText(text)).not.toBeInTheDocument();
    }
  });

  it('is out of its list once that can be read, though nobody knew whether it was deleted', async () => {
    const { server } = await openMyDay();
    await page.getByText(/^Price list for next month/).click();
    loseReply(server, 'serviceAttendance/deleteDailyLog');
    // Nobody can look: the entry may stand in the week before, too.
    const answer = server.answerTo(week);
    server.on(week, (body, asked) => (body['n1'] ? outOfReach() : answer(body, asked)));
    await button('Delete').click();
    await button('Yes').click();
    await sees(/^Can't connect right now\./);
    await TestBed.inject(Navigation).pop();
    await isBackInList();
    await expect.element(page.getByText(/^Price list for next month/)).not.toBeInTheDocument();
  });

  it('leaves its list alone when there was no network to delete it by', async () => {
    const { server } = await openMyDay();
    await page.getByText(/^Price list for next month/).click();
    const tell = vi.spyOn(TestBed.inject(Events), 'publish');
    vi.spyOn(TestBed.inject(NetworkProvider), 'watch').mockReturnValue(() => false);
    for (const operation of ['serviceAttendance/deleteDailyLog', week]) server.on(operation, outOfReach);
    await button('Delete').click();
    await button('Yes').click();
    await sees(/^Can't connect right now\. \[005-296\]/);
    await expect.element(button('Delete')).toBeEnabled();
    // It would say a second time that it can't connect.
    expect(tell).not.toHaveBeenCalledWith('getdailyloglist');
  });

  it('cannot be changed once it is approved, nor by somebody else', async () => {
    const waiting = (server: Sandbox) => dailyLogs(server).find(({ t6 }) => t6.startsWith('Price list'))!;
    const { server } = await openMyDay({
      prepare: (server) => decideDailyLog(server, waiting(server).syskey, 2, server.company.person(officer)!),
    });
    await page.getByText(/Price list for next month/).click();
    await expect.element(details()).toBeDisabled();
    await sees('Approved by U Zaw Min');
    expect([button('Update'), button('Delete')].map((found) => found.query())).toEqual([null, null]);

    const data = { ...waiting(server), n19: 1, t1: '05/01/2027', t16: 'valid' };
    await TestBed.inject(Navigation).setRoot('RequestdailylognewPage', { data, checkorg: 'org' });
    await expect.element(page.getByRole('textbox', { name: 'Type Org' })).toHaveValue('Meeting');
    await expect.element(page.getByRole('textbox', { name: 'Class' })).toHaveValue('-');
    await expect.element(page.getByRole('combobox', { name: 'Date' })).toHaveValue('05 Jan 2027');
    expect(button('Update').query()).toBeNull();
  });
});

it('My Day has its buttons once the server that was out of reach has answered', async () => {
  const operations = ['serviceAttendance/readMyDay', 'servicemenu/getMenuList1'];
  const { server } = await openMyDay({
    prepare: (server) => operations.forEach((name) => server.on(name, outOfReach)),
  });
  await sees("Can't connect right now.");
  for (const name of operations) server.restore(name);
  await button('Try again').click();
  await expect.element(button('Time In')).toBeVisible();
});

describe('an entry that cannot be sent', () => {
  const keepOffline = async (text: string, press: string) => {
    await write(text, press);
    await button('Yes').click();
    await isBackInList();
  };

  const deleteIt = async () => {
    await button('Delete').click();
    await button('Yes').click();
  };

  it('waits with its photo, takes changes, and arrives once', async () => {
    const { server, stored } = await openMyDay({ as: administrator });
    for (const operation of [save, saveAll, upload]) server.on(operation, outOfReach);
    await button('Check In').click();
    await button('More').click();
    await button('Take Picture').click();
    await keepOffline('At the gate', 'Check in');
    await page.getByText('At the gate').click();
    await keepOffline('At the back gate', 'Update');
    await expect.element(page.getByRole('img', { name: 'Not sent yet' })).toBeVisible();

    const outbox = TestBed.inject(Outbox);
    await outbox.run();
    expect(stored('gate')).toEqual([]);
    for (const operation of [save, saveAll]) server.restore(operation);
    await Promise.all([outbox.run(), outbox.run()]);
    expect(stored('gate')).toMatchObject([{ t6: 'At the back gate', t7: 'Head Office, Yangon' }]);
    await expect.element(page.getByRole('img', { name: 'Not sent yet' })).not.toBeInTheDocument();
    server.restore(upload);
    await outbox.run();
    expect(server.files.has(`checkin/${stored('gate')[0].t17}`)).toBe(true);
  });

  it('rests after a day without a clear answer, until its user has it tried again', async () => {
    const { server, stored } = await openMyDay();
    for (const operation of [save, saveAll]) server.on(operation, serverError);
    await button('Event').click();
    await keepOffline('Stuck', 'Save');
    vi.useFakeTimers({ toFake: ['Date'] });
    for (let hour = 0; hour < 25; hour++) {
      vi.setSystemTime(addHours(new Date(), 1));
      await TestBed.inject(Outbox).run();
    }
    await sees('The server gives no clear answer');
    for (const operation of [save, saveAll]) server.restore(operation);
    await button('Try again').click();
    await expect.poll(() => stored('Stuck')).toHaveLength(1);
    await expect.element(page.getByText('The server gives no clear answer')).not.toBeInTheDocument();
  });

  it('stays the same entry of the server, is not sent while it is open, and goes once it is saved', async () => {
    const { server, stored } = await openMyDay({ prepare: (server) => server.on(save, outOfReach) });
    const [{ syskey }] = stored('Price list');
    await page.getByText(/Price list for next month/).click();
    await keepOffline('Price list, second try', 'Update');
    await expect.element(page.getByText(/Price list for next month/)).not.toBeInTheDocument();

    server.restore(save);
    await page.getByText(/second try/).click();
    await details().fill('Price list, third try');
    await TestBed.inject(Outbox).run();
    expect(stored('second try')).toEqual([]);
    await button('Update').click();
    await isBackInList();
    expect(stored('Price list')).toMatchObject([{ syskey, t6: 'Price list, third try' }]);
    expect(TestBed.inject(DailyLogs).unsent()).toEqual([]);
  });

  it.each<[what: string, act?: () => Promise<void>, fault?: () => never]>([
    ['it'],
    ['one saved here before', () => write('Price list, saved here', 'Update')],
    ['one changed here without a network', () => keepOffline('Price list, kept here', 'Update'), outOfReach],
  ])('takes the place of what another phone has made of %s only when its user says so', async (_, act, fault) => {
    const { server, stored } = await openMyDay();
    const [entry] = stored('Price list');
    for (const operation of [save, week]) if (fault) server.on(operation, fault);
    if (act) {
      await page.getByText(/^Price list/).click();
      await act();
      await isBackInList();
    }
    for (const operation of [save, week]) server.restore(operation);
    await page.getByText(/^Price list/).click();
    entry.t6 = 'Price list, by the other phone';
    await write('Price list, by this phone', 'Update');
    await sees(/^This entry was changed on another phone meanwhile/);
    expect(entry.t6).toBe('Price list, by the other phone');
    await button('Update').click();
    await isBackInList();
    expect(stored('Price list')).toMatchObject([{ syskey: entry.syskey, t6: 'Price list, by this phone' }]);
  });

  it.each(['before', 'after'])('waits though the stored week has one like it, deleted %s it was made', async (when) => {
    const { server, sent, stored } = await openMyDay();
    const writeAgain = async () => {
      for (const operation of [save, saveAll]) server.on(operation, outOfReach);
      await button('Event').click();
      await keepOffline('Written twice', 'Save');
    };
    await button('Event').click();
    await write('Written twice');
    await isBackInList();
    await sees('Written twice');
    const asked = sent(week).length;
    if (when === 'after') {
      await writeAgain();
      await expect.poll(() => sent(week).length).toBeGreaterThan(asked);
      await sees('Waits for the network');
    }
    server.on(week, outOfReach);
    // What waits comes first.
    await page.getByText('Written twice').last().click();
    await deleteIt();
    await isBackInList();
    if (when === 'before') await writeAgain();
    await TestBed.inject(Navigation).setRoot('RequestdailylogPage');
    await sees('Waits for the network');
    for (const operation of [save, saveAll, week]) server.restore(operation);
    await TestBed.inject(Outbox).run();
    expect(stored('Written twice')).toHaveLength(1);
  });

  it('is not lost when its user leaves before the server has answered', async () => {
    const { server, stored } = await openMyDay();
    const release = server.hold(save);
    server.on(save, outOfReach);
    await button('Event').click();
    await write('Left early');
    void TestBed.inject(Navigation).pop();
    await isBackInList();
    await sees('Sending');
    release();
    await sees('Waits for the network');
    server.restore(save);
    await TestBed.inject(Outbox).run();
    expect(stored('Left early')).toHaveLength(1);
    await expect.element(page.getByText('Waits for the network')).not.toBeInTheDocument();
  });

  it('is there once, though its reply was lost and its user has it wait', async () => {
    const { server, stored } = await openMyDay();
    loseReply(server, save);
    await button('Event').click();
    await write('Found at once');
    await isBackInList();
    expect(stored('Found at once')).toHaveLength(1);

    loseReply(server, save);
    server.on('serviceAttendance/readMyDay', outOfReach);
    await button('Event').click();
    await keepOffline('Reply lost', 'Save');
    server.restore('serviceAttendance/readMyDay');
    await TestBed.inject(Outbox).run();
    expect(stored('Reply lost')).toHaveLength(1);
    await expect.element(page.getByRole('img', { name: 'Not sent yet' })).not.toBeInTheDocument();
  });

  it.each([
    ['changed', () => write('Sent from the roof', 'Update'), [{ t6: 'Sent from the roof' }]],
    ['deleted', deleteIt, []],
  ])('stays in its list once it is sent, before that is read again, and can be %s there', async (_, act, left) => {
    const { server, stored } = await openMyDay();
    server.on(save, outOfReach);
    await button('Event').click();
    await keepOffline('Sent in the lift', 'Save');
    const answer = server.answerTo(saveAll);
    let tell!: () => void;
    server.on(saveAll, (...asking) => {
      tell = server.hold(week);
      return answer(...asking);
    });
    server.restore(save);
    await TestBed.inject(Outbox).run();
    expect(stored('Sent in the lift')).toHaveLength(1);
    await expect.element(page.getByRole('img', { name: 'Not sent yet' })).not.toBeInTheDocument();
    await page.getByText('Sent in the lift').click();
    tell();
    await act();
    await isBackInList();
    await expect.element(page.getByText('Sent in the lift')).not.toBeInTheDocument();
    expect(stored('Sent')).toMatchObject(left);
  });

  it('is deleted on its server as soon as that can be reached, unless it has been approved there', async () => {
    const { server, stored } = await openMyDay();
    const openUnanswered = async (text: string) => {
      loseReply(server, save);
      server.on(week, outOfReach);
      await button('Event').click();
      await keepOffline(text, 'Save');
      await page.getByText(text).click();
    };
    await openUnanswered('Deleted in the lift');
    await deleteIt();
    await isBackInList();
    server.restore(week);
    await button('Try again').click();
    await sees('Deleted in the lift');
    await TestBed.inject(Outbox).run();
    await expect.element(page.getByText('Deleted in the lift')).not.toBeInTheDocument();

    await openUnanswered('Approved at once');
    server.restore(week);
    decideDailyLog(server, stored('Approved')[0].syskey, 2, server.company.person(officer)!);
    await deleteIt();
    await sees("Can't Delete!");
    await sees('Approved at once');
  });

  it('is gone with its form when its user wants neither to send nor to keep it', async () => {
    const { server, stored } = await openMyDay({ prepare: (server) => server.on(save, failsWith(500)) });
    await page.getByText(/Price list for next month/).click();
    await write('Price list, never mind', 'Update');
    await leaveUnsaved();
    server.restore(save);
    await TestBed.inject(Outbox).run();
    await sees(/Price list for next month/);
    expect(stored('never mind')).toEqual([]);
  });

  it('waits with its photo, when the prompt of a check-in has made it', async () => {
    const { server, stored } = await openMyDay({ as: administrator });
    await TestBed.inject(KeyValueStore).set('checkInPhotoFlag', true);
    for (const operation of [save, upload]) server.on(operation, outOfReach);
    await button('Check In').click();
    await page.getByPlaceholder('Write details here...').fill('From the prompt');
    await page.getByText('Camera').click();
    await button('Check In').click();
    await sees('It waits on this phone and will be sent.');
    await sees('From the prompt');
    server.restore(upload);
    loseReply(server, saveAll);
    await TestBed.inject(Outbox).run();
    await TestBed.inject(Outbox).run();
    const [{ t17 }, ...others] = stored('From the prompt');
    expect([others, server.files.has(`checkin/${t17}`)]).toEqual([[], true]);
  });

  it('shows in an empty week, and is deleted without the server', async () => {
    const { server, sent } = await openMyDay({
      prepare: (server) => server.on('serviceAttendance/readMyDay', () => ({ dataList1: null })),
    });
    server.on(save, outOfReach);
    await button('Event').click();
    await keepOffline('Alone', 'Save');
    await page.getByText('Alone').click();
    await button('Delete').click();
    await button('Yes').click();
    await sees('No result found for this week!');
    expect(sent('serviceAttendance/deleteDailyLog')).toEqual([]);
  });
});

describe('a check-in', () => {
  it('goes on with photo and class, and is ended from the list', async () => {
    const { server, sent, stored, place } = await openMyDay();
    await button('Check In').click();
    await button('No').click();
    await button('Take Picture').click();
    await choose('Class', 'First Aid Training');
    await write('Bandages', 'Check in');
    await isBackInList();
    await expect
      .poll(() => sent('chat/serviceChat/sendMessage1'))
      .toMatchObject([{ t2: 'Bandages', t20: 2, n20: 501, groupName: 501 }]);

    place.fix = { latitude: 16.8701, longitude: 96.0588 };
    server.on('chat/serviceChat/readGroupChannel', outOfReach);
    await page.getByText('Bandages').click();
    await sees('Warehouse, Hlaing Tharyar');
    await button('Take Picture').click();
    await button('End').click();
    await sees('Ended');
    const [{ t17, t18, ...entry }] = stored('Bandages');
    expect(entry).toMatchObject({ n9: 16.8253, n11: 16.8701, n16: 501 });
    await expect.poll(() => [t17, t18].map((name) => server.files.has(`checkin/${name}`))).toEqual([true, true]);
    expect(button('End').query()).toBeNull();
    // The class hears of the end, too, though the list of groups did not come.
    await expect.poll(() => sent('chat/serviceChat/sendMessage1').map(({ n20 }) => n20)).toEqual([501, 501]);
  });

  it('asks before it is left while it waits for its photo', async () => {
    let hand: (photo: File) => void;
    const takePhoto = () => new Promise<File>((take) => (hand = take));
    const { stored } = await openMyDay({ providers: [{ provide: Camera, useValue: { takePhoto } }] });
    await button('Check In').click();
    await button('No').click();
    await button('Take Picture').click();
    await write('Bandages', 'Check in');
    void TestBed.inject(Navigation).pop();
    await sees('Save your changes?');
    await button('Yes').click();
    hand!(new File(['photo'], 'taken.jpg'));
    await isBackInList();
    expect(stored('Bandages')).toHaveLength(1);
  });

  it('ends at an unknown place when the places cannot be read, and says so', async () => {
    const { sent } = await openMyDay();
    await page.getByText('( 3:05 PM )').click();
    await sees('You are here');
    vi.spyOn(TestBed.inject(LocalDatabase), 'select').mockRejectedValueOnce(new Error('Locked'));
    await button('End').click();
    await sees("Can't connect right now. [000-297]");
    await expect.poll(() => sent(save)).toMatchObject([{ t15: 'Unknown Location', n11: 16.8253, n18: 1 }]);
  });

  it('ends where its user is by then, though its form was opened elsewhere', async () => {
    const { sent, place } = await openMyDay();
    await page.getByText('( 3:05 PM )').click();
    await sees('You are here');
    place.fix = { latitude: 16.8701, longitude: 96.0588 };
    stayAway(10);
    await sees('Warehouse, Hlaing Tharyar');
    // Indoors a phone may find nothing.
    place.fix = undefined;
    stayAway(10);
    await button('End').click();
    await expect.poll(() => sent(save)).toMatchObject([{ t15: 'Warehouse, Hlaing Tharyar', n11: 16.8701 }]);
  });

  it('is started only with a photo and a position, and its end belongs to the same entry', async () => {
    const { stored, place } = await openMyDay();
    place.fix = undefined;
    await TestBed.inject(Navigation).push('RequestdailylognewPage', { status: 1, fromPage: 'home' });
    await sees('Please, check location!');
    await button('OK').click();
    await write('By hand', 'Start');
    await sees('Please take picture to check in!');
    await button('Take Picture').click();
    place.fix = { latitude: 20, longitude: 96 };
    await button('Start').click();
    await sees("Can't read location!");
    await sees('20,96');
    await button('Start').click();
    await button('End').click();
    await sees('Ended');
    expect(stored('By hand')).toMatchObject([{ t7: 'Unknown Location', n15: 1, n11: 20 }]);
  });
});

describe('My Day', () => {
  const fill = (server: Sandbox, daysAgo: number) => {
    const day = format(subDays(new Date(), daysAgo), 'yyyyMMdd');
    const entry = dailyLogs(server).find(({ t1, n1 }) => n1 === employee && t1 === day)!;
    const rows = Array.from({ length: 200 }, (_, place) => ({ ...entry, syskey: 9000 + 1000 * daysAgo + place }));
    dailyLogs(server).push(...rows);
  };

  it('opens at today, also after hundreds of rows, and comes back there for what is saved', async () => {
    const firstInView = new Set<string | undefined>();
    const watch = setInterval(() => {
      const headings = [...document.querySelectorAll('app-week-days h2')];
      const shown = headings.filter((heading) => heading.getBoundingClientRect().bottom > 0);
      if (headings.length > 0) firstInView.add(shown.at(-1)?.textContent.trim());
    });
    await openMyDay({ prepare: (server) => fill(server, 1) });
    const heading = (day: Date) => page.getByRole('heading', { name: format(day, 'dd/MM/yyyy (EEE)') });
    const today = heading(new Date());
    await expect.element(today).toBeInViewport();
    await expect.poll(() => document.querySelectorAll('app-week-row').length).toBeGreaterThan(200);
    clearInterval(watch);
    expect([...firstInView]).toEqual([format(new Date(), 'dd/MM/yyyy (EEE)')]);
    // Rows may get their height late.
    const list = document.querySelector<HTMLElement>('app-week-days')!;
    list.style.display = 'none';
    await expect.element(today).not.toBeInTheDocument();
    list.style.display = '';
    await expect.element(today).toBeInViewport();
    await heading(subDays(new Date(), 6)).click();
    await expect.element(today).not.toBeInViewport();
    await button('Event').click();
    await write('Seen at once');
    await sees('Saved.');
    await isBackInList();
    await expect.element(page.getByText('Seen at once')).toBeInViewport();
  });

  it('stays where its user has touched it while the days before are still drawn', async () => {
    const opening = openMyDay({ prepare: (server) => [0, 1].forEach((daysAgo) => fill(server, daysAgo)) });
    const rows = document.getElementsByTagName('app-week-row') as HTMLCollectionOf<HTMLElement>;
    await vi.waitUntil(() => rows.length > 0, { timeout: 10_000, interval: 5 });
    const [touched] = rows;
    touched.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    await opening;
    await button('Event').click();
    await expect.element(details()).toBeVisible();
    await TestBed.inject(Navigation).pop();
    await isBackInList();
    await expect.poll(() => rows.length).toBeGreaterThan(400);
    await expect.element(touched).toBeInViewport();
  });

  it('leaves an entry under the finger when another one comes before it', async () => {
    const { server } = await openMyDay();
    await sees('call with the supplier');
    const touched = page.getByText(/Price list for next month/).element();
    const [entry] = dailyLogs(server).filter(({ t6 }) => t6.startsWith('Price list'));
    dailyLogs(server).push({ ...entry, syskey: 9000, t3: '6:00 AM', t6: 'Came later' });
    TestBed.inject(Events).publish('getdailyloglist');
    await sees('Came later');
    await TestBed.inject(DailyLogs).box.add({ body: { t1: '20260101', t6: 'Waits since long ago' } });
    await sees('Waits since long ago');
    expect(touched).toBe(page.getByText(/Price list for next month/).element());
  });

  it('turns to the week of what is saved, wherever its server begins that', async () => {
    const { server } = await openMyDay();
    const writeOn = async (daysAgo: number, text: string) => {
      await button('Event').click();
      await pick('Date', format(subDays(new Date(), daysAgo), 'yyyy-MM-dd'));
      await write(text);
      await isBackInList();
      await expect.element(page.getByText(text)).toBeInViewport();
    };
    await writeOn(10, 'Counted the boxes');
    await writeOn(0, 'Wrote the report');

    // This week began today.
    const answer = server.answerTo(week);
    server.on(week, (body, ...asking) =>
      body['n1'] === 0 ? { dataList1: [] } : answer({ ...body, n1: Number(body['n1']) - 1 }, ...asking),
    );
    await writeOn(3, 'Paid the driver');
  });

  it('makes up for a missed time out, and then times in', async () => {
    const { sent } = await openMyDay({ as: 1005 });
    const yesterday = subDays(new Date(), 1);
    await button('Time Out').click();
    await button(`Time out of ${format(yesterday, 'dd/MM/yyyy')}`).click();
    await button('OK').click();
    await expect.element(button('Time In')).toBeEnabled();
    await button('Time In').click();
    await expect.element(button('Cancel')).toBeVisible();
    await button('Time In').click();
    await expect.element(button('Time Out')).toBeEnabled();
    expect(sent('serviceAttendance/saveInOut')).toMatchObject([
      { t3: format(yesterday, 'yyyyMMdd'), t5: 'Out', status: '1' },
      { t5: 'In' },
    ]);
    expect(sent('serviceLogin/checkFlagAutoTimeIn')).toMatchObject([{ n1: 1005 }, { n1: 1005 }]);
    expect(TestBed.inject(Attendance).last()).toMatchObject({ day: format(new Date(), 'yyyyMMdd'), kind: 'In' });
    const lastDay = () => document.querySelector('app-week-days section:last-child [aria-label="Time In"]');
    await expect.poll(lastDay).not.toBeNull();
  });

  it('takes the first time in of somebody without any record', async () => {
    const prepare = (server: Sandbox) => {
      server.attendance.length = 0;
      server.on('serviceAttendance/readLasttRecord', () => null);
    };
    const { sent } = await openMyDay({ prepare });
    await button('Time In').click();
    await expect.element(button('Cancel')).toBeVisible();
    await button('Time In').click();
    await expect.element(button('Time Out')).toBeEnabled();
    expect(sent('serviceAttendance/saveInOut')).toMatchObject([{ t5: 'In' }]);
  });

  it('records no time for a session that has ended, and asks nothing more for it', async () => {
    const { server, sent } = await openMyDay();
    server.on('serviceAttendance/checkvalidUser1', () => ({ state: false }));
    server.on(week, () => ({ state: false, msgDesc: 'Your session has expired.' }));
    await button('The week before').click();
    await sees('Your session has expired.');
    await button('Time In').click();
    await expect.poll(() => document.querySelector('page-register')).not.toBeNull();
    expect(sent('serviceAttendance/saveInOut')).toEqual([]);
    expect(sent('servicemenu/getMenuList1')).toHaveLength(1);
  });

  it('says so when a time is not recorded because nobody can tell whether the session holds', async () => {
    const { server } = await openMyDay();
    server.on('serviceAttendance/checkvalidUser1', outOfReach);
    await button('Time In').click();
    await sees("Can't connect right now. [005-414]");
  });

  it('imports the calendar at first and for every fifth week, and asks again for a week that failed', async () => {
    const { server, sent } = await openMyDay();
    const day = (ago: number) => format(subDays(new Date(), ago), 'yyyyMMdd');
    const weeks = () => sent('serviceAttendance/readMyDay').map(({ n1 }) => n1);
    await sees('call with the supplier');
    expect(sent(insert)).toMatchObject([
      { t1: day(56), t2: day(-28), arr: [{ t1: '$%call$% with the supplier', t4: '10:00 AM' }, { t3: true }] },
    ]);

    server.on('serviceAttendance/readMyDay', outOfReach);
    await button('The week before').click();
    await sees("Can't connect right now. [005-410]");
    server.restore(week);
    const answer = server.answerTo(week);
    server.on(week, (body, ...asking) => (body['n1'] === 2 ? noneInWords : answer(body, ...asking)));
    for (const week of [1, 2, 3, 4, 5]) {
      await button('The week before').click();
      await expect.poll(() => weeks().at(-1)).toBe(week);
    }
    await sees('Trade fair');
    expect(sent(insert).slice(1)).toMatchObject([{ t1: day(63), t2: day(29) }]);
  });

  it('warns of a refused calendar until that is silenced', async () => {
    const events = vi.fn().mockRejectedValue(new Error('Not allowed'));
    const { sent } = await openMyDay({ providers: [{ provide: DeviceCalendar, useValue: { events } }] });
    const openAgain = async () => {
      await button('Close').click();
      await expect.element(page.getByText('Not allowed')).not.toBeInTheDocument();
      await TestBed.inject(Navigation).push('CalendarEventPage');
    };
    await openAgain();
    await page.getByRole('checkbox', { name: "Don't show me again" }).click();
    await TestBed.inject(Navigation).pop();
    await openAgain();
    await expect.poll(() => sent('serviceAttendance/readLasttRecordFlag')).toHaveLength(2);
    await expect.element(page.getByRole('heading').last()).toBeVisible();
    expect([events.mock.calls.length, page.getByText('Warning!').query(), sent(insert)]).toEqual([3, null, []]);
  });
});

describe('an import of the calendar', () => {
  const item = (t1: string) => ({
    t1,
    t2: '',
    t3: false,
    t4: '9:00 AM',
    t5: '20260105',
    t6: '9:30 AM',
    t7: '20260105',
  });
  const imported = (...titles: string[]) => ({ t1: '20260101', t2: '20260131', arr: titles.map(item) });
  const newImport = () => TestBed.runInInjectionContext(() => new CalendarImport());

  it('can wait for the user to agree, and for the server to tell what it lacks', async () => {
    const { sent } = await openMyDay();
    await sees('call with the supplier');
    for (const answer of ['No', 'Yes']) {
      const asked = newImport().confirmInsertCalendar(imported(answer));
      await button(answer).click();
      await asked;
      await expect.element(page.getByText('Insert new calendar events?')).not.toBeInTheDocument();
    }
    await newImport().checkCalendar(imported('Yes', 'New'));
    await newImport().checkCalendar(imported('New'));
    expect(sent(insert).slice(1)).toMatchObject([imported('Yes'), imported('New')]);
  });

  it('has the week read again only for what is new in the calendar', async () => {
    const { server, sent } = await openMyDay();
    const read = 'serviceAttendance/readMyDay';
    await expect.poll(() => sent(read)).toHaveLength(2);
    const release = server.hold(read);
    await TestBed.inject(Navigation).setRoot('RequestdailylogPage');
    await expect.poll(() => sent(insert)).toHaveLength(2);
    release();
    await sees('call with the supplier');
    expect(sent(read)).toHaveLength(3);
  });

  it('reports what went wrong without the events, and a failed report once', async () => {
    const { server, sent } = await openMyDay();
    const report = 'serviceLog/insertlogwithstring';
    server.on(report, serverError);
    const failing = () => {
      throw new Error('Odd title');
    };
    await TestBed.runInInjectionContext(() => new CalendarImport(failing)).getCalendarForOneMonth(0);
    await sees('Odd title');
    await expect
      .poll(() => sent(report))
      .toMatchObject([
        { arr: 'getCalendar method', t1: 'Odd title' },
        { arr: 'Bad request insertEVListandErrorMsg', t1: 500 },
      ]);
  });
});

describe('the older form of My Day', () => {
  it('times out without offering the missed day', async () => {
    const { sent } = await openMyDay({ as: 1005 });
    await expect.poll(TestBed.inject(Attendance).missed).toBeDefined();
    const recorded = TestBed.inject(OlderAttendance).getCheckInOut();
    await expect.element(button('Cancel')).toBeVisible();
    expect(button(/^Time out of/).query()).toBeNull();
    await button('Time Out').click();
    expect(await recorded).toBe(true);
    expect(sent('serviceAttendance/checkvalidUser1')).toHaveLength(1);
  });

  it('goes by the kind of the last record, which may be all that the server tells', async () => {
    const { server } = await openMyDay();
    const attendance = TestBed.inject(Attendance);
    for (const [t5, next] of [
      ['In', 'out'],
      ['Out', 'in'],
    ]) {
      server.on('serviceAttendance/readLasttRecordFlag', () => ({ t5 }));
      await TestBed.inject(OlderAttendance).readLasttRecordFlag();
      expect(attendance.next()).toBe(next);
    }
  });

  it('checks in at the first of several places, without a choice', async () => {
    const { sent } = await openMyDay({ as: administrator });
    const places = ['Gate', 'Yard'].map((t1) => ({ syskey: t1, t1, n1: 0, n2: 16.8253, n3: 96.1289 }));
    vi.spyOn(TestBed.inject(CheckinLocations), 'at').mockResolvedValue(places);
    void TestBed.inject(OlderAttendance).startdaily();
    await sees('Gate');
    expect(page.getByText('Yard').query()).toBeNull();
    await button(/^Check in$/i).click();
    await expect.poll(() => sent(save)).toMatchObject([{ t7: 'Gate' }]);
  });
});
