import { TestBed } from '@angular/core/testing';
import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { inboxOf, waitingApprovals } from '@sandbox/company/requests/inbox';
import { overtimeRequests } from '@sandbox/company/requests/overtime';
import { type Sandbox } from '@sandbox/sandbox';
import { addDays, format } from 'date-fns';
import { page } from 'vitest/browser';
import { giveReason, openGroup, openInbox, reasonSetting, showStatus } from '@/testing/approval-inbox';
import { HomeData } from '@/providers/menus/home-data';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import type { ApprovalBundle } from '@/records/requests/approval';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { Language } from '@/providers/texts/language';
import { stayAway } from '@/testing/away';
import { choose } from '@/testing/choose';
import { button, press, says } from '@/testing/controls';
import { administrator, officer } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { answerOnce, outOfReach, sentTo } from '@/testing/servers';

const approveAll = 'serviceApproval/approveAll';
const waiting = (server: Sandbox) => inboxOf(server, server.company.person(officer)!);
const storedCount = () => TestBed.inject(KeyValueStore).get('approvalNotiCount');
const always = { state: true, fromDate: '20000101', todate: '29991231' };

/** More than a screen holds. */
function withManyClaims(server: Sandbox) {
  const [claim] = waiting(server).claimdataset.otList;
  overtimeRequests(server).push(...Array.from({ length: 40 }, (_, place) => ({ ...claim, syskey: 9000 + place })));
}

async function decide(verdict: 'Approve' | 'Reject') {
  await button(new RegExp(`^${verdict}`)).click();
  await button('Yes').click();
}

