import { getDebugNode, type ProviderToken } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { conversation } from '@sandbox/company/chat/conversations';
import { page, userEvent } from 'vitest/browser';
import { Sender } from '@/pages/chat/conversation/state/sender';
import { Browser } from '@/platform/browser';
import { Clipboard } from '@/platform/clipboard';
import { Dialer } from '@/platform/dialer';
import { FileOpener } from '@/platform/files/file-opener';
import { FilePicker } from '@/platform/files/file-picker';
import { Camera } from '@/platform/media/camera';
import { Recorder } from '@/platform/media/recorder';
import { Position } from '@/platform/position/position';
import { Events } from '@/providers/events';
import { Outbox } from '@/providers/outbox/outbox';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Navigation } from '@/providers/screens/navigation';
import { SignOut } from '@/providers/session/sign-out';
import { button, says } from '@/testing/controls';
import { actOn, bubbles, openChat, sendText } from '@/testing/open-chat';
import { officer, openScreen, signIn } from '@/testing/open-screen';
import { loseReply, outOfReach, serverError } from '@/testing/servers';
import { Documents } from './documents';
import { MemberCards } from './member-cards';
import { Recordings } from './recordings';

const [firstAid, salesTeam, withZawMin] = [501, 504, 505];
const withPhone = (...services: [unknown, object][]) => ({
  providers: services.map(([provide, useValue]) => ({ provide, useValue })),
});
/** A part of the open conversation that no control reaches. */
const part = <T>(token: ProviderToken<T>) => getDebugNode(document.querySelector('page-chat'))!.injector.get(token);

async function react(place = -1): Promise<void> {
  await actOn(place, 'Emoji');
  await button('👍').last().click();
  await expect.poll(() => document.querySelector('ion-popover')).toBeNull();
}

