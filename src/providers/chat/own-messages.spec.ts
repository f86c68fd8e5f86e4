import { TestBed } from '@angular/core/testing';
import { conversation, conversations, listed } from '@sandbox/company/chat/conversations';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { latestMessages, type MessageFields } from '@/providers/chat/message-kind';
import { Events } from '@/providers/events';
import { Outbox } from '@/providers/outbox/outbox';
import { Navigation } from '@/providers/screens/navigation';
import { SignOut } from '@/providers/session/sign-out';
import { LocalDatabase } from '@/providers/storage/local-database';
import { button } from '@/testing/controls';
import { actOn, bubbles, openChat, sendText } from '@/testing/open-chat';
import { employee, openScreen, signIn } from '@/testing/open-screen';
import { failOnce, outOfReach, tellNoneInWords } from '@/testing/servers';

const withZawMin = 505;
const sendMessage = 'chat/serviceChat/sendMessage1';
const readPage = 'chat/serviceChat/getConversationForAll';

/** What the chat server holds of the conversation, after what was there at first. */
const texts = (server: Sandbox) =>
  conversation(server, withZawMin)!
    .messages.slice(2)
    .map(({ t2 }) => t2);
const notSent = () => expect.element(page.getByLabelText('Not sent')).toBeVisible();

/** The next message arrives, but neither its reply nor its echo comes back, nor what is asked right after it. */
function loseReply(server: Sandbox): void {
  const send = server.answerTo(sendMessage);
  server.on(sendMessage, (body, asked) => {
    server.restore(sendMessage);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    send(body, asked);
    failOnce(server, readPage);
    return outOfReach();
  });
}

