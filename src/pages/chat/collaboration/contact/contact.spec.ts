import { TestBed } from '@angular/core/testing';
import { type Sandbox } from '@sandbox/sandbox';
import { page, userEvent } from 'vitest/browser';
import { DeviceContacts } from '@/platform/contacts';
import { Dialer } from '@/platform/dialer';
import { Navigation } from '@/providers/screens/navigation';
import { stayAway } from '@/testing/away';
import { button } from '@/testing/controls';
import { openCollaboration, requestsTo, sendText } from '@/testing/open-chat';
import { openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { outOfReach } from '@/testing/servers';

const names = () => [...document.querySelectorAll('app-person-row .name')].map(({ textContent }) => textContent);
const search = (text: string) => page.getByRole('searchbox').fill(text);

describe('the contacts', () => {
  it('come page by page without the user, and are searched by the server', async () => {
    const { server } = await openScreen('ContactPage');
    const asked = requestsTo(server);
    await scrollToEnd(() => expect(asked('getRegUserContact')).toHaveLength(3));
    expect(names()).not.toContain('Ma Aye Chan');
    expect(asked('getRegUserContact').map(({ body }) => [body['start'], body['size']])).toEqual([
      [1, 30],
      [31, 50],
      [51, 70],
    ]);

    await search('');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText('Please, fill data.')).toBeVisible();
    const release = server.hold('serviceChat/searchRegContactByValue');
    await search('su mon');
    await expect.poll(() => asked('searchRegContactByValue')).toHaveLength(1);
    // What is typed is on its way already.
    await userEvent.keyboard('{Enter}');
    release();
    await expect.poll(names).toEqual(['Ma Su Mon']);
    expect(asked('searchRegContactByValue')).toMatchObject([{ body: { syskey: 1003, t2: 'su mon' } }]);
  });

  it('are those of now where the list was left open, for what was searched, and no failure is told', async () => {
    const { server } = await openScreen('ContactPage');
    const operation = 'serviceChat/searchRegContactByValue';
    const finds = (t2: string) => server.on(operation, () => ({ data: [{ syskey: 7005, t2 }] }));
    finds('Ma Su Mon');
    await search('su mon');
    await expect.poll(names).toEqual(['Ma Su Mon']);
    finds('Dr Su Mon');
    stayAway(10);
    await expect.poll(names).toEqual(['Dr Su Mon']);

    server.on(operation, outOfReach);
    stayAway(10);
    await expect.element(page.getByText(/^As of/)).toBeVisible();
    expect(names()).toEqual(['Dr Su Mon']);
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('start a conversation, which stands first in the list that the user comes back to', async () => {
    await openCollaboration();
    await page.getByRole('tab', { name: 'Contacts' }).click({ force: true });
    await search('su mon');
    await button('Options of Ma Su Mon').click();
    await button('Message').click();
    await expect.element(button('Send')).toBeEnabled();
    await sendText('Hello');
    await TestBed.inject(Navigation).pop();
    await expect.element(button(/^Ma Su Mon .* Hello/)).toBeVisible();
  });
});

describe('the ways to a contact', () => {
  it.each([
    ['+959700000005', ['Call', 'Message']],
    ['sumon@demo.example', ['Message']],
  ])('who is registered as %s are %j', async (t1, ways) => {
    const contact = { syskey: 7005, t1, t2: 'Ma Su Mon' };
    const prepare = (server: Sandbox) =>
      server.on('serviceChat/getRegUserContact', () => ({ data: [contact], totalCount: 1 }));
    await openScreen('ContactPage', {}, { prepare });
    await button('Options of Ma Su Mon').click();
    await expect.element(button('Message')).toBeVisible();
    expect([...document.querySelectorAll('app-key-menu ion-item')].map(({ textContent }) => textContent)).toEqual(ways);
  });
});

describe('the contacts with the address book', () => {
  const open = (all: DeviceContacts['all'], dial = vi.fn()) =>
    openScreen(
      'ContactPage',
      {},
      {
        as: 1005,
        providers: [
          { provide: DeviceContacts, useValue: { all } },
          { provide: Dialer, useValue: { dial } },
        ],
      },
    );

  it('list each number once, filter the whole list, and call', async () => {
    const dial = vi.fn();
    const book = [
      { name: 'Boss', numbers: ['09 700 000 002'] },
      { name: 'Aunty', numbers: ['09 420 1', '+95 94201'] },
    ];
    await open(async () => book, dial);
    await expect.poll(() => names().slice(0, 2)).toEqual(['Aunty', 'Daw Khin San']);
    await search('94201');
    await expect.poll(names).toEqual(['Aunty']);
    await search('zaw min');
    await expect.poll(names).toEqual(['U Zaw Min']);
    await search('09 4201');
    await expect.poll(names).toEqual(['Aunty']);
    await button('Call Aunty').click();
    await button('Yes').click();
    await expect.poll(() => dial.mock.calls).toEqual([['+9594201']]);
  });

  it('show when the address book is refused, and take a new number', async () => {
    await open(() => Promise.reject(new Error('refused')));
    const add = async (number: string) => {
      await button('Add contact').click();
      await page.getByLabelText('Mobile Number').fill(number);
      await button('Add').click();
    };
    await expect.poll(names).toContain('Daw Khin San');
    await add('');
    await expect.element(page.getByText('Please enter phone number.')).toBeVisible();
    await add('123');
    await expect.element(page.getByText('This number is not registered for chat.')).toBeVisible();
    await add('+959710000011');
    await scrollToEnd(() => expect(names()).toContain('U Kyi Lwin'));
  });
});

describe("the company's employees", () => {
  it('page to their end, and are registered for chat with their own profile', async () => {
    const { server } = await openScreen('AddGroupPage');
    await scrollToEnd(() => expect(page.getByText('No more data is available!').query()).not.toBeNull());
    await button('Add Ma Yamin').click();
    await button('Yes').click();
    await expect.element(page.getByText('Success')).toBeVisible();
    expect(server.company.person(1045)!.isNewToChat).toBe(false);
    expect(requestsTo(server)('updateProfileforupdate')).toMatchObject([
      { body: { syskey: 7045, t1: '+959700000045', t2: 'Ma Yamin', t3: 'demo', t18: 'yamin.svg' } },
    ]);
  });
});
