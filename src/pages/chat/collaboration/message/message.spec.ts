import { TestBed } from '@angular/core/testing';
import {
  conversation,
  conversationsOf,
  listed,
  postMessage,
  unreadMessages,
} from '@sandbox/company/chat/conversations';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { chatChannel } from '@/records/chat/chat';
import { button, press } from '@/testing/controls';
import { conversationNames, openChat, openCollaboration, sendText } from '@/testing/open-chat';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { failOnce, loseReply, outOfReach } from '@/testing/servers';
import { getTransformDate, kindOf, lastMessageOf, marked, picturedIn, titleOf } from './entry';

const readList = 'chat/serviceChat/searchChatList1';
const sendMessage = 'chat/serviceChat/sendMessage1';
const hold = async (name: string) => {
  const options = `[aria-label^="Options of"][aria-label$="${name}"]`;
  (await vi.waitUntil(() => document.querySelector<HTMLElement>(options))).click();
};
const entry = (members: number, fields: object) =>
  chatChannel({ t2: 'A', person: Array(members).fill({ t1: '' }), ...fields });

describe('an entry of the list', () => {
  it.each([
    [2, { group: 0, syskey: 2, n5: 3, t4: 2 }, true],
    [2, { group: 0, syskey: 2, n5: 3, t4: 1 }, false],
    [2, { group: 1, n5: 1, t4: 2 }, true],
    [3, { group: 1, n5: 1, t4: 1 }, false],
    [3, { group: 1, n5: 0, t4: 2 }, false],
  ])('of %i people with %o is unread: %s', (members, fields, noti) => {
    expect(marked(entry(members, { ...fields, t3: 'a<br>b<br>' }), 1)).toMatchObject({ noti, t3: 'ab' });
  });

  it.each([
    [5, { isClassGroup: 1 }, ['large', 'Class:\u00a0A', 'Attendance', 5]],
    [3, { t20: 1 }, ['large', '', '', 3]],
    [2, { group: 1, syskey: 9 }, ['pair', '', '', 2]],
    [2, { syskey: 9, isClassGroup: 1 }, ['direct', 'A', '', 1]],
    [2, { syskey: 9, t20: 1 }, ['direct', '', '', 0]],
    [1, { group: 1, isClassGroup: 1 }, ['single', 'A', '', 1]],
    [1, { group: 0 }, [undefined, 'A', '', 1]],
  ])('of %i people with %o shows as %o', (members, fields, shown) => {
    const one = entry(members, fields);
    expect([kindOf(one), titleOf(one), lastMessageOf(one), picturedIn(one).length]).toEqual(shown);
  });

  it('tells its day', () => {
    expect(['202403051200', '20231331', '2024'].map(getTransformDate)).toEqual(['Mar 05, 2024', '13 31, 2023', '']);
  });
});

