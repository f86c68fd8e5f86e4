import { TestBed } from '@angular/core/testing';
import { conversation, conversations, listed, startConversation } from '@sandbox/company/chat/conversations';
import { places } from '@sandbox/company/places';
import { type Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Position } from '@/platform/position/position';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { button, press, says } from '@/testing/controls';
import { conversationNames, openChat, openCollaboration } from '@/testing/open-chat';
import { answerOnce, loseReply, outOfReach } from '@/testing/servers';

const [firstAid, englishClass, salesTeam, lunch, donationDay] = [501, 503, 504, 511, 520];

const tick = (name: string) => page.getByRole('checkbox', { name, exact: false }).click();
const isClosed = (screen: string) => expect.poll(() => document.querySelector(screen), { timeout: 3000 }).toBeNull();

describe('choosing participants', () => {
  it('creates a group of the user and those who stay ticked, also after a refusal', async () => {
    const { server, asked } = await openCollaboration();
    await press('New group');
    await tick('Daw Khin San');
    await tick('Daw Khin Thiri');
    await press('Remove Daw Khin San');
    const create = async () => {
      await press('Create Group');
      // A phone's keyboard leaves a blank, which the server drops.
      await page.getByLabelText('Group Name').fill('Picnic ');
      await press('Create Group');
    };
    server.on('chat/serviceChat/groupChat', () => ({ state: false }));
    await create();
    await says('Fail to create group.');
    server.restore('chat/serviceChat/groupChat');
    loseReply(server, 'chat/serviceChat/groupChat');
    await create();
    await says('Group Created Successfully');
    await expect.poll(() => conversationNames()[0]).toBe('Picnic');
    expect(asked('groupChat')[1].body).toMatchObject({
      chatData: [{ syskey: 7003 }, { syskey: 7001, select: true }],
      t17: '',
      t19: 7003,
      t13: 0,
      t20: 1,
      t5: 'demo',
    });
  });

  it('creates a group beside an equal older one, whose answer and look are lost', async () => {
    const [create, list] = ['chat/serviceChat/groupChat', 'chat/serviceChat/searchChatList1'];
    const prepare = (server: Sandbox) =>
      void startConversation(server, { name: 'Picnic', members: [7003, 7001], admin: 7003 });
    const { server } = await openCollaboration({ prepare });
    const picnics = () => conversations(server).filter(({ name }) => name === 'Picnic').length;
    await press('New group');
    await tick('Daw Khin Thiri');
    const submit = async () => {
      await expect.element(button('Create Group')).toBeEnabled();
      await press('Create Group');
      await page.getByLabelText('Group Name').fill('Picnic');
      await press('Create Group');
    };
    server.on(create, outOfReach);
    await submit();
    await says('Not saved.');
    expect(picnics()).toBe(1);
    server.restore(create);
    const answer = server.answerTo(create);
    server.on(create, (...asked) => {
      answer(...asked);
      server.on(create, answer);
      server.on(list, outOfReach);
      return outOfReach();
    });
    await submit();
    await says('It may be saved. Press again to find out.');
    server.restore(list);
    await submit();
    await says('Group Created Successfully');
    expect(picnics()).toBe(2);
  });

  it('makes a group once, also when its user is asked meanwhile whether to leave', async () => {
    const { server, asked } = await openCollaboration();
    await press('New group');
    await tick('Daw Khin San');
    await press('Create Group');
    await page.getByLabelText('Group Name').fill('Picnic');
    const release = server.hold('chat/serviceChat/groupChat');
    await press('Create Group');
    await expect.poll(() => asked('groupChat')).toHaveLength(1);
    void TestBed.inject(Navigation).pop();
    await says('Still sending. Leave all the same?');
    release();
    await isClosed('page-select-participant');
    await says('Group Created Successfully');
  });

  it('sends only the new members, and closes a conversation that has no Collaboration under it', async () => {
    const { asked } = await openChat(salesTeam, {
      prepare: (server) =>
        conversation(server, salesTeam)!.members.push(...Array.from({ length: 40 }, (_, place) => 7005 + place)),
    });
    await press('Group menu', 'Add Members');
    await expect.element(page.getByRole('checkbox', { name: /^Ko Htet Naing/ })).toHaveClass('checkbox-disabled');
    await tick('Daw Khin Thiri');
    // Phones take seconds for the pictures of all members.
    expect(document.querySelectorAll('page-select-participant .strip button')).toHaveLength(21);
    await press('OK');
    await says('Member Added Successfully');
    await isClosed('page-chat');
    expect(asked('groupChat')).toMatchObject([
      { body: { chatData: [{ syskey: 7001 }], t17: salesTeam, t2: 'Sales Team', t19: '7002' } },
    ]);
  });

  it("starts a group from a contact's conversation with that contact", async () => {
    const { asked } = await openChat({ syskey: 7005, t2: 'Ma Su Mon' });
    await press('New group', 'Create Group');
    await page.getByLabelText('Group Name').fill('Two');
    await press('Create Group');
    await expect
      .poll(() => asked('groupChat'))
      .toMatchObject([{ body: { chatData: [{ syskey: 7003 }, { syskey: 7005, name: 'Ma' }], t17: '' } }]);
  });
});

