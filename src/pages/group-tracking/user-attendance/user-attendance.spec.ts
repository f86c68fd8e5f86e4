import { TestBed } from '@angular/core/testing';
import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { conversation, listed } from '@sandbox/company/chat/conversations';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { StagedFiles } from '@/platform/files/staged-files';
import { Position } from '@/platform/position/position';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { press, says } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { answerOnce, loseReply, outOfReach, sentTo, serverError } from '@/testing/servers';
import type { UserAttendancePage } from './user-attendance';

const groupCheck = 'serviceAttendance/readGroupNRefByGroup';
const report = 'serviceChat/readTrackingRecordByRef';
const save = 'serviceChat/saveOtherCheckin';

async function open(fix = async () => ({ latitude: 16.84, longitude: 96.12345678 }), namesakes = [2]) {
  const { server } = await openScreen('ThemePage', {}, { providers: [{ provide: Position, useValue: { fix } }] });
  const data = listed(server, conversation(server, 501)!, 7003);
  // The user has a namesake, who comes after her.
  for (const place of namesakes) data.person![place].t2 = 'Ma Aye Chan';
  await TestBed.inject(StagedFiles).save(new File(['x'], 'member.jpg'));
  await TestBed.inject(Navigation).push('UserAttendancePage', { img: 'zelkPhotos/member.jpg', data });
  return server;
}

/** Records the chosen member, whose answer gets lost, and then another one once the server is well again. */
async function trackAnother(server: Sandbox) {
  await press('Track User');
  await says('It may be saved. Press again to find out.');
  for (const operation of [report, save]) server.restore(operation);
  await expect.element(page.getByRole('button', { name: 'Track User' })).toBeEnabled();
  await choose('ID', 'Ma Aye Chan');
  await press('Track User');
}

describe("Others' Attendance", () => {
  it('records the chosen member, not a namesake, tells the group in their name, and keeps no photo', async () => {
    const server = await open();
    await choose('ID', 'Ma Aye Chan');
    await press('Track User');
    await says('Tracked First Aid Training');
    const place = '16.84,96.123457';
    expect(sentTo(server, save)).toMatchObject([
      { n1: 7004, empSK: 1003, t6: place, t7: place, n9: 16.84, n10: 96.123457, n13: 9101, n16: 501, n17: 1 },
    ]);
    expect(dailyLogs(server)[0]).toMatchObject({ n1: 1004, n16: 501 });
    expect(conversation(server, 501)!.messages.at(-1)).toMatchObject({
      t4: '+959700000004',
      t5: 7004,
      t16: place,
      t20: 2,
    });
    await expect.element(page.getByText("Others' Attendance")).not.toBeInTheDocument();
    expect(await TestBed.inject(StagedFiles).read('member.jpg')).toBeUndefined();
  });

  it('tells namesakes apart', async () => {
    const server = await open(undefined, [0, 1, 2]);
    await choose('ID', 'Ma Aye Chan (+959700000005)');
    await press('Track User');
    await says('Tracked First Aid Training');
    expect(sentTo(server, save)).toMatchObject([{ n1: 7005 }]);
  });

  it('sends nothing without a member and a place', async () => {
    const server = await open(() => new Promise(() => undefined));
    await press('Track User');
    await says('Please choose ID');
    await says('Please enter location');
    expect(sentTo(server, groupCheck)).toEqual([]);
  });

  it('says why it could not record, and can be tried again', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    server.on(groupCheck, serverError);
    await press('Track User');
    await says("Can't connect right now. [002-119]");
    server.on(groupCheck, () => ({ n3: 0, n4: 0 }));
    await press('Track User');
    await says("Can't track!");
    server.on(groupCheck, () => ({ n3: 77, n4: 0 }));
    server.on(save, () => ({ state: false, msgDesc: 'Too late' }));
    await press('Track User');
    await says('Too late');
    expect(sentTo(server, save)).toMatchObject([{ n13: 77 }]);
    expect(conversation(server, 501)!.messages).toHaveLength(5);
  });

  it('records a member once whose answer was lost', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    loseReply(server, save);
    await press('Track User');
    await says('Tracked First Aid Training');
    expect(sentTo(server, save)).toHaveLength(1);
  });

  it('tells the group of the member whose check-in has arrived, and records another one then', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    answerOnce(server, report);
    loseReply(server, save);
    await trackAnother(server);
    await says('Ma Su Mon: Tracked First Aid Training');
    expect(conversation(server, 501)!.messages.at(-1)).toMatchObject({ t5: 7005 });
    await expect.element(page.getByText(/^Saved/)).not.toBeInTheDocument();
    await expect.element(page.getByRole('button', { name: 'Track User' })).toBeEnabled();
    await press('Track User');
    await expect.poll(() => conversation(server, 501)!.messages.at(-1)).toMatchObject({ t5: 7004 });
    expect(sentTo(server, save)).toMatchObject([{ n1: 7005 }, { n1: 7004 }]);
  });

  it('calls nobody not recorded of whom a check-in is there, though it may be an older one', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    server.on(report, outOfReach);
    loseReply(server, save);
    await trackAnother(server);
    await says(/^One like this is there already/);
    await expect.element(page.getByRole('button', { name: 'Track User' })).toBeEnabled();
    await press('Track User');
    await says('Ma Su Mon: Tracked First Aid Training');
  });

  it('says that a member is not recorded whose check-in was lost, and records the one who is chosen now', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    answerOnce(server, report);
    server.on(save, outOfReach);
    await trackAnother(server);
    await says('Ma Su Mon: not recorded');
    await says('Tracked First Aid Training');
    expect(sentTo(server, save)).toMatchObject([{ n1: 7005 }, { n1: 7004 }]);
  });

  it.each([
    ['refuses the message', () => ({ data: [] }), 'Only the group has not been told.'],
    ['gives no answer', serverError, 'The group may have been told: please look in its conversation.'],
  ])('says that a member is recorded whose group may not know, as its server %s', async (_, answer, words) => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    server.on('chat/serviceChat/sendMessageforother', answer);
    await press('Track User');
    await says(`The check-in is recorded. ${words}`);
    expect(sentTo(server, save)).toHaveLength(1);
  });

  it('records after a question, without checking the group', async () => {
    const server = await open();
    await choose('ID', 'Ma Su Mon');
    const { ng } = window as unknown as { ng: { getComponent(element: Element): UserAttendancePage } };
    void ng.getComponent(document.querySelector('page-user-attendance')!).showTrackAlert();
    await press('Yes');
    await says('Tracked First Aid Training');
    expect(sentTo(server, save)).toMatchObject([{ n1: 7005, n13: 0 }]);
    expect(sentTo(server, groupCheck)).toEqual([]);
  });
});