describe('the list of conversations', () => {
  it('pages to the last one, and reads them all again when a message comes', async () => {
    const { server, asked } = await openCollaboration();
    const ranges = () => asked('searchChatList1').map(({ body }) => [body['start'], body['end']]);
    const pages = [
      [0, 10],
      [11, 20],
      [18, 27],
    ];
    await scrollToEnd(() => expect(ranges()).toEqual(pages));
    expect(conversationNames()).toHaveLength(conversationsOf(server, 7003).length);
    postMessage(server, conversation(server, 514)!, { t5: 7002, t2: 'Hello' });
    TestBed.inject(Events).publish('change-message');
    await expect.poll(() => conversationNames('.unread')).toEqual(['Key Accounts', 'Ko Htet Naing']);
    expect(ranges()[3]).toEqual([0, 17]);
  });

  it('shows what a slow reading brings, though there is news again meanwhile', async () => {
    const { server } = await openCollaboration();
    postMessage(server, conversation(server, 504)!, { t5: 7002, t2: 'The van is here' });
    const [release] = [server.hold(readList), server.hold(readList)];
    for (let news = 0; news < 2; news++) TestBed.inject(Events).publish('change-message');
    release();
    await expect.element(page.getByText('The van is here')).toBeVisible();
  });

  it('draws no more of them at once than are looked at', async () => {
    const prepare = (server: Sandbox) => {
      const one = listed(server, conversation(server, 504)!, 7003);
      const data = Array.from({ length: 500 }, (_, place) => ({ ...one, channelkey: 9000 + place }));
      server.on(readList, () => ({ data }));
    };
    await openCollaboration({ prepare });
    expect(conversationNames().length).toBeLessThan(100);
  });

  it('tells people apart whose names look the same', async () => {
    const withPerson = (syskey: number, t2: string) => {
      const person = [{ syskey: 7003 }, { syskey, t1: `+95${syskey}` }];
      return { channelkey: syskey, syskey, t2, person };
    };
    const data = [withPerson(7011, 'Aung Aung'), withPerson(7012, 'Aung  Aung'), withPerson(7013, 'Aung Kyaw')];
    await openCollaboration({ prepare: (server: Sandbox) => server.on(readList, () => ({ data })) });
    const rows = () => [...document.querySelectorAll('app-conversation-row')].map((row) => row.textContent);
    await expect.poll(rows).toEqual(['Aung Aung+957011', 'Aung  Aung+957012', 'Aung Kyaw']);
  });

  it('takes an opened conversation out of the unread ones, here and on the server, whatever is on its way', async () => {
    const { server, asked } = await openCollaboration();
    const operations = ['chat/serviceChat/destroyNotiCount', readList, 'chat/serviceChat/getConversationForAll'];
    const answers = operations.map((operation) => server.hold(operation));
    TestBed.inject(Events).publish('change-message');
    await expect.poll(() => asked('searchChatList1')).toHaveLength(2);
    await button(/^Unread/).click();
    await expect.poll(() => unreadMessages(server, server.company.person(1003)!)).toBe(0);
    await expect.element(button('Send')).toBeVisible();
    for (const release of answers) {
      release();
      await new Promise((taken) => setTimeout(taken, 50));
    }
    expect(asked('getConversationForAll')).toHaveLength(1);
    server.hold(readList);
    await TestBed.inject(Navigation).pop();
    expect(conversationNames('.unread')).toEqual([]);
  });

  it('makes up for a message that has come while a menu lay over it', async () => {
    const { server } = await openCollaboration();
    await hold('First Aid Training');
    await expect.element(button('Inactive')).toBeVisible();
    postMessage(server, conversation(server, 504)!, { t5: 7002, t2: 'The van is here' });
    TestBed.inject(Events).publish('change-message');
    await document.querySelector('ion-popover')!.dismiss();
    await expect.element(page.getByText('The van is here')).toBeVisible();
  });

  it('lets every member switch a class, and only the admin delete', async () => {
    const { server } = await openCollaboration();
    expect(document.querySelector('[aria-label="Options of Sales Team"]')).toBeNull();
    await hold('First Aid Training');
    await expect.element(button('Inactive')).toBeVisible();
    await expect.element(button('Delete')).not.toBeInTheDocument();
    await button('Inactive').click();
    await expect.poll(() => conversationNames(':has([aria-label=Inactive])')).toContain('Class: First Aid Training');
    expect(conversation(server, 501)!.isInactive).toBe(true);
  });

  it.each([
    ['and is found to be done', () => undefined],
    ['and could not be looked for', (server: Sandbox) => failOnce(server, readList)],
  ])('takes out a group whose deletion got no answer, %s', async (_, prepare) => {
    const { server } = await openCollaboration();
    loseReply(server, 'chat/serviceChat/deleteGroupForAdmin');
    prepare(server);
    await hold('Lunch');
    await button('Delete').click();
    await button('Yes').click();
    await expect.poll(() => conversationNames()).not.toContain('Lunch');
    expect(conversationNames()).toContain('Sales Team');
  });

  it.each([
    ['are in it by now', () => undefined, 'Ko Htet, Ma Su', '7004,7003,7005,'],
    [
      'were in it, when nobody knows more',
      (server: Sandbox) => server.on(readList, outOfReach),
      'Ko Htet, Ma Su, Daw Khin',
      '7004,7003,7005,7001,',
    ],
    [
      'were in it, while nobody answers',
      (server: Sandbox) => void server.hold(readList),
      'Ko Htet, Ma Su, Daw Khin',
      '7004,7003,7005,7001,',
    ],
  ])('has those told of an unsent message for a group beyond its first page who %s', async (_, meet, names, t6) => {
    const badminton = 518;
    const { server, asked } = await openChat(badminton);
    server.on(sendMessage, outOfReach);
    await sendText('Court 3');
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();
    server.restore(sendMessage);
    conversation(server, badminton)!.members.pop();
    await TestBed.inject(Navigation).setRoot('SupertabsPage');
    await expect.element(page.getByText('Sales Team')).toBeVisible();
    meet(server);
    await page.getByText('Not sent: Court 3').click();
    await expect.element(button(/^Send$/)).toBeEnabled();
    await expect.element(page.getByText(names, { exact: true })).toBeVisible();
    await button('Send again').click();
    await expect.poll(() => asked('sendMsgNoti')).toMatchObject([{ body: { t1: badminton, t6 } }]);
  });

  it('knows by name whom an unsent first message is for', async () => {
    const { server } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' });
    server.on(sendMessage, outOfReach);
    await sendText('Hello');
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();
    await TestBed.inject(Navigation).setRoot('SupertabsPage');
    await page.getByText('Not sent: Hello').click();
    await press('New group');
    await expect.element(page.getByRole('group', { name: 'Select' }).getByText('Ma Su')).toBeVisible();
  });

  it('says where a message was not sent until it has left', async () => {
    const { server } = await openChat(504);
    server.on(sendMessage, outOfReach);
    await sendText('Gate 3');
    await expect.element(page.getByLabelText('Not sent')).toBeVisible();
    server.restore(sendMessage);
    await TestBed.inject(Navigation).setRoot('SupertabsPage');
    await button(/Sales Team.*Not sent/).click();
    await button('Send again').click();
    await expect.element(page.getByLabelText('Not sent')).not.toBeInTheDocument();
    await TestBed.inject(Navigation).pop();
    await expect.element(button(/Sales Team.*Gate 3/)).toBeVisible();
  });

  it('shows what comes, though it was scrolled a little', async () => {
    const { server } = await openCollaboration();
    const content = document.querySelector<HTMLIonContentElement>('page-message ion-content')!;
    const scroller = await content.getScrollElement();
    await page.viewport(360, 400);
    // There is room for it once a few rows are drawn.
    await expect.poll(() => (scroller.scrollTo(0, 30), scroller.scrollTop)).toBe(30);
    postMessage(server, conversation(server, 514)!, { t5: 7002, t2: 'The van is here' });
    TestBed.inject(Events).publish('change-message');
    await expect.element(page.getByText('The van is here')).toBeInViewport();
  });

  it('keeps its rows when there are no others, and a deleted group away whatever was under way', async () => {
    const { server } = await openCollaboration();
    const release = server.hold(readList);
    TestBed.inject(Events).publish('change-message');
    await hold('Lunch');
    await button('Delete').click();
    await button('Yes').click();
    await expect.poll(() => conversationNames()).not.toContain('Lunch');
    expect(conversation(server, 511)).toBeUndefined();
    release();

    for (const answer of [() => ({}), () => ({ state: false }), outOfReach]) {
      server.on(readList, answer);
      await TestBed.inject(Navigation).setRoot('MessagePage');
      await expect.element(page.getByText(/^As of \d/)).toBeVisible();
      expect(conversationNames()).toContain('Sales Team');
      expect(conversationNames()).not.toContain('Lunch');
    }
  });
});
