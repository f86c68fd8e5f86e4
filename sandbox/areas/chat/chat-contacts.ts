/*
 * Decides whom an employee can write to in chat and lets them add contacts by phone number.
 * Accounts are the employees already on chat together with the partners, and are put together anew
 * at each request. The last two partners stay hidden until their key is in the employee's own list
 * in `added`. A second pair of operations searches all employees, whether they are on chat or not.
 */
import type { ChatContact } from '../../../src/records/chat/chat.ts';
import { chatKey } from '../../company/chat/conversations.ts';
import { partners } from '../../company/chat/partners.ts';
import type { Person } from '../../company/people.ts';
import { type Answer, type Answers, type Body, store, type World } from '../../company/world.ts';

/** The last two partners are nobody's contacts until somebody adds their numbers. */
const strangers = partners.slice(-2);

/** The chat keys that each employee has added to their contacts. */
const added = store(() => new Map<number, number[]>());

/** Who can be written to, and who could be registered for that. */
export function chatContacts(world: World): Answers {
  // Partners are passed on as the same objects, because contactsOf looks them up in `strangers` by
  // identity. Copies would slip through and show the hidden ones to everybody.
  const accounts = () => [...world.company.people.filter(({ isNewToChat }) => !isNewToChat).map(contact), ...partners];
  const contactsOf = ({ empSK }: Person) =>
    accounts()
      .filter((account) => !strangers.includes(account) || added(world).get(empSK)?.includes(account.syskey))
      .sort((one, other) => one.t2.localeCompare(other.t2));

  const add: Answer = ({ t2 }, { person }) => {
    // An address known to the company gives that person's phone. Anything else is read as a
    // number: spaces go and a leading 09 becomes +959, so '09 12 34' turns into '+9591234'.
    const number = world.company.byAddress(t2)?.phone ?? String(t2).replace(/\s/g, '').replace(/^09/, '+959');
    const account = accounts().find(({ t1 }) => t1 === number);
    if (!account) return { state: false, syskey: 0, msgDesc: 'This number is not registered for chat.' };
    // The key is appended without a check for duplicates. That does no harm, since contactsOf
    // filters the accounts and so shows each one once.
    added(world).set(person!.empSK, [...(added(world).get(person!.empSK) ?? []), account.syskey]);
    return { ...account, state: true, msgDesc: '' };
  };
  // People new to chat are included here, unlike in the accounts, and the row holds the user id
  // and phone instead of a chat key.
  const employees = () =>
    world.company.people.map(({ userId, userName, phone, t2 }) => ({ t1: userId, t2: userName, t3: phone, t19: t2 }));

  return {
    'serviceChat/getRegUserContact': (body, { person }) => {
      const contacts = contactsOf(person!);
      return { state: true, data: page(contacts, body), totalCount: contacts.length };
    },
    'serviceChat/searchRegContactByValue': ({ t2: wanted }, { person }) => ({
      state: true,
      data: contactsOf(person!).filter(({ t1, t2 }) => holds(wanted, t1, t2)),
    }),
    'serviceChat/addContactByUser': add,
    'serviceChat/addContactByUser1': add,
    'serviceLogin/getContactList1': (body) => ({
      state: true,
      dataList: page(employees(), body),
      totalCount: employees().length,
    }),
    'serviceLogin/getSearchList': ({ t1: wanted }) => {
      // Finding nobody is reported as a state of false with a message, while the contact search
      // answers true with an empty list.
      const dataList = employees().filter(({ t1, t2, t3 }) => holds(wanted, t1, t2, t3));
      return { state: dataList.length > 0, dataList, msgDesc: dataList.length > 0 ? '' : 'Nobody was found.' };
    },
  };
}

/**
 * The syskey of a contact is the chat key, not the employee's empSK. The object is new at each
 * call, so contacts of employees are to be compared by key.
 */
function contact(person: Person): ChatContact {
  const { phone: t1, userName: t2, position: t10, department: t11, t2: t18 } = person;
  return { syskey: chatKey(person), t1, t2, t10, t11, t18 };
}

/** The rows from `start` to `size`, counted from 1; all of them when none are named. */
function page<R>(all: R[], { start, size }: Body): R[] {
  // `size` is the last row, so start 11 and size 20 give ten rows.
  return size ? all.slice(Number(start) - 1, Number(size)) : all;
}

/**
 * One matching text is enough. Blanks around the wanted text and its case are ignored, and an
 * empty one matches everybody.
 */
function holds(wanted: unknown, ...texts: string[]): boolean {
  return texts.some((text) => text.toLowerCase().includes(String(wanted).trim().toLowerCase()));
}