describe('the actions on a message', () => {
  it('edit one without changing its signs, keep the text when that fails, and copy it with its lines', async () => {
    const write = vi.fn();
    const { server, asked } = await openChat(withZawMin, withPhone([Clipboard, { write }]));
    await sendText('Yes, sure\nat ten');
    await expect.element(page.getByLabelText('Sent').nth(2)).toBeVisible();
    await actOn(-1, 'Edit');
    await expect.element(button('Update')).toBeVisible();
    await expect.element(page.getByRole('textbox')).toHaveValue('Yes, sure\nat ten');
    await page.getByRole('textbox').fill('Yes, sure\nat nine');
    server.on('chat/serviceChat/editMessage', () => ({ state: false }));
    await button('Update').click();
    await says('Message edited failed! Please try again.');
    server.restore('chat/serviceChat/editMessage');
    await button('Update').click();
    await expect.poll(() => bubbles().at(-1)).toBe('Yes, sure\nat nine');
    expect(asked('editMessage')[1].query).toMatchObject({ msgTxt: 'Yes, sure<br>at nine<br>', sysKey: '7003' });
    await actOn(-1, 'Copy');
    expect(write).toHaveBeenCalledWith('Yes, sure\nat nine');
  });

  it('delete one that was just sent, and a failed one without asking the server', async () => {
    const { server, asked } = await openChat(withZawMin);
    await sendText('Oops');
    await expect.element(page.getByLabelText('Sent').nth(2)).toBeVisible();
    server.on('chat/serviceChat/sendMessage1', () => ({ data: [] }));
    await sendText('Lost');
    await says('Message not send!');
    for (const left of [3, 2]) {
      await actOn(-1, 'Remove');
      await button('DELETE').click();
      await expect.poll(bubbles).toHaveLength(left);
    }
    expect(asked('messageDelete')).toMatchObject([{ body: { t1: 7003, channelKey: withZawMin } }]);
  });

  it('take the focus from the message of somebody who asks by key, and give it back', async () => {
    await openChat(withZawMin);
    await sendText('One');
    await expect.poll(() => bubbles().at(-1)).toBe('One');
    const options = button('Message options');
    const count = options.elements().length;
    const ask = () => (options.last().element() as HTMLElement).click();
    ask();
    await expect.element(button('Copy')).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await expect.element(options.last()).toHaveFocus();
    ask();
    await button('Remove').click();
    await button('DELETE').click();
    await expect.poll(() => options.elements()).toHaveLength(count - 1);
    await expect.element(options.last()).toHaveFocus();
  });

  it('react to one, and show who has', async () => {
    await openChat(withZawMin);
    await actOn(-1, 'Emoji');
    await button('👍').click();
    await says('👍 2');
    const { left, top } = button('👍 2').element().getBoundingClientRect();
    // Who presses a message of one line, which is 36 px high, presses no reaction.
    expect(document.elementFromPoint(left + 10, top - 12)?.closest('.bubble')).not.toBeNull();
    await button('👍 2').click();
    await says('+959700000002');
    await says('+959700000003');
  });

  it('show a change whose answer was lost', async () => {
    const { server } = await openChat(withZawMin);
    await actOn(-1, 'Edit');
    await page.getByRole('textbox').fill('At nine');
    loseReply(server, 'chat/serviceChat/editMessage');
    await button('Update').click();
    await says("Can't connect right now. [005-456]");
    await button('Cancel').click();
    await expect.poll(() => bubbles().at(-1)).toContain('At nine');
  });

  it('do not take a reaction back whose answer was lost, or is slow', async () => {
    const { server, asked, reopen } = await openChat(withZawMin);
    const [like, read] = ['chat/serviceMessage/clickLikeMessage', 'chat/serviceChat/getConversationForAll'];
    const release = server.hold(like);
    await react();
    await react();
    release();
    await expect.element(button('👍 2')).toBeVisible();
    // Now it is taken back, and nobody can tell.
    loseReply(server, like);
    server.on(read, outOfReach);
    await react();
    await says("Can't connect right now. [005-457]");
    await reopen();
    await react();
    await says("Can't connect right now. [005-437]");
    server.restore(read);
    await react();
    await expect.element(button('👍 1')).toBeVisible();
    expect(asked('clickLikeMessage')).toHaveLength(2);
  });

  it('react to one while another reaction hangs, and to none for a user who has left', async () => {
    const { server, asked } = await openChat(withZawMin);
    const release = server.hold('chat/serviceMessage/clickLikeMessage');
    await react();
    await react(-2);
    await expect.element(button('👍 1').nth(1)).toBeVisible();
    await react();
    await TestBed.inject(SignOut).leave();
    await signIn(server, officer);
    release();
    await new Promise((after) => setTimeout(after, 100));
    expect(asked('clickLikeMessage')).toHaveLength(2);
  });

  it('find out that another phone has deleted it', async () => {
    const { server } = await openChat(withZawMin);
    for (const [action, answer] of [
      ['Emoji', '👍'],
      ['Remove', 'DELETE'],
    ]) {
      await sendText('Gone');
      await expect.element(page.getByLabelText('Sent').nth(2)).toBeVisible();
      conversation(server, withZawMin)!.messages.pop();
      await actOn(-1, action);
      await button(answer).click();
      await expect.poll(bubbles).toHaveLength(2);
    }
  });

  it.each([
    [{ t15: '1', popstatus: true }, 'Copy Delete Open'],
    [{ t3: 'a.jpg' }, 'Open Delete'],
    [{ t20: '2' }, 'Copy'],
    [{}, 'Copy Delete Edit'],
  ])('stand in a menu by its kind: %j', async (data, names) => {
    await openScreen('PopoverMsgPage', { data, status1: 'self' });
    await expect
      .poll(() => [...document.querySelectorAll('page-popover-msg ion-item')].map((item) => item.textContent).join(' '))
      .toBe(names);
  });
});

