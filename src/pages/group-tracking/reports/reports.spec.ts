import { TestBed } from '@angular/core/testing';
import { conversation, listed } from '@sandbox/company/chat/conversations';
import { page } from 'vitest/browser';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { groupCheckIn } from '@/records/chat/group-tracking';
import { stayAway } from '@/testing/away';
import { choose } from '@/testing/choose';
import { press, says } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { outOfReach, sentTo } from '@/testing/servers';
import { getGroupData } from './day-records';
import { mailAddress } from './email-summary/email-summary';

async function openSummary() {
  const { server } = await openScreen('ThemePage');
  const data = listed(server, conversation(server, 501)!, 7003);
  await TestBed.inject(Navigation).push('ChatGroupTrackingReportListPage', { data, gpsys: 501 });
  return server;
}

describe('The summary of a group', () => {
  it('asks for further pages with the range of the first, not with the one that is suggested', async () => {
    const server = await openSummary();
    await scrollToEnd(() => expect(sentTo(server, 'serviceChat/getTrackingRecordCountByRef')).toHaveLength(2));
    expect(sentTo(server, 'serviceChat/getTrackingRecordCountByRef')).toMatchObject([
      { n6: 501, start: 0, size: 15, t2: '', t3: '' },
      { n6: 501, start: 15, size: 25, t2: '', t3: '' },
    ]);
  });

  it('shows a day by verdict, and a map only for a record with a position', async () => {
    const server = await openSummary();
    await page.getByRole('button', { name: /\d{4}/ }).nth(1).click();
    await expect.element(page.getByText(/Participants\s: 3/)).toBeVisible();
    await expect.element(page.getByText(/Valid Checkin\s: 2/)).toBeVisible();
    await page.getByText('Invalid', { exact: true }).click({ force: true });
    const invalid = page.getByRole('tabpanel', { name: 'Invalid' });
    await expect.element(invalid.getByRole('button')).toHaveAccessibleName('Unknown Location, invalid');
    await expect.element(invalid.getByRole('button')).toBeDisabled();

    // Another class was looked at meanwhile.
    await TestBed.inject(KeyValueStore).set('chatData', listed(server, conversation(server, 502)!, 7003));
    await page.getByText('Valid', { exact: true }).click({ force: true });
    const push = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    await page.getByRole('tabpanel', { name: 'Valid', exact: true }).getByRole('button').first().click();
    expect(push).toHaveBeenCalledWith('ShowmapPage', { data: { lat: 16.8256, lng: 96.1291 } });
    expect(new Set(sentTo(server, 'serviceChat/readTrackingRecordByRef').map(({ n6 }) => n6))).toEqual(new Set([501]));
  });

  it('shows everybody with all their check-ins of a day before anybody scrolls', async () => {
    const server = await openSummary();
    const checkIns = ['9:00 AM', '5:00 PM'].flatMap((t13) =>
      [...'ABCDEFGHIJKLMNO'].map((letter) => ({ empName: `Ma ${letter}`, t13, t7: 'Hall', t16: 'valid' })),
    );
    server.on('serviceChat/readTrackingRecordByRef', () => ({ totalCount: 30, datalist: checkIns }));
    await page.getByRole('button', { name: /\d{4}/ }).first().click();
    const members = page.getByRole('tabpanel', { name: 'All' }).getByRole('list');
    await expect.element(members.first()).toHaveTextContent('Ma A5:00 PM Hall 9:00 AM Hall');
  });

  it('tells who has checked in since a day was opened, and keeps that without a word where there is no answer', async () => {
    const server = await openSummary();
    await page.getByRole('button', { name: /\d{4}/ }).first().click();
    await says(/Participants\s: \d/);
    const datalist = [{ empName: 'Ma Late', t13: '9:20 AM', t7: 'Hall', t16: 'valid' }];
    server.on('serviceChat/readTrackingRecordByRef', () => ({ count: 19, totalCount: 18, datalist }));
    stayAway(10);
    await says('Ma Late');
    await says(/Participants\s: 19/);
    await says(/Valid Checkin\s: 18/);

    server.on('serviceChat/readTrackingRecordByRef', outOfReach);
    stayAway(10);
    await says(/^As of/);
    await says('Ma Late');
    await says(/Participants\s: 19/);
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('counts who is in a group though nobody was there, and the server has words for that', async () => {
    const server = await openSummary();
    const none = { state: false, msgDesc: 'No data found', count: 25, totalCount: 0 };
    server.on('serviceChat/readTrackingRecordByRef', () => none);
    await page.getByRole('button', { name: /\d{4}/ }).first().click();
    await says(/Participants\s: 25/);
    await says(/Valid Checkin\s: 0/);
  });

  it('is mailed once the fields are right, and stays when that is refused', async () => {
    const server = await openSummary();
    await press('Mail a summary');
    await press('Send');
    await says('Please fill receiver email.');
    await says('Please fill receiver name.');
    await page.getByRole('textbox', { name: 'Email' }).fill('su@demo');
    await says('Invalid Email Address!');
    // Keyboards put a blank behind an address that they suggest.
    await page.getByRole('textbox', { name: 'Email' }).fill('su@demo.example ');
    await page.getByRole('textbox', { name: 'Name' }).fill('Su');
    await choose('Choose Check in Type', 'Invalid');
    server.on('serviceChat/sendMail', () => ({ state: false }));
    await press('Send');
    await says('Send fail!');
    server.restore('serviceChat/sendMail');
    await press('Send');
    await expect.element(page.getByRole('textbox', { name: 'Email' })).not.toBeInTheDocument();
    expect(sentTo(server, 'serviceChat/sendMail')[1]).toMatchObject({
      t1: 'su@demo.example',
      t2: 'Check In Attendance',
      t5: 'Su',
      t6: 'First Aid Training',
      n1: 501,
      n5: 2,
    });
  });

  it.each([
    ['a.b@x-y.Org', true],
    ['"a b"@[10.0.0.1]', true],
    ['a..b@x.org', false],
    ['a@x.o', false],
    ['a b@x.org', false],
  ])('takes %s as an address: %s', (address, isGood) => {
    expect(mailAddress.test(address)).toBe(isGood);
  });

  it('orders members by their last rows, and their rows backwards', () => {
    const rows = ['A1', 'B1', 'A2', 'C1'].map((t13) => groupCheckIn({ empName: t13[0], t13 }));
    expect(getGroupData(rows).map(({ rows }) => rows.map(({ t13 }) => t13))).toEqual([['B1'], ['A2', 'A1'], ['C1']]);
  });
});
