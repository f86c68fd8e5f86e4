import assert from 'node:assert/strict';
import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { TestContext } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import type { Person } from './person.ts';
import type { Platform } from './phone-project.ts';
import { signIn, type Stage } from './stage.ts';
import { Handset, until } from './stand-in/handset.ts';

const picture = 'src/assets/p1.jpg';

const fromColleague = {
  id: '2',
  title: 'Ko Htet Naing',
  fields: { notitype: '2', title: 'Ko Htet Naing', t1: '506', t3: '7004', t6: '7004,7003,', t7: ',,' },
};

/** A day with the app on a phone, which refuses, breaks off and fills up now and then. */
export async function phoneDay(day: TestContext, app: Stage, platform: Platform): Promise<void> {
  await using phone = await Handset.with(app, platform);
  const { now } = phone;
  let user: Person;

  let isBroken = false;
  const payslip = () => user.page.getByRole('button', { name: / Ma Aye Chan$/ }).first();

  /**
   * Each step begins at the home screen. No error may show on the way, and no call that the plugins don't know. A failure ends
   * the day, and tells what shows.
   */
  const step = (name: string, act: () => Promise<void>) =>
    day.test(name, { skip: isBroken }, async () => {
      isBroken = true;
      try {
        await user?.goesHome();
        await act();
      } catch (failure) {
        throw new Error(`${(failure as Error).message}\nOn the screen:\n${await user?.sees()}`, { cause: failure });
      }
      assert.deepEqual([...user.errors.splice(0), ...phone.bridge.faults.splice(0)], []);
      isBroken = false;
    });

  const timesInWithPhoto = async (meanwhile = () => Promise.resolve()) => {
    await user.presses('Time In');
    await user.page.getByRole('checkbox', { name: 'Camera' }).click();
    now.chosen.push(picture);
    await meanwhile();
    await user.answers('Time In');
  };
  /** Looks at the photo of the last time in, as its server holds it. */
  const seesPhoto = async () => {
    await user.presses('My Day');
    await user.turnsTo('Time In/Out');
    await user.page
      .getByRole('button', { name: /In [\d:]+ .M$/ })
      .first()
      .click();
    await user.presses('Vantor_TimeIn_Photo');
    await user.page.getByRole('img', { name: 'Photo' }).waitFor();
  };

  await step('the user signs in, and allows neither notifications nor the position', async () => {
    now.refused.add('notifications').add('location');
    user = await phone.start();
    await signIn(user.page, '+959700000003');
    await user.presses('Time In');
    await user.text(/not allowed to use your location/).waitFor();
    now.refused.clear();
  });

  await step('a time in needs the location switched on', async () => {
    now.isLocated = false;
    await user.presses('Time In');
    await user.text(/location of your phone is switched off/).waitFor();
    now.isLocated = true;
  });

  await step('a photo needs the camera', async () => {
    now.refused.add('camera');
    await user.presses('Time In');
    await user.page.getByRole('checkbox', { name: 'Camera' }).click();
    await user.answers('Time In');
    await user.text(/not allowed to use your camera/).waitFor();
    now.refused.clear();
  });

  await step('a phone that wakes up with dead connections asks again, and complains of nothing', async () => {
    await phone.show(false);
    now.deadConnections = 2;
    await phone.show(true);
    await until(() => now.deadConnections === 0, 'Nothing is asked');
    await setTimeout(500);
    assert.equal(await user.text(/Can't connect|No connection/).count(), 0);
  });

  await step('the network goes after the photo, and the time in follows when it is back', async () => {
    // Up to Android 10 a phone asks for its storage, which neither photos nor documents need.
    now.refused.add('storage');
    await timesInWithPhoto(() => phone.connect(false));
    await user.text(/not sent yet/).waitFor();
    await phone.connect(true);
    await user.text(/^Timed in/).waitFor();
    await seesPhoto();
    now.refused.clear();
  });

  await step('what the app could not send before it ended goes out after the next start', async () => {
    // The web view hears the networks around, where an older Android phone hears no satellite.
    now.isOlder = platform === 'android';
    await user.page.context().grantPermissions(['geolocation']);
    await user.page.context().setGeolocation(now.position);
    await user.presses('Time Out');
    await user.page.locator('ion-modal').getByText('Head Office, Yangon').waitFor();
    now.isOlder = false;
    await phone.connect(false);
    await user.answers('Time Out');
    await user.text(/not sent yet/).waitFor();
    user = await phone.start();
    await user.text(/not sent yet/).waitFor();
    await phone.connect(true);
    await user.text(/^Timed out/).waitFor();
  });

  await step('an update from an older version goes on with its user, and sends what waits there', async () => {
    const entry = { domain: 'demo', n1: 1003, t1: '20260105', t6: 'Older', t17: 'older.jpg', state: 0 };
    user = await phone.update(entry, picture);
    await user.text('My Office').waitFor();
    await until(() => !phone.remains().includes('zelkPhotos/older.jpg'), 'The photo stays on the phone');
    assert.equal(await user.text('Photo upload failed!').count(), 0);
  });

  if (platform === 'android') {
    await step('a check-in has the photo behind which the phone has ended the app', async () => {
      const office = now.position;
      now.position = { latitude: 16.9, longitude: 96.3 };
      now.isInCamera = true;
      await user.presses('Check In');
      await user.page.getByRole('checkbox', { name: 'Camera' }).click();
      await user.answers('Check In');
      await until(() => phone.remains().includes('Unknown Location'), 'The check-in does not lie on the phone');
      await phone.endBehindCamera(picture);
      now.position = office;
      user = await phone.start();
      await user.text('Checked in successfully').waitFor();
      assert.equal(await user.text('Photo upload failed!').count(), 0);
    });
  }

  await step('what has lost its reply is there all the same, once', async () => {
    await user.presses('My Day');
    await user.page.getByRole('button', { name: 'Event', exact: true }).click();
    await user.page.getByLabel('Details').fill('Counted the boxes');
    now.losesReplyTo = 'saveDailyLog';
    await user.presses('Save');
    await user.page.locator('page-requestdailylognew').waitFor({ state: 'detached' });
    await user.text('Saved.').waitFor();
    // This fails where there are two. Of a busy week the last days are drawn after the others.
    await user.page.locator('page-requestdailylog').getByText('Counted the boxes').waitFor();
  });

  await step('a leave takes a picture from the gallery along', async () => {
    await user.presses('My Office', 'Requests', 'Leave', 'More', 'New request');
    await user.chooses('Leave Type', 'Casual Leave');
    await user.choosesDay('End Date', 4);
    await user.page.getByLabel('Reason').fill('My sister marries');
    // Android's web view draws no HEIC.
    const letter = join(phone.disk, 'Letter 100% #1.heic');
    writeFileSync(letter, platform === 'android' ? '\0\0\0\x18ftypheic' : readFileSync(picture));
    const shown = user.page.getByRole('img', { name: 'Attachment' });
    for (const isOlder of platform === 'android' ? [true, false] : [false]) {
      now.isOlder = isOlder;
      await user.presses('Choose Files');
      now.chosen.push(letter);
      await user.answers('Choose Existing');
      await shown.scrollIntoViewIfNeeded();
      assert.match(await shown.evaluate((image: HTMLImageElement) => image.decode().then(() => image.src)), /^blob:/);
      if (isOlder) await user.presses('Remove');
    }
    await user.presses('Save');
    await user.page
      .getByRole('button', { name: /^submitted .*casual leave/ })
      .first()
      .waitFor();
  });

  await step('the handbook is drawn, and a document of a conversation opens in another app', async () => {
    now.refused.add('storage');
    await user.presses('My Docs', 'Regulations');
    await user.text('Employee Handbook').click();
    await user.page.getByRole('group', { name: 'Page 1', exact: true }).locator('canvas').waitFor();
    await user.goesHome();
    await user.presses('Collaboration');
    await user.text('Sales Team').click();
    await user.presses('price-list.csv');
    await until(() => phone.opened.length > 0, 'No document was opened');
    phone.opened.length = 0;
    now.refused.clear();
    assert.equal(now.storageQuestions, platform === 'android' ? 1 : 0);
  });

  await step('a document goes into a conversation, whatever its name', async () => {
    const plan = join(phone.disk, 'ခွင့် စာ [2] +10%.txt');
    writeFileSync(plan, 'Plan');
    now.chosen.push(plan);
    await user.presses('Collaboration');
    await user.text('Sales Team').click();
    await user.presses('Attach');
    await user.text('Document').click();
    await user.page
      .getByRole('article')
      .filter({ hasText: basename(plan) })
      .getByRole('img', { name: 'Sent', exact: true })
      .waitFor();
  });

  await step('a photo of a conversation goes into the gallery, once the user allows it', async () => {
    now.refused.add('photos');
    await user.presses('Collaboration');
    await user.text('Sales Team').click();
    await user.presses('View photo', 'Save photo');
    await user.text(/not allowed to see your photos/).waitFor();
    now.refused.clear();
    await user.presses('Save photo');
    await user.text('Downloaded Complete!').waitFor();
  });

  if (platform === 'android') {
    await step('a picture from the gallery of an older phone goes into a conversation', async () => {
      now.isOlder = true;
      const photo = join(phone.disk, 'Photo.jpeg');
      copyFileSync(picture, photo);
      now.chosen.push(photo);
      await user.presses('Collaboration');
      await user.text('Sales Team').click();
      await user.presses('Attach');
      await user.text('Gallery').click();
      await user.page.getByRole('article').last().getByRole('img', { name: 'Sent', exact: true }).waitFor();
      now.isOlder = false;
    });
  }

  await step('payslips lie behind the finger, or behind the password', async () => {
    await user.presses('My Finance');
    await payslip().waitFor();
    await user.goesHome();
    now.isRecognised = false;
    await user.presses('My Finance');
    await user.page.getByLabel('Password').fill('zelk123');
    await user.presses('Confirm');
    await payslip().waitFor();
    now.isRecognised = true;
  });

  await step('a phone that knows faces only shows no button for a finger', async () => {
    now.biometry = 'face';
    await user.presses('My Finance');
    await user.page.getByLabel('Password').waitFor();
    assert.equal(await user.page.getByRole('button', { name: 'Fingerprint' }).count(), 0);
    now.biometry = 'finger';
  });

  await step('the scanner needs the camera, and a web address opens outside the app', async () => {
    now.refused.add('camera');
    await user.presses('QR');
    await user.text(/not allowed to use your camera/).waitFor();
    now.refused.clear();
    now.code = 'https://shop.example.org/';
    await user.presses('QR');
    await until(() => phone.opened.includes(now.code!), 'The address was not opened');
  });

  if (platform === 'android') {
    await step('a spoken word opens a screen, once the microphone is allowed', async () => {
      now.refused.add('microphone');
      await user.presses('More', 'Voice');
      await user.text(/not allowed to use your microphone/).waitFor();
      now.refused.clear();
      now.phrases.push('My Finance');
      await user.presses('Voice');
      await payslip().waitFor();
    });
  }

  await step('events of the calendar go into the daily log, once the user allows it', async () => {
    now.refused.add('calendar');
    const end = new Date();
    now.events.push({ title: 'Call with the supplier', start: new Date(end.getTime() - 60_000), end });
    await user.presses('My Day');
    await user.answers('Close');
    await user.goesHome();
    now.refused.clear();
    await user.presses('My Day');
    await user.text(/call with the supplier/i).waitFor();
  });

  await step('a push counts once in front, and opens its conversation when it is tapped', async () => {
    const before = now.badge;
    phone.receive({ id: '1', title: 'U Zaw Min', fields: { notitype: '4' } });
    await until(() => now.badge === before + 1, 'The push does not count');
    await phone.show(false);
    phone.tap(fromColleague);
    await phone.show(true);
    await user.text('See you at the gate at nine.').waitFor();
  });

  await step('a tap on a push starts the app with its conversation', async () => {
    await phone.end();
    phone.tap({ ...fromColleague, id: '3' });
    user = await phone.start();
    await user.text('See you at the gate at nine.').waitFor();
  });

  if (platform === 'android') {
    await step('the back button closes what is open, then the screen, and at last leaves the app', async () => {
      await user.presses('Collaboration');
      await user.text('Sales Team').click();
      await user.presses('Attach');
      await phone.back();
      await user.text('Document').waitFor({ state: 'hidden' });
      await user.goesHome(() => phone.back());
      await user.presses('My Office', 'Requests', 'Leave', 'More');
      await phone.back();
      await user.text('New request').waitFor({ state: 'hidden' });
      await user.presses('Filters');
      await phone.back();
      await user.isAskedNothing();
      await user.goesHome(() => phone.back());
      await phone.back();
      await until(() => !now.isInFront, 'The app stays in front');
    });
  }

  await step('a time in and its photo go out from a full phone', async () => {
    now.hasRoom = false;
    await timesInWithPhoto();
    await user.text(/^Timed in/).waitFor();
    await seesPhoto();
    now.hasRoom = true;
  });

  await step('nothing of the user is left after a sign-out without a network', async () => {
    // The phone has ended the app in the middle of an upload.
    const cut = join(phone.disk, platform === 'ios' ? 'Library/Caches' : 'cache', 'upload-0.5');
    mkdirSync(cut);
    copyFileSync(picture, join(cut, 'photo.jpg'));
    await phone.connect(false);
    await user.presses('Settings');
    await user.text('Logout demo').click();
    await user.answers('Yes');
    await user.page.getByLabel('Enter Email/Mobile').waitFor();
    await until(() => !/Aye Chan|959700000003|sessionID|[.](jpg|pdf)/i.test(phone.remains()), phone.remains());
    await phone.connect(true);
  });

  await step('the next user has the phone book among the contacts, once it is allowed', async () => {
    now.contacts.push({ name: 'Aunty May', number: '09 420 111 222' });
    now.refused.add('contacts');
    await signIn(user.page, '+959700000005');
    await until(() => phone.remains().includes('token-2'), 'Pushes go where those of the former user went');
    await user.presses('Collaboration');
    await user.turnsTo('Contacts');
    await user.text('Daw Khin Thiri').waitFor();
    assert.equal(await user.text('Aunty May').count(), 0);
    await user.goesHome();
    now.refused.clear();
    await user.presses('Collaboration');
    await user.turnsTo('Contacts');
    await user.text('Aunty May').waitFor();
  });

  if (platform === 'android') {
    await step(
      'the page grows with the letters that the user wants, and the web view enlarges none by itself',
      async () => {
        now.letters = 1.5;
        user = await phone.start();
        await user.text('My Office').waitFor();
        const size = await user.page.evaluate(() => getComputedStyle(document.documentElement).fontSize);
        assert.deepEqual({ size, textZoom: now.textZoom }, { size: '24px', textZoom: 1 });
      },
    );

    await step('a web view that is too old says what to update', async () => {
      user = await phone.start({ isOld: true });
      await user.text('Your phone needs an update').waitFor();
    });
  }
}