describe("the user's messages", () => {
  it('are looked for before they leave again, and not taken for an earlier one of the same words', async () => {
    const { server, asked } = await openChat(withZawMin);
    await sendText('ok');
    await expect.poll(() => texts(server)).toEqual(['ok']);
    server.on(sendMessage, outOfReach);
    await sendText('ok');
    await notSent();
    server.restore(sendMessage);
    await button('Send again').click();
    await expect.poll(() => texts(server)).toEqual(['ok', 'ok']);
    await expect.poll(() => bubbles().slice(2)).toEqual(['ok', 'ok']);

    loseReply(server);
    await sendText('ok');
    await notSent();
    // Nothing is said of whether it is there.
    server.on(readPage, () => ({}));
    await button('Send again').click();
    await expect.element(page.getByText("Can't connect right now. [000-452]")).toBeVisible();
    server.restore(readPage);
    await button('Send again').click();
    await expect.poll(() => bubbles().slice(2)).toEqual(['ok', 'ok', 'ok']);
    expect([texts(server).length, asked('sendMessage1').length]).toEqual([3, 4]);
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(3);
  });

  it('leave in the order in which they were written, also where their conversation could not be read', async () => {
    const { server } = await openChat(withZawMin, { prepare: (server) => server.on(readPage, outOfReach) });
    server.restore(readPage);
    const release = server.hold(readPage);
    await sendText('One');
    await sendText('Two');
    await expect.poll(() => bubbles().slice(-2)).toEqual(['One', 'Two']);
    release();
    await expect.poll(() => texts(server)).toEqual(['One', 'Two']);
  });

  it('are not called unsent when many newer ones stand after them', async () => {
    const { server, reopen, write, asked } = await openChat(withZawMin);
    loseReply(server);
    await sendText('Far back');
    await notSent();
    const tell = vi.spyOn(server.live, 'tell').mockImplementation(() => undefined);
    for (let newer = 0; newer < 60; newer++) write(withZawMin, 7002, String(newer));
    tell.mockRestore();
    await reopen();
    await expect.element(page.getByText('59')).toBeVisible();
    await expect.element(page.getByLabelText('Not sent')).not.toBeInTheDocument();
    expect([TestBed.inject(Outbox).count(), asked('sendMessage1').length]).toEqual([0, 1]);
  });

  it('can be found and removed when their group is gone', async () => {
    const { server } = await openChat(504);
    server.on(sendMessage, outOfReach);
    await sendText('Too late');
    await notSent();
    conversations(server).splice(conversations(server).indexOf(conversation(server, 504)!), 1);
    server.restore(sendMessage);
    await TestBed.inject(Navigation).setRoot('SupertabsPage');
    await page.getByText('Not sent: Too late').click();
    await actOn(-1, 'Remove');
    await button('DELETE').click();
    await expect.poll(() => TestBed.inject(Outbox).count()).toBe(0);
  });

  it.each([
    ['is lost', () => undefined],
    ['comes after it was seen to be there', (server: Sandbox) => server.hold(sendMessage)],
  ])('tell whoever gets a first one of it once, where its reply %s', async (_, prepare) => {
    const { server, asked } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' });
    const release = prepare(server);
    if (!release) loseReply(server);
    await sendText('Hello');
    if (!release) await notSent();
    TestBed.inject(Events).publish('change-message');
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    const { key } = conversations(server).at(-1)!;
    release?.();
    await new Promise((taken) => setTimeout(taken, 100));
    expect(asked('sendMsgNoti')).toMatchObject([{ body: { t1: key, t6: 7005 } }]);
  });

  it('begin a conversation, also where the server has words in place of an empty one', async () => {
    const prepare = (server: Sandbox) => tellNoneInWords(server, readPage);
    const { server, asked } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' }, { prepare });
    server.on(sendMessage, outOfReach);
    await sendText('Hello');
    await notSent();
    server.restore(sendMessage);
    await button('Send again').click();
    await expect.poll(() => conversations(server).at(-1)!.messages).toMatchObject([{ t2: 'Hello' }]);
    expect(asked('sendMessage1')).toHaveLength(2);
  });

  it('are looked for under the very key of their reader, however long', async () => {
    const { server } = await openScreen('HomePage', {});
    const read = TestBed.runInInjectionContext(latestMessages);
    const t6 = '90071992547409931';
    await read({ t6 } as MessageFields, 20).catch(() => undefined);
    const asked = server.requests.find(({ operation }) => operation.endsWith('getConversationForAll'));
    expect(asked?.query['syskey']).toBe(t6);
  });

  it('go on while their user is elsewhere, and wait through a sign-out', async () => {
    const { server, reopen } = await openChat(withZawMin);
    const release = server.hold(sendMessage);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    await sendText('One');
    server.on(sendMessage, outOfReach);
    await reopen();
    release();
    await expect.poll(() => bubbles().slice(2)).toEqual(['One']);
    await sendText('Two');
    await notSent();

    await TestBed.inject(SignOut).leave();
    await expect
      .element(page.getByText('Not sent yet, and kept on this phone until you log in here again: 1'))
      .toBeVisible();
    server.restore(sendMessage);
    await signIn(server, employee);
    const data = listed(server, conversation(server, withZawMin)!, 7003);
    await TestBed.inject(Navigation).setRoot('ChatPage', { data });
    await button('Send again').click();
    await expect.poll(() => bubbles().slice(2)).toEqual(['One', 'Two']);
    expect(texts(server)).toEqual(['One', 'Two']);
  });

  it('stay deleted, whatever reply comes late', async () => {
    const { server } = await openChat(withZawMin);
    const release = server.hold(sendMessage);
    await sendText('Oops');
    await expect.element(page.getByLabelText('Sent').nth(2)).toBeVisible();
    await actOn(-1, 'Remove');
    await button('DELETE').click();
    await expect.poll(bubbles).toHaveLength(2);
    release();

    loseReply(server);
    await sendText('Wrong');
    await notSent();
    expect(texts(server)).toEqual(['Wrong']);
    await actOn(-1, 'Remove');
    await button('DELETE').click();
    await expect.poll(() => texts(server)).toEqual([]);
    expect(bubbles()).toHaveLength(2);
  });

  it('are taken over once from the copy in which older versions kept them', async () => {
    const { server, reopen } = await openChat(withZawMin);
    await TestBed.inject(Navigation).pop();
    const old = { syskey: 0, id: -1, after: 0, t2: 'Old', t5: 7003, t7: '20261201', t8: '9:05 AM', send: '123' };
    const row = { channelkey: withZawMin, allMessage: JSON.stringify({ t7: 'Dec 01, 2026', data: [old] }) };
    await TestBed.inject(LocalDatabase).insert('MessageDetail', [row]);
    const data = listed(server, conversation(server, withZawMin)!, 7003);
    await TestBed.inject(Navigation).push('ChatPage', { data });
    await notSent();
    await reopen();
    await expect.poll(() => bubbles().slice(2)).toEqual([expect.stringContaining('Old')]);
  });

  it('show the words with which the server refuses one', async () => {
    const { server } = await openChat(withZawMin);
    server.on(sendMessage, () => ({ state: false, msgDesc: 'You have left.', data: [] }));
    await sendText('Hello');
    await expect.poll(() => bubbles().at(-1)).toContain('You have left.');
  });
});
