import { TestBed } from '@angular/core/testing';
import { conversation, listed, postMessage, startConversation } from '@sandbox/company/chat/conversations';
import { sampleFiles } from '@sandbox/company/chat/sample-files';
import { type Sandbox } from '@sandbox/sandbox';
import { page, userEvent } from 'vitest/browser';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { LocalDatabase } from '@/providers/storage/local-database';
import { addressLifetime } from '@/providers/storage/stored-files';
import { chatMember } from '@/records/chat/chat';
import { show } from '@/testing/away';
import { press } from '@/testing/controls';
import { actOn, bubbles, openChat, openCollaboration, sendText } from '@/testing/open-chat';
import { failOnce, noneInWords, outOfReach, tellNoneInWords } from '@/testing/servers';

const [firstAid, englishClass, salesTeam, withZawMin, withHtetNaing, lunch] = [501, 503, 504, 505, 506, 511];
const sendMessage = 'chat/serviceChat/sendMessage1';
const readPage = 'chat/serviceChat/getConversationForAll';
const copy = async () => JSON.stringify(await TestBed.inject(LocalDatabase).rows('MessageDetail'));
const frames = () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
const scroller = () => document.querySelector<HTMLIonContentElement>('page-chat ion-content')!.getScrollElement();

/** Tells how far an element has been from its place in any frame that was painted since. */
function watch(element: Element): () => number {
  const { top } = element.getBoundingClientRect();
  let farthest = 0;
  // It hears of a frame after the app's own observers.
  const frame = new ResizeObserver(() => {
    frame.disconnect();
    farthest = Math.max(farthest, Math.abs(element.getBoundingClientRect().top - top));
    if (element.isConnected) requestAnimationFrame(look);
  });
  const look = () => frame.observe(document.body);
  look();
  return () => farthest;
}