describe("a group's members", () => {
  it.each([
    [[/^Ma Su Mon/, 'Make Instructor'], { instructors: [7001, 7005] }],
    [[/^Ma Su Mon/, 'Remove from Group'], { members: [7003, 7001, 7004] }],
    [[/^Daw Khin Thiri \+/, 'Remove as Instructor'], { instructors: [] }],
    [[/\[Instructor]/, 'Remove from Group'], { members: [7003, 7005, 7004] }],
  ])('are changed by the admin: %s', async (steps, changed) => {
    const { server } = await openChat(englishClass);
    await press('Group menu', 'View Members', ...steps, 'Yes');
    await isClosed('page-chat');
    expect(conversation(server, englishClass)).toMatchObject(changed);
  });

  it('keep their admin, who hears of a change that failed', async () => {
    await openChat(englishClass, { prepare: (server) => server.on('chat/serviceChat/deleteInstructor', outOfReach) });
    await press('Group menu', 'View Members', 'LEAVE GROUP');
    await says("Admin can't leave from group!");
    await press(/\[Instructor]/, 'Remove as Instructor', 'Yes');
    await says("Can't connect right now. [005-347]");
  });

  it('can add each other to the contacts and leave, but remove nobody', async () => {
    const { server, asked } = await openChat(donationDay);
    await press('Group menu', 'View Members', 'Show All participants', /^Ko Nay Lin/);
    await expect.element(button('Add to Contacts')).toBeVisible();
    await expect.element(button('Remove from Group')).not.toBeInTheDocument();
    await press('Add to Contacts');
    await says('Contact Added Successfully');
    await press('LEAVE GROUP', 'Yes');
    await isClosed('page-chat');
    expect(conversation(server, donationDay)!.members).not.toContain(7003);
    expect(asked('deleteGroup')).toHaveLength(1);
  });

  it('have not left while the chat server, which gave no answer, is busy', async () => {
    const { server } = await openChat(donationDay);
    const busy = () => ({ state: false, msgDesc: 'Busy' });
    server.on('chat/serviceChat/deleteGroup', () => {
      for (const operation of ['deleteGroup', 'searchChatList1']) server.on(`chat/serviceChat/${operation}`, busy);
      return outOfReach();
    });
    await press('Group menu', 'View Members', 'LEAVE GROUP', 'Yes');
    await says(/^Can't connect right now/);
  });

  it('get a new admin, after which the former one may leave', async () => {
    const { server } = await openChat(lunch);
    await press('Group menu', 'View Members');
    await says('Ma Aye Chan [Admin]');
    await TestBed.inject(Navigation).push('TransferGroupAdminPage', {
      data: listed(server, conversation(server, lunch)!, 7003),
    });
    await press('Transfer Admin');
    await says('Please choose member to transfer admin role!');
    await page.getByRole('radio', { name: /^Ma Su Mon/ }).click();
    await press('Transfer Admin');
    await says('Ma Su Mon [Admin]');
    await press('LEAVE GROUP');
    await says('Leave the group?');
  });
});

describe("a group's information", () => {
  async function open(key: number, prepare?: (server: Sandbox) => void) {
    const fix = async () => ({ latitude: 16.8, longitude: 96.1234567, accuracy: 5 });
    const opened = await openChat(key, { prepare });
    vi.spyOn(TestBed.inject(Position), 'fix').mockImplementation(fix);
    await press('Group menu', 'Group Information');
    await expect.poll(() => opened.asked('getLocation')).not.toEqual([]);
    return opened;
  }

  it('makes it a class under a new name at a new place, which a second try does not register again', async () => {
    const { server, asked } = await open(lunch, (server) =>
      server.on('chat/serviceChat/updateClassOrOthers', outOfReach),
    );
    await page.getByLabelText('Group Name').fill('Cooking');
    await choose('Type', 'Class');
    await press('Save');
    await says('Please enter location name');
    await says('Please enter distance allowance');
    expect(asked('changeChannelName')).toEqual([]);

    await page.getByLabelText('Location Name').fill('Canteen');
    await choose('Distance Allowance', '0.001');
    await press('Save');
    await says('Failed! Please try again.');
    await expect.element(page.getByText('Saved Group Information')).not.toBeInTheDocument();
    server.restore('chat/serviceChat/updateClassOrOthers');
    await press('Save');
    await says('Saved Group Information');
    await expect.element(page.getByRole('heading', { name: /^Cooking/ })).toBeVisible();
    await press('Attach');
    await expect.element(button('Check in')).toBeVisible();
    expect(asked('saveLocation')).toMatchObject([
      { body: { t1: 'Canteen', n2: '16.8', n3: '96.123457', n4: 0.001, t2: '1' } },
    ]);
    expect(conversation(server, lunch)).toMatchObject({
      name: 'Cooking',
      isClass: true,
      place: { key: 5006, name: 'Canteen', allowance: 0.001 },
    });
  });

  it('changes what the user has changed, and leaves what others have made of the group', async () => {
    const { server, asked } = await open(lunch);
    const group = conversation(server, lunch)!;
    const place = { key: 5003, name: 'Theirs', latitude: 16.8, longitude: 96.1, allowance: 0.002 };
    Object.assign(group, { isClass: true, place });
    await page.getByLabelText('Group Name').fill('Lunch club');
    await press('Save');
    await says('Saved Group Information');
    expect(group).toMatchObject({ name: 'Lunch club', isClass: true, place: { key: 5003, name: 'Theirs' } });

    await press('Group menu', 'Group Information');
    await expect.element(page.getByLabelText('Group Name')).toHaveValue('Lunch club');
    group.name = 'Theirs';
    await choose('Type', '-');
    await press('Save');
    await expect.poll(() => group).toMatchObject({ name: 'Theirs', isClass: false });
    expect(asked('saveGroupNRef')).toMatchObject([{ body: { n4: 1, n9: 5003 } }, { body: { n4: 0, n9: 5003 } }]);
  });

  it('registers its new place once when the answer and the look are lost', async () => {
    const [places, save] = ['serviceAttendance/getLocation', 'serviceAttendance/saveLocation'];
    const { server, asked } = await open(lunch);
    await choose('Type', 'Class');
    await page.getByLabelText('Location Name').fill('Canteen');
    await choose('Distance Allowance', '0.001');
    answerOnce(server, places);
    loseReply(server, save);
    await press('Save');
    await says('It may be saved. Press again to find out.');
    server.restore(places);
    await expect.element(button('Save')).toBeEnabled();
    await press('Save');
    await says('Saved Group Information');
    expect(asked('saveLocation')).toHaveLength(1);
    expect(conversation(server, lunch)!.place).toMatchObject({ key: 5006, name: 'Canteen' });
  });

  it('keeps the key of an unchanged place, and offers the opposite once a class is switched', async () => {
    const { server, asked } = await open(englishClass);
    await choose('Type', 'Active');
    await press('Save');
    await isClosed('page-change-group-name');
    expect(asked('saveGroupNRef')).toMatchObject([
      { body: { syskey: 603, n1: englishClass, n4: 3, n9: 5003, t1: '' } },
    ]);
    expect(conversation(server, englishClass)).toMatchObject({ isClass: true, isInactive: false });
    await press('Group menu', 'Group Information');
    await choose('Type', 'Inactive');
  });

  it('follows a place that has moved once it is chosen again', async () => {
    const { server } = await open(englishClass, (server) => void (places(server)[2].n2 = 16.9));
    await choose('Location', 'Sales Training Room');
    await press('Save');
    await says('Saved Group Information');
    expect(conversation(server, englishClass)!.place).toMatchObject({ key: 5003, latitude: 16.9 });
  });

  it('saves nothing before its place could be read, which would make a second record', async () => {
    const reference = 'serviceAttendance/readGroupNRefByGroup';
    const { server, asked } = await openChat(englishClass, { prepare: (server) => server.on(reference, outOfReach) });
    await press('Group menu', 'Group Information');
    await expect.element(button('Save')).toBeDisabled();
    server.restore(reference);
    await press('Try again', 'Save');
    await says('Saved Group Information');
    expect(asked('saveLocation')).toEqual([]);
    expect(asked('saveGroupNRef')).toMatchObject([{ body: { syskey: 603, n9: 5003 } }]);
  });

  it('leaves a plain group without a place, and one without an admin to its members', async () => {
    const { server, asked } = await open(lunch, (server) => (conversation(server, lunch)!.admin = 0));
    await page.getByLabelText('Group Name').fill('Lunch club');
    await press('Save');
    await says('Saved Group Information');
    expect(conversation(server, lunch)!.name).toBe('Lunch club');
    expect([asked('saveLocation'), asked('saveGroupNRef')]).toEqual([[], []]);
  });

  it('gives a plain group a place where the tenant has registered none', async () => {
    const { server } = await open(lunch, (server) => server.on('serviceAttendance/getLocation', () => ({})));
    await choose('Location', 'Other');
    await page.getByLabelText('Location Name').fill('Canteen');
    await choose('Distance Allowance', '0.001');
    await press('Save');
    await says('Saved Group Information');
    expect(conversation(server, lunch)!.place).toMatchObject({ name: 'Canteen' });
  });

  it('changes no other group whose conversation is open too', async () => {
    const { server } = await openChat(lunch);
    const data = listed(server, conversation(server, englishClass)!, 7003);
    await TestBed.inject(Navigation).push('ChatPage', { data });
    await press('Group menu', 'Group Information');
    await page.getByLabelText('Group Name').fill('English');
    await press('Save');
    await expect.element(page.getByRole('heading', { name: /^English/ })).toBeVisible();
    await TestBed.inject(Navigation).pop();
    await expect.element(page.getByRole('heading', { name: /^Lunch/ })).toBeVisible();
  });

  it('is only shown to a plain member', async () => {
    await open(firstAid);
    await expect.element(page.getByLabelText('Group Name')).toBeDisabled();
    await expect.element(button('Save')).toBeDisabled();
  });
});