describe('the files of a conversation', () => {
  it('can be attached by key and by ear: the focus goes to what is offered, and comes back', async () => {
    await openChat(withZawMin, withPhone([FilePicker, { pickFiles: async () => [] }]));
    const attach = button('Attach').element() as HTMLElement;
    attach.focus();
    for (const close of ['{Escape}', '{Tab}{Tab}{Tab}{Enter}']) {
      await userEvent.keyboard('{Enter}');
      await expect.element(button('Camera')).toHaveFocus();
      await userEvent.keyboard(close);
      await expect.element(button('Camera')).not.toBeInTheDocument();
      expect(document.activeElement?.shadowRoot?.activeElement).toBe(attach);
    }
    // As Android's screen reader presses a button.
    attach.dispatchEvent(new MouseEvent('click', { bubbles: true, composed: true, detail: 1, buttons: 1 }));
    await expect.element(button('Camera')).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await button('Attach').click();
    await expect.element(button('Camera')).toBeVisible();
    await expect.element(button('Camera')).not.toHaveFocus();
  });

  it('go as a photo with the typed text, once more from there when the upload fails', async () => {
    const picture = '<svg xmlns="http://www.w3.org/2000/svg"/>';
    const takePhoto = async () => new File([picture], 'IMG 2020.05.jpg', { type: 'image/svg+xml' });
    const { server, asked } = await openChat(withZawMin, withPhone([Camera, { takePhoto }]));
    server.on('chat/file/fileuploadblob', () => '<html>');
    await page.getByRole('textbox').fill('Look');
    await button('Attach').click();
    await button('Camera').click();
    await says('Photo upload failed!');
    expect([asked('sendMessage1'), bubbles().at(-1)]).toEqual([[], expect.stringContaining('Look')]);
    await expect.element(page.getByRole('textbox')).toHaveValue('');
    server.restore('chat/file/fileuploadblob');
    await button('Send again').click();
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    const t3 = expect.stringMatching(/^IMG202005_\d{8}_\d+\.jpg$/);
    expect(asked('sendMessage1')).toMatchObject([{ body: { t2: 'Look', t3 } }]);
    // It need not come back over the network.
    expect(document.querySelector<HTMLImageElement>('.photo img')?.src).toMatch(/^blob:/);
    await button('View photo').click();
    await says('View Photo');
  });

  it('go as a document of a known type and size, which opens by a web address only', async () => {
    const files = [
      new File([new Uint8Array(2_000_000)], 'big.pdf'),
      new File([''], 'a.zip'),
      new File(['%PDF'], 'Q1 & 2.PdF'),
    ];
    const open = vi.fn();
    const phone = withPhone([FilePicker, { pickFiles: async () => [files.shift()] }], [Browser, { open }]);
    const { server } = await openChat(withZawMin, phone);
    await page.getByRole('textbox').fill('Draft');
    for (const outcome of ['File size is too much!', "Can't upload this file type!", 'Q1 & 2.PdF']) {
      await button('Attach').click();
      await button('Document').click();
      await says(outcome);
    }
    await expect.element(page.getByRole('textbox')).toHaveValue('Draft');
    server.on('chat/file/downloadFile', () => ({ data: [{ url: 'geo:1,2' }, { url: 'https://files.test/q.pdf' }] }));
    await button('Q1 & 2.PdF').click();
    await expect.poll(() => open.mock.calls).toEqual([['https://files.test/q.pdf']]);
  });

  it('are fetched anew, once, when a copy does not open', async () => {
    const open = vi.fn().mockRejectedValue(new Error('No viewer'));
    await openChat(salesTeam, withPhone([FileOpener, { open }]));
    await part(Documents).viewFile('price-list.csv');
    expect(open).toHaveBeenCalledTimes(2);
    await part(Documents).viewFile('gone.csv');
    await says('Error occur!');
  });

  it('go as a recording with its length, and as a video', async () => {
    const recorder = { start: vi.fn(), stop: async (name: string) => ({ file: new File(['x'], name), seconds: 7 }) };
    const camera = { pickVideo: async () => new File(['x'], 'clip.mov') };
    const { asked } = await openChat(withZawMin, withPhone([Recorder, recorder], [Camera, camera]));
    const recording = part(Recordings).goVoice();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Send' }).click();
    await recording;
    await says('00:07');
    await Promise.all([part(Recordings).getMore(), button('Choose Video').click()]);
    expect(asked('sendMessage1')).toMatchObject([
      { body: { t13: expect.stringMatching(/^VoiceMsg_.*\.ts$/), t21: 7 } },
      { body: { t13: '', t14: expect.stringMatching(/^\d+\.mp4$/), t21: -1 } },
    ]);
  });

  it('play until the conversation is left', async () => {
    vi.spyOn(HTMLAudioElement.prototype, 'play').mockImplementation(async function (this: HTMLAudioElement) {
      this.onerror = null;
    });
    await openChat(salesTeam);
    await button('Play').click();
    await expect.element(button('Stop')).toBeVisible();
    await TestBed.inject(Navigation).push('SeenByPage', { data: [] });
    await expect.poll(() => document.querySelector('[aria-label=Stop]')).toBeNull();
  });

  it('go with a text by the live channel too', async () => {
    const { server } = await openChat(withZawMin);
    const hear = vi.fn();
    server.live.on('save-message', hear);
    await page.getByRole('textbox').fill('Live');
    part(Sender).sendSocketMsg({ t3: 'a.jpg' });
    expect(hear.mock.calls).toMatchObject([[{ t2: 'Live', t3: 'a.jpg', t9: 7002, n20: withZawMin }]]);
  });
});