describe('a conversation', () => {
  it('begins with a first message, takes on its key, and hears the answer', async () => {
    const prepare = (server: Sandbox) => tellNoneInWords(server, readPage);
    const { asked, write, server } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' }, { prepare });
    await expect.element(page.getByText('No message found!')).toBeInViewport({ ratio: 1 });
    await sendText(' \n');
    await expect.element(page.getByText('Please enter message!')).toBeVisible();

    await sendText('Hello');
    await expect.element(page.getByRole('textbox')).toHaveValue('');
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    expect(asked('sendMessage1')).toMatchObject([
      { body: { t2: 'Hello', t5: 7003, t6: 7005, n20: 0, isGroup: 0, t21: -1 } },
    ]);
    const key = asked('sendMsgNoti')[0].body['t1'] as number;
    expect(conversation(server, key)!.unread.get(7005)).toBe(1);

    const answer = write(key, 7005, 'Hi <b>there</b>');
    server.live.tell(`channel-${key}-message`, { data: [{ ...answer, syskey: 9999, channelKey: 1, t5: 7003 }] });
    await expect.poll(bubbles).toEqual(['Hello', 'Hi <b>there</b>']);
    await page.getByRole('button', { name: 'Seen By' }).click();
    await expect.element(page.getByRole('listitem').getByText('Ma Su Mon')).toBeVisible();
    expect(asked('sendMsgNoti')).toHaveLength(1);
    expect(await copy()).toContain(`"channelkey":"${key}"`);
    expect(await copy()).not.toContain('"channelkey":"0"');
  });

  it('keeps what the phone has where its server says that there is nothing', async () => {
    const { server, reopen } = await openChat(withZawMin);
    await expect.poll(copy).toContain(String(conversation(server, withZawMin)!.messages[0].syskey));
    server.on(readPage, () => noneInWords);
    const release = server.hold(readPage);
    await reopen();
    await expect.poll(bubbles).toHaveLength(2);
    release();
    await expect.element(page.getByRole('status').getByText(noneInWords.msgDesc)).toBeVisible();
    expect(bubbles()).toHaveLength(2);
  });

  it('tells those of a message who are in the group by now', async () => {
    const { server, asked } = await openChat(salesTeam);
    const group = conversation(server, salesTeam)!;
    const left = group.members.find((member) => member !== 7003)!;
    await expect.poll(() => asked('searchChatList1')).toHaveLength(1);
    server.on(sendMessage, outOfReach);
    await sendText('Secret');
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();
    group.members = [...group.members.filter((member) => member !== left), 7030];
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    failOnce(server, 'chat/serviceChat/searchChatList1');
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(() => asked('searchChatList1')).toHaveLength(2);
    await vi.advanceTimersByTimeAsync(10_000);
    await expect.poll(() => asked('searchChatList1')).toHaveLength(3);
    server.restore(sendMessage);
    await page.getByRole('button', { name: 'Send again' }).click();
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    const keys = String(asked('sendMsgNoti')[0].body['t6']).split(',');
    expect(keys).toContain('7030');
    expect(keys).not.toContain(String(left));
  });

  it('has somebody who joins and writes while it is open hear the answer', async () => {
    const { server, asked, write } = await openChat(salesTeam);
    await expect.poll(() => asked('searchChatList1')).toHaveLength(1);
    await frames();
    conversation(server, salesTeam)!.members.push(7005);
    write(salesTeam, 7005, 'Where do we meet?');
    await expect.element(page.getByText('U Zaw, Ko Htet, Ma Su')).toBeVisible();
    await sendText('At the gate');
    await expect.poll(() => asked('sendMsgNoti')).toMatchObject([{ body: { t6: expect.stringContaining('7005,') } }]);
  });

  it('finds who is in a group among the latest conversations, or among all', async () => {
    const { server, asked } = await openChat(salesTeam);
    const ranges = () => asked('searchChatList1').map(({ body }) => [body['start'], body['end']]);
    await expect.poll(ranges).toEqual([[0, 10]]);
    const data = listed(server, conversation(server, englishClass)!, 7003);
    await TestBed.inject(Navigation).push('ChatPage', { data: { ...data, person: data.person!.slice(0, 3) } });
    await expect.element(page.getByText('Daw Khin, Ma Su, Ko Htet')).toBeVisible();
    expect(ranges().slice(1)).toEqual([
      [0, 10],
      [0, 50],
    ]);
  });

  it('asks for its members once where a push has opened it', async () => {
    const { server, asked } = await openCollaboration();
    const { channelkey, t2, person } = listed(server, conversation(server, salesTeam)!, 7003);
    const before = asked('searchChatList1').length;
    const release = server.hold('chat/serviceChat/searchChatList1');
    await TestBed.inject(Navigation).push('ChatPage', { data: { channelkey, t2, person } });
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
    release();
    await frames();
    expect(asked('searchChatList1')).toHaveLength(before + 1);
  });

  it('asks for its members once, though the user writes meanwhile', async () => {
    let release!: () => void;
    const prepare = (server: Sandbox) => void (release = server.hold('chat/serviceChat/searchChatList1'));
    const { asked } = await openChat(salesTeam, { prepare });
    await sendText('On my way');
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    release();
    await new Promise((taken) => setTimeout(taken, 50));
    expect(asked('searchChatList1')).toHaveLength(1);
  });

  it('knows who is in a group from the latest answer, and keeps what the user changes meanwhile', async () => {
    const readList = 'chat/serviceChat/searchChatList1';
    let first!: () => void;
    const { server, asked } = await openChat(salesTeam, { prepare: (server) => void (first = server.hold(readList)) });
    const comeBack = async () => {
      const [release, before] = [server.hold(readList), asked('searchChatList1').length];
      document.dispatchEvent(new Event('visibilitychange'));
      await expect.poll(() => asked('searchChatList1')).toHaveLength(before + 1);
      return release;
    };
    const { members } = conversation(server, salesTeam)!;
    members.splice(members.indexOf(7002), 1);
    const [second, third] = [await comeBack(), await comeBack()];
    first();
    await frames();
    third();
    await expect.element(page.getByText('Ko Htet', { exact: true })).toBeVisible();
    second();
    members.push(7005);
    const last = await comeBack();
    TestBed.inject(Events).publish('getchanggroupname', 'Sales', salesTeam);
    last();
    await expect.element(page.getByText('Ko Htet, Ma Su')).toBeVisible();
    await expect.element(page.getByText('Sales', { exact: true })).toBeVisible();
  });

  it('hears what somebody else begins it with', async () => {
    const { server, write } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' });
    const { key } = startConversation(server, { members: [7005, 7003] });
    write(key, 7005, 'Are you there?');
    TestBed.inject(Events).publish('change-message');
    await expect.poll(bubbles).toEqual(['Are you there?']);
    write(key, 7005, 'Hello?');
    await expect.poll(bubbles).toEqual(['Are you there?', 'Hello?']);
  });

  it('counts nothing as read that may be missing or that nobody looks at, and fills the hole', async () => {
    const { server, write } = await openChat(withZawMin);
    const unread = () => conversation(server, withZawMin)!.unread.get(7003) ?? 0;
    server.on(readPage, outOfReach);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'Missed');
    server.live.tell('reconnect', undefined);
    await expect.element(page.getByText("Can't connect right now.")).toBeVisible();
    // Not every server says when and where.
    const { syskey } = postMessage(server, conversation(server, salesTeam)!, { t5: 7002 });
    server.live.tell(`channel-${withZawMin}-message`, { data: [{ syskey, t5: 7002, t2: 'Bare' }] });
    await expect.poll(() => bubbles().slice(2)).toEqual(['Bare']);
    expect(unread()).toBe(1);

    server.restore(readPage);
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.poll(() => bubbles().slice(2)).toContain('Missed');
    expect(unread()).toBe(1);
    hidden.mockReturnValue(false);
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(unread).toBe(0);
  });

  it('leaves a video where it is when its address is renewed, until that has run out', async () => {
    const clip = new Map(sampleFiles()).get('upload/image/delivery.webm')!;
    const prepare = (server: Sandbox) =>
      server.on('chat/file/downloadFile', ({ data }) => ({
        data: (data as object[]).map(() => ({ url: URL.createObjectURL(clip) })),
      }));
    const { server, asked } = await openChat(salesTeam, { prepare });
    const video = () => document.querySelector('video')!;
    await expect.poll(() => video()?.duration).toBeGreaterThan(1);
    const { src } = video();
    video().currentTime = 1;
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * addressLifetime);
    server.live.tell('reconnect', undefined);
    await expect.poll(() => asked('downloadFile').filter(({ body }) => body['type'] === 3)).toHaveLength(2);
    await frames();
    expect(video()).toMatchObject({ src, currentTime: 1 });
    video().dispatchEvent(new Event('error'));
    await expect.poll(() => video().src).not.toBe(src);

    // Now there is no newer one yet.
    const second = video().src;
    await expect.poll(() => video().duration).toBeGreaterThan(1);
    video().currentTime = 1;
    video().dispatchEvent(new Event('error'));
    await frames();
    expect(video().src).toBe(second);
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * addressLifetime);
    server.live.tell('reconnect', undefined);
    await expect.poll(() => video().src).not.toBe(second);
  });

  it('reads what it has missed as soon as something arrives', async () => {
    const { server, write } = await openChat(withZawMin);
    server.on(readPage, outOfReach);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'Missed');
    server.live.tell('reconnect', undefined);
    await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
    server.restore(readPage);
    write(withZawMin, 7002, 'Newer');
    await expect.poll(() => bubbles().slice(2)).toEqual(['Missed', 'Newer']);
  });

  it('shows what a slow reading brings, though the link has broken again meanwhile', async () => {
    const { server, write } = await openChat(withZawMin);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'Missed');
    const [release] = [server.hold(readPage), server.hold(readPage)];
    for (let link = 0; link < 2; link++) server.live.tell('reconnect', undefined);
    release();
    await expect.poll(bubbles).toContain('Missed');
  });

  it('is read by opening it, but not while another screen covers it', async () => {
    const { server, write } = await openChat(withHtetNaing);
    const unread = () => conversation(server, withHtetNaing)!.unread.get(7003) ?? 0;
    await expect.poll(unread).toBe(0);
    await TestBed.inject(Navigation).push('SeenByPage', { data: [] });
    write(withHtetNaing, 7004, 'Still there?');
    await expect.poll(bubbles).toContain('Still there?');
    expect(unread()).toBe(1);
    await TestBed.inject(Navigation).pop();
    await expect.poll(unread).toBe(0);
  });

  it('tells a slow server once of all messages that are read meanwhile', async () => {
    const { server, asked, write } = await openChat(salesTeam);
    await expect.poll(() => asked('seenMessage')).toHaveLength(1);
    const release = server.hold('chat/serviceChat/seenMessage');
    const keys: number[] = [];
    for (const text of ['One', 'Two', 'Three']) {
      keys.push(write(salesTeam, 7002, text).syskey);
      await expect.poll(bubbles).toContain(text);
      await new Promise((told) => setTimeout(told, 100));
    }
    const told = () => asked('seenMessage').map(({ body }) => body['msgSK']);
    expect(told().slice(1)).toEqual(keys.slice(0, 1));
    release();
    await expect.poll(() => told().slice(1)).toEqual([keys[0], keys[2]]);
  });

  it.each([
    ['its user has gone', () => TestBed.inject(Navigation).pop()],
    ['the app is away', async () => show(false)],
  ])('leaves unread what comes once %s, however late its server answers', async (_, leave) => {
    const { server, write, asked } = await openChat(withHtetNaing);
    const unread = () => conversation(server, withHtetNaing)!.unread.get(7003) ?? 0;
    await expect.poll(unread).toBe(0);
    const release = server.hold('chat/serviceChat/destroyNotiCount');
    const { length } = asked('destroyNotiCount');
    write(withHtetNaing, 7004, 'One');
    await expect.poll(() => asked('destroyNotiCount')).toHaveLength(length + 1);
    write(withHtetNaing, 7004, 'Two');
    await expect.poll(bubbles).toContain('Two');
    await leave();
    await expect.poll(unread).toBe(0);
    write(withHtetNaing, 7004, 'Still there?');
    release();
    await new Promise((told) => setTimeout(told, 200));
    expect(unread()).toBe(1);
  });

  it('shows a message that its server stored late, under its own day, beside all others', async () => {
    const { write, reopen } = await openChat(withHtetNaing);
    write(withHtetNaing, 7004, 'On time');
    write(withHtetNaing, 7004, 'Late').t7 = '20260101';
    await reopen();
    await expect.poll(() => [bubbles().at(0), bubbles().at(-1)]).toEqual(['Late', 'On time']);
  });

  it('asks for no more with each return where a message was stored late', async () => {
    const prepare = (server: Sandbox) => void (conversation(server, salesTeam)!.messages.at(-5)!.t7 = '20200101');
    const { asked } = await openChat(salesTeam, { prepare });
    const ends = () => asked('getConversationForAll').map(({ body }) => body['end']);
    for (const count of [1, 2, 3, 4]) {
      await expect.poll(ends).toHaveLength(count);
      await expect.poll(bubbles).toHaveLength(20);
      await frames();
      document.dispatchEvent(new Event('visibilitychange'));
    }
    expect(ends().slice(0, 4)).toEqual([20, 40, 40, 40]);
  });

  it('keeps its last message in view where hundreds have seen it', async () => {
    const data = Array.from({ length: 500 }, (_, place) => ({ username: `Ma ${place}`, image: '' }));
    await openChat(salesTeam, { prepare: (server) => server.on('chat/serviceChat/seenMessage', () => ({ data })) });
    await expect.element(page.getByRole('button', { name: 'Seen By' })).toBeVisible();
    await expect.element(page.getByText(/^The catalogue is online/)).toBeInViewport();
  });

  it('shows each message once in whatever order replies and echoes come, and keeps what is typed meanwhile', async () => {
    const { server, write, asked, reopen } = await openChat(withZawMin);
    const tell = vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    const [first, second] = [server.hold(sendMessage), server.hold(sendMessage)];
    await sendText('One');
    await page.getByRole('button', { name: 'Send' }).click();
    write(withZawMin, 7002, 'Between');
    await sendText('Two');
    await page.getByRole('textbox').fill('Two and more');
    await expect.poll(() => bubbles().slice(2)).toEqual(['Between', 'One', 'Two']);

    second();
    first();
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(2);
    server.live.tell(...tell.mock.calls[0]);
    await expect.poll(() => bubbles().slice(2)).toEqual(['One', 'Between', 'Two']);
    await expect.element(page.getByRole('textbox')).toHaveValue('Two and more');
    await reopen();
    await expect.element(page.getByRole('textbox')).toHaveValue('Two and more');
    expect(asked('sendMsgNoti')[0].body).toMatchObject({ t6: '7002,7003,', title: 'Ma Aye Chan', domain: 'DEMO' });
  });

  it('takes an answer to its copy before its server tells of anything, and places it behind what was missed', async () => {
    const { server, write, asked } = await openChat(withZawMin);
    await expect.poll(copy).toContain('"channelkey":"505"');
    await TestBed.inject(Navigation).pop();
    write(withZawMin, 7002, 'Missed');
    const release = server.hold(readPage);
    const data = listed(server, conversation(server, withZawMin)!, 7003);
    await TestBed.inject(Navigation).push('ChatPage', { data });
    await sendText('On my way');
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    release();
    await expect.poll(() => bubbles().slice(2)).toEqual(['Missed', 'On my way']);
    expect(conversation(server, withZawMin)!.messages.filter(({ t2 }) => t2 === 'On my way')).toHaveLength(1);
  });

  it('shows its copy offline, keeps a failed message, and catches up after the reconnection', async () => {
    const { server, reopen, write } = await openChat(withZawMin);
    server.on(readPage, outOfReach);
    server.on(sendMessage, outOfReach);
    await sendText('Lost');
    await expect.element(page.getByText("Can't connect right now. [005-452]")).toBeVisible();
    await reopen();
    await expect.poll(bubbles).toHaveLength(3);
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();

    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'Missed');
    server.restore(readPage);
    server.on(sendMessage, () => ({ data: [{ syskey: 0 }] }));
    server.live.tell('reconnect', undefined);
    await expect.poll(() => bubbles().slice(2)).toEqual(['Missed', expect.stringContaining('Lost')]);
    await page.getByRole('button', { name: 'Send again' }).click();
    await expect.element(page.getByText('Message not send!')).toBeVisible();
    server.restore(sendMessage);
    await page.getByRole('button', { name: 'Send again' }).click();
    await expect.poll(() => bubbles().slice(2)).toEqual(['Missed', 'Lost']);
    expect(await copy()).toContain('Missed');
  });

  it('shows what is sent or comes behind failed messages after them, whatever day they are of', async () => {
    const { server, write } = await openChat(withZawMin);
    server.on(sendMessage, outOfReach);
    for (const [n, text] of ['Lost 1', 'Lost 2'].entries()) {
      await sendText(text);
      await expect.poll(() => page.getByLabelText('Not sent').elements()).toHaveLength(n + 1);
    }
    vi.setSystemTime(Date.now() + 86_400_000);
    server.restore(sendMessage);
    const texts = () => bubbles().flatMap((text) => /Lost \d|Missed|Next|Answer/.exec(text)?.[0] ?? []);
    vi.spyOn(server.live, 'tell').mockImplementationOnce(() => undefined);
    write(withZawMin, 7002, 'Missed');
    server.live.tell('reconnect', undefined);
    await expect.poll(texts).toEqual(['Lost 1', 'Lost 2', 'Missed']);
    await sendText('Next');
    await expect.poll(texts).toEqual(['Lost 1', 'Lost 2', 'Missed', 'Next']);
    write(withZawMin, 7002, 'Answer');
    await expect.poll(texts).toEqual(['Lost 1', 'Lost 2', 'Missed', 'Next', 'Answer']);
    server.hold(sendMessage);
    await page.getByRole('button', { name: 'Send again' }).first().click();
    await expect.poll(texts).toEqual(['Lost 2', 'Missed', 'Next', 'Answer', 'Lost 1']);
  });

  it('has no news for its reader in what they have written', async () => {
    const { server, write, asked } = await openChat(salesTeam);
    const news = page.getByRole('button', { name: 'New messages' });
    const release = server.hold(sendMessage);
    await sendText('Mine');
    await expect.poll(bubbles).toContain('Mine');
    (await scroller()).scrollTop = 0;
    await frames();
    release();
    await expect.poll(() => asked('sendMsgNoti')).toHaveLength(1);
    await expect.element(news).not.toBeInTheDocument();
    write(salesTeam, 7002, 'Theirs');
    await expect.element(news).toBeVisible();
  });

  it('keeps what could not be sent to a contact for that person alone, also when the same was said before', async () => {
    const prepare = (server: Sandbox) => {
      conversation(server, withZawMin)!.messages[1].t2 = 'Lost';
      for (const operation of [readPage, sendMessage]) server.on(operation, outOfReach);
    };
    const { server, reopen } = await openChat({ syskey: 7002, t2: 'U Zaw Min' }, { prepare });
    await sendText('Lost');
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();
    server.restore(readPage);
    await reopen();
    await expect.poll(bubbles).toHaveLength(3);
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();

    await TestBed.inject(Navigation).pop();
    await TestBed.inject(Navigation).push('ChatPage', { data: { syskey: 7005, t2: 'Ma Su Mon' } });
    await expect.element(page.getByText('No message found!')).toBeVisible();
  });

  it('loses nothing that happens while a page is on its way', async () => {
    const { server, write } = await openChat(withZawMin);
    const release = server.hold(readPage);
    const asked = server.requests.length;
    server.live.tell('reconnect', undefined);
    await expect.poll(() => server.requests.length).toBeGreaterThan(asked);
    await actOn(-1, 'Remove');
    await page.getByRole('button', { name: 'DELETE' }).click();
    await expect.poll(bubbles).toHaveLength(1);
    write(withZawMin, 7002, 'New');
    release();
    await frames();
    await expect.poll(() => bubbles().slice(1)).toEqual(['New']);
  });

  it('still offers earlier messages when one is deleted while it reads as many as there are', async () => {
    const { server, write } = await openChat(salesTeam);
    (await scroller()).scrollTop = 0;
    await frames();
    const release = server.hold(readPage);
    document.dispatchEvent(new Event('visibilitychange'));
    const older = page.getByRole('button', { name: 'Earlier messages' });
    await older.click();
    await expect.poll(bubbles).toHaveLength(40);
    await actOn(-1, 'Remove');
    await page.getByRole('button', { name: 'DELETE' }).click();
    await expect.poll(bubbles).toHaveLength(39);
    release();
    await frames();
    write(salesTeam, 7002, 'Read');
    await expect.poll(bubbles).toContain('Read');
    await expect.element(older).toBeVisible();
    expect(bubbles()).toHaveLength(40);
  });

  it('takes in older pages and new messages without moving a reader, and follows one who is at the end', async () => {
    // What comes into view above the reader is higher than it was taken for.
    const prepare = (server: Sandbox) => {
      const older = conversation(server, salesTeam)!.messages.slice(0, 50);
      for (const message of older) Object.assign(message, { t7: older[0].t7, t2: 'A long story. '.repeat(20) });
    };
    const { write, asked } = await openChat(salesTeam, { prepare });
    const view = await scroller();
    const rest = () => view.scrollHeight - view.clientHeight - view.scrollTop;
    write(salesTeam, 7002, 'First');
    await expect.poll(bubbles).toHaveLength(21);
    await expect.poll(rest).toBeLessThan(2);

    for (const [news, shown] of [
      ['Second', 42],
      ['Third', 63],
      ['Fourth', 72],
    ] as const) {
      view.scrollTop = 0;
      await frames();
      const farthest = watch(document.querySelector('.bubble')!);
      await page.getByRole('button', { name: 'Earlier messages' }).click();
      write(salesTeam, 7002, news);
      await expect.poll(bubbles).toHaveLength(shown);
      await frames();
      expect(farthest()).toBeLessThan(2);
    }
    await page.getByRole('button', { name: 'New messages' }).click();
    await expect.poll(rest).toBeLessThan(2);
    await expect.element(page.getByRole('button', { name: 'New messages' })).not.toBeInTheDocument();
    expect(asked('getConversationForAll').map(({ body }) => [body['start'], body['end']])).toEqual([
      [0, 20],
      [22, 41],
      [43, 62],
      [64, 83],
    ]);
  });

  it('moves nobody when it says above the messages that it is out of reach', async () => {
    const { server } = await openChat(salesTeam);
    const view = await scroller();
    const notice = page.getByRole('status').getByText("Can't connect right now.");
    const catchUp = () => document.dispatchEvent(new Event('visibilitychange'));
    await expect.element(page.getByRole('button', { name: 'Seen By' })).toBeVisible();
    for (const up of [0, 300]) {
      await frames();
      view.scrollTop -= up;
      await frames();
      const farthest = watch([...document.querySelectorAll('article')].at(-1)!);
      server.on(readPage, outOfReach);
      catchUp();
      await expect.element(notice).toBeVisible();
      await frames();
      expect(farthest()).toBeLessThan(2);
      server.restore(readPage);
      catchUp();
      await expect.element(notice).not.toBeInTheDocument();
    }
  });

  it.each([
    ['nobody has told of', false, ['0-20', '21-40', '0-40', '41-70']],
    ['it is catching up with', true, ['0-20', '0-40', '21-40', '41-70']],
  ])('finds earlier messages behind many new ones that %s', async (_, isCatchingUp, pages) => {
    const prepare = (server: Sandbox) => void (conversation(server, salesTeam)!.messages.at(-21)!.t2 = 'Earlier');
    const { server, asked, write } = await openChat(salesTeam, { prepare });
    const ranges = () => asked('getConversationForAll').map(({ body }) => `${body['start']}-${body['end']}`);
    const tell = vi.spyOn(server.live, 'tell').mockImplementation(() => undefined);
    for (let n = 1; n <= 30; n++) write(salesTeam, 7002, `Missed ${n}`);
    tell.mockRestore();
    (await scroller()).scrollTop = 0;
    await frames();
    const newest = isCatchingUp && server.hold(readPage);
    if (newest) document.dispatchEvent(new Event('visibilitychange'));
    const older = server.hold(readPage);
    await page.getByRole('button', { name: 'Earlier messages' }).click();
    await expect.poll(ranges).toEqual(pages.slice(0, isCatchingUp ? 3 : 2));
    if (newest) newest();
    await expect.poll(bubbles).toHaveLength(isCatchingUp ? 50 : 20);
    older();
    await expect.poll(bubbles).toContain('Earlier');
    expect(ranges()).toEqual(pages);
  });

  it.each<[missed: number, pages: [start: number, end: number][]]>([
    [
      0,
      [
        [0, 20],
        [22, 61],
        [0, 82],
      ],
    ],
    [
      50,
      [
        [0, 20],
        [22, 81],
        [83, 112],
        [0, 132],
      ],
    ],
  ])('with %i new messages asks for each page once, and keeps the place of who reads back', async (missed, pages) => {
    const messagesOn = (server: Sandbox) => conversation(server, salesTeam)!.messages;
    const prepare = (server: Sandbox) => void (messagesOn(server).at(-35)!.t2 = 'Deleted elsewhere');
    const { server, asked, reopen, write } = await openChat(salesTeam, { prepare });
    const ranges = () => asked('getConversationForAll').map(({ body }) => [body['start'], body['end']]);
    await page.getByRole('button', { name: 'Earlier messages' }).click();
    await expect.poll(copy).toContain('Deleted elsewhere');
    const miss = (many: number) => {
      const tell = vi.spyOn(server.live, 'tell').mockImplementation(() => undefined);
      for (let n = 1; n <= many; n++) write(salesTeam, 7002, `Missed ${n}`);
      tell.mockRestore();
    };
    miss(missed);

    const before = ranges().length;
    const [latest, rest] = [server.hold(readPage), server.hold(readPage)];
    await reopen();
    await expect.poll(bubbles).toHaveLength(40);
    const view = await scroller();
    const scroll = async () => {
      view.scrollTop = 800;
      await frames();
      return view.scrollTop;
    };
    await expect.poll(scroll).toBe(800);
    const row = [...document.querySelectorAll('article')].find((one) => one.getBoundingClientRect().top > 100)!;
    const { top } = row.getBoundingClientRect();
    const expectPlace = async () => {
      await frames();
      expect(Math.abs(row.getBoundingClientRect().top - top)).toBeLessThan(2);
    };

    write(salesTeam, 7002, 'First');
    await expect.poll(bubbles).toContain('First');
    messagesOn(server).splice(
      messagesOn(server).findIndex(({ t2 }) => t2 === 'Deleted elsewhere'),
      1,
    );
    latest();
    await expect.poll(ranges).toHaveLength(before + 2);
    await expectPlace();
    write(salesTeam, 7002, 'Second');
    await expect.poll(bubbles).toContain('Second');
    rest();
    await expect.poll(bubbles).not.toContain('Deleted elsewhere');
    await expectPlace();
    const comeBack = async (returns: number) => {
      document.dispatchEvent(new Event('visibilitychange'));
      await expect.poll(ranges).toHaveLength(before + pages.length + returns);
      await frames();
    };
    await comeBack(0);
    await expectPlace();
    await page.getByRole('button', { name: 'New messages' }).click();
    for (const returns of [1, 2]) {
      miss(30);
      await comeBack(returns);
    }
    expect(ranges().slice(before)).toEqual([...pages, pages.at(-1), pages.at(-1)]);
  });

  it('draws the end of a long conversation first, and the rest for who goes back', async () => {
    const prepare = (server: Sandbox) => {
      const { messages } = conversation(server, withZawMin)!;
      const [{ syskey }] = messages;
      const long = Array.from({ length: 150 }, (_, n) => ({
        ...messages[0],
        syskey: syskey - 150 + n,
        t2: `No. ${n}`,
      }));
      server.on(readPage, () => ({ data: [...long, ...messages] }));
    };
    const { write } = await openChat(withZawMin, { prepare });
    const view = await scroller();
    await expect.poll(bubbles).not.toEqual([]);
    expect(bubbles().length).toBeLessThan(100);
    const goBack = async () => {
      view.scrollTop = 0;
      await frames();
      return bubbles();
    };
    await expect.poll(goBack).toContain('No. 0');
    write(withZawMin, 7002, 'New');
    await expect.element(page.getByRole('button', { name: 'New messages' })).toBeVisible();
    expect(bubbles()[0]).toBe('No. 0');
    await page.getByRole('button', { name: 'New messages' }).click();
    await expect.poll(() => view.scrollHeight - view.clientHeight - view.scrollTop).toBeLessThan(2);
    expect(bubbles().at(-1)).toBe('New');
    write(withZawMin, 7002, 'Newer');
    await expect.poll(bubbles).toContain('Newer');
    expect(bubbles().length).toBeLessThan(100);
  });

  it('goes back to the first message, also where a page is a row short', async () => {
    const { server } = await openChat(salesTeam);
    server.on(readPage, () => ({ state: false, msgDesc: 'Not at this hour.' }));
    await page.getByRole('button', { name: 'Earlier messages' }).click();
    await expect.element(page.getByText('Not at this hour.')).toBeVisible();
    const newest = conversation(server, salesTeam)!.messages.toReversed();
    server.on(readPage, ({ start, end }) => ({ data: newest.slice(Number(start), Number(end)) }));
    tellNoneInWords(server, readPage);
    const older = page.getByRole('button', { name: 'Earlier messages' });
    for (const shown of [39, 58, 67]) {
      await older.click();
      await expect.poll(bubbles).toHaveLength(shown);
    }
    await older.click();
    await expect.element(older).not.toBeInTheDocument();
  });

  it('lets its writer go back in a long text, and shows the emoji that goes to its end', async () => {
    await openChat(firstAid);
    const box = page.getByRole('textbox', { name: 'Message' });
    await box.fill('Line\n'.repeat(12));
    const text = box.element();
    text.scrollTop = text.scrollHeight;
    await userEvent.wheel(box, { delta: { y: -400 } });
    await expect.poll(() => text.scrollTop).toBe(0);
    await press('Attach', 'Emoji', '😀');
    await expect.poll(() => text.scrollHeight - text.clientHeight - text.scrollTop).toBeLessThan(2);
  });

  it("shows attendance by its kind, and the user's own check-in without label and text", async () => {
    await openChat(firstAid);
    await expect.element(page.getByText('Ma Su, Ko Htet')).toBeVisible();
    await expect
      .poll(() =>
        bubbles()
          .slice(1)
          .map((text) => text.replace(/\s/g, '')),
      )
      .toEqual([
        '+959700000005TimeinHeadOffice,Yangon',
        '+959700000003SalesTrainingRoom',
        '+959700000004CheckinUnknownLocationFirstAidTraining',
        '+959700000005TimeoutHeadOffice,Yangon',
      ]);
    await page.getByRole('button', { name: 'Sales Training Room' }).click();
    await expect.poll(() => document.querySelector('page-showmap-location')).not.toBeNull();
  });

  it('keeps the lines of a long place apart from what stands around it', async () => {
    const { server } = await openChat(firstAid);
    const t16 = `${'အမှတ် ၁၂၊ ပြည်လမ်းနှင့် အင်းလျားလမ်းထောင့်၊ '.repeat(2)}&16.8,96.1`;
    const checkIn = { t5: 7005, t20: 2, t4: '+959700000005', t16, t2: 'The last one' };
    postMessage(server, conversation(server, firstAid)!, checkIn);
    await expect.element(page.getByText(checkIn.t2)).toBeVisible();
    const bubble = [...document.querySelectorAll('page-chat .bubble')].at(-1)!;
    const [sender, place, text] = ['.line span', '.link', 'p'].map((part) => {
      const lines = document.createRange();
      lines.selectNodeContents(bubble.querySelector(part)!);
      return lines.getBoundingClientRect();
    });
    expect(place.top).toBeGreaterThanOrEqual(sender.bottom);
    expect(text.top).toBeGreaterThanOrEqual(place.bottom);
  });

  it('learns its roles from the list when a push has opened it, and offers no group action without them', async () => {
    const person = [7005, 7003, 7004].map((syskey) => chatMember({ syskey }));
    const prepare = (server: Sandbox) => server.on('chat/serviceChat/searchChatList1', outOfReach);
    const { server } = await openChat({ channelkey: firstAid, syskey: 7005, t2: 'First Aid', person }, { prepare });
    const menu = vi.spyOn(TestBed.inject(Navigation), 'menu').mockResolvedValue(1);
    const push = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    await page.getByRole('button', { name: 'Group menu' }).click();
    await expect.element(page.getByText("Can't connect right now. [005-176]")).toBeVisible();
    expect(menu).not.toHaveBeenCalled();

    server.restore('chat/serviceChat/searchChatList1');
    await page.getByRole('button', { name: 'Group menu' }).click();
    await expect
      .poll(() => push.mock.calls)
      .toEqual([['CreateSchedulePage', { channelkey: firstAid, isAdmin: false, isInstructor: false }]]);
    expect(menu.mock.lastCall![2]).toEqual({ showTrack: true });
  });

  it('is a group of two for its stored entry when a push has opened it and the list gives no answer', async () => {
    const prepare = (server: Sandbox) => void (conversation(server, lunch)!.members = [7003, 7005]);
    const { server, asked } = await openCollaboration({ prepare });
    server.hold('chat/serviceChat/searchChatList1');
    const person = [7003, 7005].map((syskey) => chatMember({ syskey }));
    const data = { channelkey: lunch, syskey: 7005, t2: 'Ma Su Mon', person };
    await TestBed.inject(Navigation).push('ChatPage', { data });
    await expect.element(page.getByRole('heading', { name: /^Lunch/ })).toBeVisible();
    await sendText('Noodles?');
    await expect.poll(() => asked('sendMessage1')).toMatchObject([{ body: { isGroup: 1, t6: 'Lunch', n20: lunch } }]);
  });
});