describe('approval inbox', () => {
  it('rejects the ticked requests with a reason that belongs to that decision alone, and counts anew', async () => {
    const server = await openInbox((server) => server.restore(reasonSetting));
    const count = waitingApprovals(server, server.company.person(officer));
    await expect.poll(storedCount).toBe(count);
    const [kept, rejected] = waiting(server).otdataset.otList;
    await openGroup('Overtime');
    await page.getByRole('checkbox', { name: new RegExp(kept.t6) }).click();
    for (let press = 0; press < 2; press++) await openGroup('Overtime');
    await button('Reject (1)').click();
    await expect.element(page.getByText('Ko Htet Naing', { exact: true })).toBeVisible();
    await button('Yes').click();
    await expect.element(button('Save')).toBeDisabled();
    await expect.element(page.getByPlaceholder('Write reason ...').last()).toHaveFocus();
    await giveReason('cancel');
    await expect.poll(storedCount).toBe(count - 1);
    expect(sentTo(server, approveAll)).toMatchObject([
      { n5: 3, syskey: officer, otdataset: { otList: [{ ...rejected, type: 'Over Time', t17: 'cancel' }] } },
    ]);

    server.on(reasonSetting, () => null);
    const other = page.getByRole('checkbox', { name: new RegExp(kept.t6) });
    await expect.element(other).not.toBeChecked();
    await other.click();
    await decide('Approve');
    await expect.poll(storedCount).toBe(count - 2);
    expect(sentTo(server, approveAll)[1]).not.toHaveProperty('otdataset.otList.0.t17');
  });

  it.each([
    [
      'Claim',
      'claimdataset.otList.0',
      { amount: '6,500', t10: 'taxi-receipt.svg', t3: expect.stringMatching(/^\d{8}$/) },
    ],
    ['Early Out', 'earlydataset.otList.0', { type: 'EarlyOut' }],
    ['Late Arrival', 'latedataset.otList.0', { type: 'LateArrival' }],
    ['Travel', 'travelDataset.dataList.0', { status: 1, t7: 'invitation.svg||ticket.svg||' }],
    ['Incomplete', 'attApprovaldataset.dataList.0', { status: 2, type: 0, userid: 'V-002', locatoinSK: 0 }],
    ['Unregister', 'unregisterdataset.dataList.0', { status: 2, type: 1, locatoinSK: 5001, effectiveDate: '' }],
    ['Dailylog', 'dailydataset.datalist.0', { n1: 1003, n19: 0, t6: expect.stringContaining('<br>') }],
  ])('approves the whole group %s', async (name, path, row) => {
    const server = await openInbox();
    await openGroup(name);
    await decide('Approve');
    await expect.element(page.getByRole('button', { name, exact: true })).toBeVisible();
    const [body] = sentTo(server, approveAll);
    expect(body).toHaveProperty(path, expect.objectContaining(row));
    expect('syskey' in body).toBe(name !== 'Dailylog');
  });

  it('passes leave through the handover notice, and keeps the ticks after a refusal', async () => {
    const server = await openInbox((server) => server.on(approveAll, () => ({ state: false, msgDesc: 'Too late' })));
    await openGroup('Leave');
    await expect.element(page.getByText('3 days of annual leave')).toBeVisible();
    await page.getByRole('checkbox', { name: /Ma Aye Chan/ }).click();
    await button(/^Approve/).click();
    await button('Cancel').click();
    await button(/^Approve/).click();
    await button('Ok').click();
    await button('Yes').click();
    await expect.element(page.getByText('Too late')).toBeVisible();
    const dataList = [1006, 1004].map((empSK) => ({ empSK, n5: 2, domain: 'demo', t8: expect.stringMatching(/^LV/) }));
    expect(sentTo(server, approveAll)).toMatchObject([{ leavedataset: { dataList } }]);
    await expect.element(page.getByRole('checkbox', { name: /Ma Aye Chan/ })).not.toBeChecked();
  });

  it.each([
    ['<html>Bad gateway</html>', /000-201/],
    [{ state: false, msgDesc: 'Session expired' }, 'Session expired'],
  ])('sends nothing without a tick, nor when the setting for reasons reads %j', async (reply, words) => {
    const server = await openInbox((server) => server.on(reasonSetting, () => reply));
    await openGroup('Claim');
    await decide('Approve');
    await expect.element(page.getByText(words)).toBeVisible();
    await page.getByRole('checkbox').click();
    await button(/^Approve/).click();
    await expect.element(page.getByText('Please select data!')).toBeVisible();
    expect(sentTo(server, approveAll)).toEqual([]);
  });

  it('is not held up by a lost decision about another group, nor offers its reason there', async () => {
    const server = await openInbox((server) => server.restore(reasonSetting));
    await openGroup('Claim');
    server.on(approveAll, outOfReach);
    server.on('serviceApproval/rejectcount', outOfReach);
    await decide('Reject');
    await giveReason('No budget for you');
    await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
    server.restore(approveAll);
    await openGroup('Overtime');
    await decide('Reject');
    await expect.element(page.getByPlaceholder('Write reason ...').last()).toHaveValue('');
    await giveReason('Too late');
    await expect.poll(() => sentTo(server, approveAll)).toHaveLength(2);
    expect(sentTo(server, approveAll)[1]).toHaveProperty('otdataset.otList.0.t17', 'Too late');
  });

  it('drops a request at once that was decided on its own screen, also when it gets no further answer', async () => {
    const server = await openInbox((server) =>
      server.on('serviceLeave/checkhandover', () => ({ state: true, msgDesc: ' ' })),
    );
    const { counts } = TestBed.inject(HomeData);
    counts.update((known) => ({ ...known, approvals: 16 }));
    await openGroup('Leave');
    await button(/Ma Aye Chan/).click();
    answerOnce(server, 'serviceApproval/pendingcount');
    await button('Reject').last().click();
    await expect.element(button(/^Leave 2/), { timeout: 4000 }).toBeVisible();
    await expect.element(button(/Ma Aye Chan/)).not.toBeInTheDocument();
    expect(counts().approvals).toBe(15);
    server.restore('serviceApproval/pendingcount');
    await decide('Approve');
    await expect.poll(() => sentTo(server, approveAll)[0]).toHaveProperty('leavedataset.dataList.length', 2);
    await expect.element(page.getByText(/ ~ /)).not.toBeInTheDocument();
  });

  it('decides nothing that its applicant has changed since it was read, be it while a reason is written', async () => {
    const server = await openInbox((server) => server.restore(reasonSetting));
    const changed = page.getByText('The request has changed meanwhile. Please look again.');
    const changeTo = (end: string) => {
      const { syskey } = waiting(server).otdataset.otList[0];
      overtimeRequests(server).find((row) => row.syskey === syskey)!.t9 = end;
    };
    await openGroup('Overtime');
    changeTo('23:00');
    await decide('Approve');
    await expect.element(changed).toBeVisible();
    const reason = page.getByPlaceholder('Write reason ...').last();
    await expect.element(reason).not.toBeInTheDocument();
    await expect.element(button('Approve (2)')).toBeEnabled();

    await decide('Approve');
    await expect.element(reason).toBeVisible();
    changeTo('22:00');
    await giveReason('Needed');
    await expect.element(changed.last()).toBeVisible();
    await expect.element(button('Approve (2)')).toBeEnabled();
    expect(sentTo(server, approveAll)).toEqual([]);

    await decide('Approve');
    await expect.element(reason).toHaveValue('Needed');
    await press('Save');
    await expect.poll(() => sentTo(server, approveAll)).toHaveLength(1);
  });

  it('decides nothing that the server does not take back, and shows journeys to whom no officer is denied', async () => {
    const pending = 'serviceApproval/pendingcount';
    const server = await openInbox((server) => {
      const answer = server.answerTo(pending);
      server.on(pending, (...asked) => {
        const { travelDataset, ...bundle } = answer(...asked) as ApprovalBundle;
        return { ...bundle, travelDataset: { ...travelDataset, m_arlData: [] } };
      });
    });
    await TestBed.inject(Session).update({ ro: undefined });
    await TestBed.inject(Navigation).setRoot('PendingmainPage');
    await openGroup('Travel');
    await button(/^Approve/).click();
    await expect.element(page.getByText('Please select data!')).toBeVisible();
    expect(sentTo(server, approveAll)).toEqual([]);
  });

  it('sends the days only once one was chosen', async () => {
    const server = await openInbox((server) =>
      server.on('serviceChat/getfromdateandtodate', () => ({ state: true, fromDate: '20200311', todate: '20200430' })),
    );
    const asked = () =>
      sentTo(server, 'serviceApproval/rejectcount').map(({ n1, t9, t10 }) => `${n1} ${t9} ${t10}`.trim());
    await showStatus('Rejected');
    await pick('End Date', '2020-04-01');
    await choose('Status', 'Completed');
    TestBed.inject(Events).publish('getPendingData');
    await expect.poll(asked).toEqual(['3', '3 20200311 20200401', '4 20200311 20200401', '4']);
    await page.getByRole('checkbox', { name: 'All' }).click();
    await choose('Status', 'Rejected');
    await expect.poll(() => asked().slice(4)).toEqual(['4', '3']);
    expect(sentTo(server, 'serviceApproval/pendingcount')).toMatchObject([{ n1: 1, t9: '', t10: '' }]);
  });

  it('suggests the days up to today when it was left open overnight, until one is chosen', async () => {
    const server = await openInbox();
    const [tomorrow, aDay] = [addDays(new Date(), 1), 24 * 60];
    await button('Filters').click();
    stayAway(aDay);
    await expect.element(page.getByLabelText('End Date')).toHaveValue(format(tomorrow, 'dd MMM yyyy'));
    await pick('Start Date', '2020-04-01');
    stayAway(aDay);
    await choose('Status', 'Approved');
    await expect
      .poll(() => sentTo(server, 'serviceApproval/rejectcount'))
      .toMatchObject([{ t9: '20200401', t10: format(tomorrow, 'yyyyMMdd') }]);
  });

  it('names the days whose requests show, with its filters closed too, and none that got no answer', async () => {
    const server = await openInbox((server) =>
      server.on('serviceChat/getfromdateandtodate', () => ({ state: true, fromDate: '20200311', todate: '20200430' })),
    );
    const isOf = (days: string) =>
      expect.element(page.getByRole('heading', { name: `Approval ${days}` })).toBeVisible();
    await button('Filters').click();
    await pick('Start Date', '2020-04-30');
    await button('Filters').click();
    await isOf('30/04/2020');

    server.on('serviceApproval/pendingcount', outOfReach);
    await button('Filters').click();
    await pick('Start Date', '2020-04-01');
    await says(/005-213/);
    await isOf('30/04/2020');
    server.restore('serviceApproval/pendingcount');
    await button('Try again').click();
    await isOf('01/04/2020 - 30/04/2020');
  });

  it.each([
    [administrator, 'Approved', 'Travel', ['Reject']],
    [administrator, 'Rejected', 'Claim', ['Approve']],
    [administrator, 'Rejected', 'Travel', []],
    [administrator, 'Approved', 'Dailylog', []],
    [officer, 'Approved', 'Claim', []],
  ])('offers %i on %s %s: %j', async (as, status, group, offered) => {
    await openInbox((server) => server.on('serviceChat/getfromdateandtodate', () => always), as);
    await showStatus(status);
    await openGroup(group);
    await expect.element(button(/ ~ /).first()).toBeVisible();
    const bar = document.querySelectorAll('app-decision-bar ion-button');
    expect([...bar].map(({ textContent }) => textContent.trim().split(' ')[0])).toEqual(offered);
  });

  it('goes by the status of the rows that show when a load fails, and offers to try again', async () => {
    const server = await openInbox((server) => server.on('serviceApproval/rejectcount', outOfReach));
    await openGroup('Claim');
    await button('Filters').click();
    await choose('Status', 'Approved');
    await expect.element(page.getByText(/005-212/)).toBeVisible();
    await expect.element(button(/^Approve/)).toBeVisible();
    server.restore('serviceApproval/rejectcount');
    await button('Try again').click();
    await expect.element(button(/^Approve/)).not.toBeInTheDocument();
    // My Office still counts what waits.
    expect(await storedCount()).toBe(waitingApprovals(server, server.company.person(officer)));
    // A refusal leaves no rows, and would pass for one of what waits.
    server.on('serviceApproval/rejectcount', () => ({ state: false, msgDesc: 'No data found' }));
    await choose('Status', 'Rejected');
    await says('No data found');
    expect(document.querySelector('page-pendingmain ion-header')!.textContent).toContain('Rejected');
  });

  it.each([
    ['unread', outOfReach],
    ['refused', () => ({ state: false, msgDesc: 'Session expired' })],
  ])('hides nothing that waits while the menu is %s, and asks for it again', async (_, answer) => {
    const server = await openInbox((server) => server.on('servicemenu/getSubMenuList1', answer));
    await openGroup('Unregister');
    server.on('servicemenu/getSubMenuList1', () => ({ menuList: [{ t1: 'Leave' }] }));
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(() => document.querySelectorAll('page-pendingmain section')).toHaveLength(1);
  });

  it('hides nothing that waits from whoever comes by a push before the phone has the menu', async () => {
    await openInbox();
    await TestBed.inject(Navigation).setRoot('PendingmainPage');
    await openGroup('Unregister');
  });

  it('has the usual groups without a menu, under their English names in Myanmar too', async () => {
    await openInbox((server) => server.on('servicemenu/getSubMenuList1', () => ({ menuList: '' })));
    await TestBed.inject(Language).setLanguage('myanmar');
    await openGroup('Late Arrival');
    await expect.element(button(/^ထောက်ခံမည်/)).toBeVisible();
    expect(document.querySelectorAll('page-pendingmain section')).toHaveLength(7);
  });

  it('decides all of 500 requests, drawn or not', async () => {
    const server = await openInbox((server) => {
      const [row] = waiting(server).claimdataset.otList;
      overtimeRequests(server).push(...Array.from({ length: 499 }, (_, place) => ({ ...row, syskey: 9000 + place })));
    });
    await openGroup('Claim');
    await decide('Approve');
    await expect.poll(() => sentTo(server, approveAll)[0]).toHaveProperty('claimdataset.otList.length', 500);
  });

  it('tells namesakes apart, also in its question', async () => {
    await openInbox((server) => {
      for (const row of waiting(server).otdataset.otList) row.empName = 'Aung Aung';
    });
    await openGroup('Overtime');
    await expect.element(button(/Aung Aung \(V-004\)/)).toBeVisible();
    await button('Approve (2)').click();
    await expect.element(page.getByText('Aung Aung (V-003), Aung Aung (V-004)')).toBeVisible();
  });

  it('begins a group at its first request, also below a long one and with another status', async () => {
    await openInbox((server) => {
      server.on('serviceApproval/rejectcount', () => waiting(server));
      const [claim] = waiting(server).claimdataset.otList;
      const copies = Array.from({ length: 40 }, (_, place) => ({ ...claim, syskey: 9000 + place }));
      const [late] = waiting(server).latedataset.otList;
      overtimeRequests(server).push(...copies, ...copies.map((copy) => ({ ...late, syskey: copy.syskey + 40 })));
    });
    await openGroup('Claim');
    await openGroup('Late Arrival');
    await expect.element(page.getByRole('checkbox').first()).toBeInViewport();
    await openGroup('Claim');
    await document.querySelector('ion-content')!.scrollToBottom();
    await showStatus('Approved');
    await expect.element(button(/ ~ /).first()).toBeInViewport();
  });

  it('leaves a request where it is read as new ones come above it, of all days again', async () => {
    const server = await openInbox(withManyClaims);
    await button('Filters').click();
    await pick('Start Date', '2020-04-01');
    await expect.element(page.getByRole('heading', { name: /2020/ })).toBeVisible();
    await openGroup('Claim');
    // While it is the last of those drawn, a new one would take its place.
    await expect.element(page.getByRole('checkbox').nth(12)).toBeVisible();
    const read = page.getByRole('checkbox').nth(5).element();
    read.scrollIntoView();
    const { top } = read.getBoundingClientRect();
    const { otList } = waiting(server).claimdataset;
    overtimeRequests(server).unshift({ ...otList[0], syskey: 8999 });
    TestBed.inject(Events).publish('getPendingData');
    await expect.element(button(`Claim ${otList.length + 1}`)).toBeVisible();
    // The browser puts it back with the next frame.
    await expect.poll(() => read.getBoundingClientRect().top).toBeCloseTo(top, 0);
  });

  it('begins at the first request each time that its user narrows it down, widens it or taps a push', async () => {
    await openInbox(withManyClaims);
    await openGroup('Claim');
    await button('Filters').click();
    const first = page.getByRole('checkbox', { name: / ~ / }).first();
    const choices = [
      () => pick('Start Date', '2020-04-01'),
      () => page.getByRole('checkbox', { name: 'All' }).click(),
      () => pick('Start Date', '2020-04-01'),
      // As a tapped push does.
      () => (['getPendingData', 'approvalpush'] as const).forEach((event) => TestBed.inject(Events).publish(event)),
    ];
    for (const choose of choices) {
      await document.querySelector('ion-content')!.scrollToBottom();
      await expect.element(first).not.toBeInViewport();
      await choose();
      await expect.element(first).toBeInViewport();
    }
  });

  it('says nothing over the buttons under a long group', async () => {
    await openInbox(withManyClaims);
    await openGroup('Claim');
    const bar = button(/^Approve/);
    await expect.element(bar).toBeInViewport();
    await TestBed.inject(Overlays).toast('Saved.', 60_000);
    const foot = () => page.getByText('Saved.').element().getBoundingClientRect().bottom;
    await expect.poll(() => bar.element().getBoundingClientRect().top - foot()).toBeGreaterThan(0);
  });

  it('shows a description without its marks, and opens the summary of an applicant', async () => {
    const server = await openInbox((server) => {
      for (const log of dailyLogs(server)) log.t6 = 'A $%call$% to Bago';
    });
    await openGroup('Dailylog');
    await expect.element(page.getByText('A call to Bago').first()).toBeVisible();
    await openGroup('Leave');
    await button('Leave Summary').first().click();
    await expect
      .poll(() => sentTo(server, 'serviceSummary/getleavesummary'))
      .toMatchObject([{ n1: waiting(server).leavedataset.data[0].empSK }]);
  });
});