describe('a group', () => {
  it('takes a check-in while it is a class, and no message for one that is refused', async () => {
    const fix = async () => ({ latitude: 16.8256123456, longitude: 96.1291, accuracy: 5 });
    const { server, asked } = await openChat(firstAid, withPhone([Position, { fix }]));
    await TestBed.inject(CheckinLocations).getLocationList(2);
    const checkIn = async () => {
      for (const name of ['Attach', 'Check in', 'Yes']) await button(name).click();
    };
    vi.spyOn(TestBed.inject(CheckinLocations), 'match').mockRejectedValueOnce(new Error('No table'));
    for (const name of ['Attach', 'Check in']) await button(name).click();
    await says("Can't connect right now. [000-454]");
    server.on('serviceAttendance/saveDailyLog', () => ({ state: false, msgDesc: 'Too late' }));
    await checkIn();
    await says('Too late');
    server.restore('serviceAttendance/saveDailyLog');
    await checkIn();
    await expect.poll(bubbles).toHaveLength(6);
    expect(asked('saveDailyLog')[1].body).toMatchObject({ t7: 'Sales Training Room', n9: 16.825612, n16: firstAid });
    expect(asked('sendMessage1')).toMatchObject([
      { body: { t2: 'First Aid Training', t16: 'Sales Training Room&16.825612,96.1291', t20: 2, n20: firstAid } },
    ]);

    await button('Attach').click();
    TestBed.inject(Events).publish('updateClass', 0);
    TestBed.inject(Events).publish('getchanggroupname', 'Rescue');
    await says('Rescue');
    await expect.element(button('Check in')).not.toBeInTheDocument();
  });

  it('hears of a check-in that had to wait, once that has arrived', async () => {
    const fix = async () => ({ latitude: 16.8256, longitude: 96.1291 });
    const { server, asked } = await openChat(firstAid, withPhone([Position, { fix }]));
    server.on('serviceAttendance/saveDailyLog', outOfReach);
    for (const name of ['Attach', 'Check in', 'Yes']) await button(name).click();
    await says('It waits on this phone and will be sent.');
    expect(asked('sendMessage1')).toEqual([]);
    server.restore('serviceAttendance/saveDailyLog');
    await TestBed.inject(Outbox).run();
    await expect.poll(bubbles).toHaveLength(6);
    expect(asked('sendMsgNoti')).toMatchObject([{ body: { t1: firstAid, t6: expect.stringContaining('7004,') } }]);
  });

  it('opens its information also when its place cannot be read', async () => {
    const { server } = await openChat(salesTeam);
    vi.spyOn(TestBed.inject(Navigation), 'menu').mockResolvedValue(0);
    const push = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    server.on('serviceAttendance/readGroupNRefByGroup', serverError);
    await button('Group menu').click();
    await expect
      .poll(() => push.mock.calls)
      .toMatchObject([['ChangeGroupNamePage', { data: { channelkey: salesTeam } }]]);
    await says("Can't connect right now. [002-441]");
  });

  it("adds a sender to the contacts from their card, and opens nobody's for one who has left", async () => {
    const dial = vi.fn();
    const { asked } = await openChat(firstAid, {
      ...withPhone([Dialer, { dial }]),
      prepare: (server) => (conversation(server, firstAid)!.members = [7003, 7004]),
    });
    const card = vi.spyOn(TestBed.inject(Navigation), 'menu').mockResolvedValue('add');
    const press = (name: string) => document.querySelector<HTMLElement>(`[aria-label="Card of ${name}"]`)!.click();
    press('Ko Htet Naing');
    await expect.poll(() => asked('addContactByUser1')).toMatchObject([{ body: { n1: 7003, t2: '+959700000004' } }]);
    press('Ma Su Mon');
    await says('Not found!');
    expect(card).toHaveBeenCalledOnce();

    await Promise.all([part(MemberCards).call('+959700000004'), button('Call').click()]);
    expect(dial).toHaveBeenCalledWith('+959700000004');
  });
});
