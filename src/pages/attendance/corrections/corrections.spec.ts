import { getDebugNode } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { attendance } from '@sandbox/company/attendance/attendance';
import { dayText, today } from '@sandbox/company/days';
import { forgetful } from '@sandbox/company/people';
import { correctionRequests, saveCorrection } from '@sandbox/company/requests/corrections';
import type { Sandbox } from '@sandbox/sandbox';
import { subDays } from 'date-fns';
import { page } from 'vitest/browser';
import { correctionKind } from '@/pages/attendance/corrections/correction-kind';
import { Navigation } from '@/providers/screens/navigation';
import { attApproval } from '@/records/requests/correction';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { employee, officer, openScreen, signIn } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';

const reason = page.getByRole('textbox', { name: /^Reason/ });
const formIsClosed = () => expect.poll(() => document.querySelector('page-unregandincompdetail')).toBeNull();
const withoutPlaces = (server: Sandbox) => server.on('serviceAttendance/getLocation', () => ({ dataList: [] }));

async function pickFirst() {
  await press('Search');
  await page
    .getByText(/^Rank ~/)
    .first()
    .click();
  await expect.poll(() => document.querySelector('app-record-list')).toBeNull();
}

describe('corrections of the attendance', () => {
  it('are saved, updated and deleted for a forgotten time out, which needs no place', async () => {
    const { server } = await openScreen('UnregAndIncompListPage', {}, { as: forgetful, prepare: withoutPlaces });
    await press('New request');
    await press('Save');
    await expect.element(page.getByText('Please click search button to get data')).toBeVisible();
    await pickFirst();
    await press('Save');
    await expect.element(page.getByText('Please enter reason.')).toBeVisible();
    await reason.fill('Forgot');
    await press('Save');
    await formIsClosed();

    const [first] = sentTo(server, 'saveAttApprovalList');
    const yesterday = dayText(subDays(server.now(), 1));
    const { syskey, refNo } = correctionRequests(server)[0];
    expect(first).toEqual({
      ...{ syskey: 0, refNo: '', type: 0, status: 1, appliedDate: today(server), reason: 'Forgot', remark: '' },
      ...{ dateIn: yesterday, timeIn: '8:52 AM', dateOut: null, timeOut: '', inoutType: '', inoutSyskey: 0 },
      ...{ incompleteBatchNo: expect.any(Number), effectiveDate: yesterday, locatoinSK: 0 },
      ...{ empID: 'V-005', empName: 'Ma Su Mon', empSyskey: forgetful, userid: 'V-005', username: 'Ma Su Mon' },
      ...{ domain: 'demo', empSK: forgetful, sessionID: expect.any(String) },
    });

    const row = page.getByText(`${refNo} ~ Ma Su Mon`);
    await row.click();
    await page.getByLabelText('Remark').fill('Left at six');
    await press('Update');
    await formIsClosed();
    expect(sentTo(server, 'saveAttApprovalList')[1]).toEqual({ ...first, syskey, refNo, remark: 'Left at six' });

    await row.click();
    await press('Delete');
    await press('Yes');
    await expect.element(row).not.toBeInTheDocument();
    expect(sentTo(server, 'deleteAttApproval')).toEqual([
      { syskey, empSyskey: forgetful, domain: 'demo', sessionID: expect.any(String) },
    ]);
  });

  it('stand out in their list by the first thing that they tell', () => {
    const withoutTimeIn = attApproval({ status: 1, dateOut: '20260305', timeOut: '5:00 PM' });
    expect(correctionKind.row(withoutTimeIn).main).toBe('Date Out ~ 05/03/2026');
  });

  it('are asked for an unregistered time, approved, and sent back with all that they are about', async () => {
    const prepare = (server: Sandbox) =>
      attendance(server).push({
        ...{ t1: String(employee), t2: '', t3: today(server), t4: '17:00:00', t5: 'Out', t6: '', t9: 'Other' },
        ...{ t8: 'Market|rain', locationSK: '0', n7: '16', n8: '96' },
      });
    const { server } = await openScreen('UnregAndIncompListPage', {}, { prepare });
    const time = attendance(server).at(-1)!;
    await press('New request');
    await choose('Type', 'Unregister');
    await pickFirst();
    await choose('Location', 'Mandalay Store');
    await reason.fill('A visit');
    await press('Save');
    const about = {
      ...{ type: 1, status: 1, empID: 'V-003', empName: 'Ma Aye Chan', empSyskey: employee, locatoinSK: 5004 },
      ...{ inoutType: 'Out', inoutSyskey: attendance(server).length, dateIn: '', dateOut: today(server) },
      ...{ timeIn: '', timeOut: '', effectiveDate: today(server) },
    };
    await expect.poll(() => sentTo(server, 'saveAttApprovalList')).toMatchObject([about]);

    const { syskey, refNo } = correctionRequests(server)[0];
    await expect.element(page.getByText(`${refNo} ~ Ma Aye Chan`)).toBeVisible();
    saveCorrection(server, { syskey, status: 2 }, server.company.person(officer)!);
    expect(time.t8).toBe('Mandalay Store|rain');

    await signIn(server, officer);
    await TestBed.inject(Navigation).setRoot('UnregAndIncompListPage');
    await press('Filters');
    await choose('Requests of', 'Team Members');
    await choose('Type', 'Unregister');
    await page.getByText(`${refNo} ~ Ma Aye Chan`).click();
    await expect.element(page.getByRole('button', { name: 'Search' })).toBeDisabled();
    await expect.element(page.getByRole('button', { name: /^Type/ })).toBeDisabled();
    await reason.fill('Which customer?');
    await press('Save');
    await formIsClosed();
    expect(sentTo(server, 'saveAttApprovalList')[1]).toMatchObject({
      ...about,
      syskey,
      refNo,
      reason: 'Which customer?',
    });
    expect(time.t8).toBe('Market|rain');
  });

  it('are listed under their new type after a change of it, and not left unasked once a record is picked', async () => {
    const prepare = (server: Sandbox) =>
      server.on('serviceAttApproval/getAttApprovalList', () => ({
        dataList: {
          empID: 'V-004',
          empName: 'Ko Htet Naing',
          empSyskey: 1004,
          inoutType: 'Out',
          dateOut: '04/12/2026',
        },
      }));
    await openScreen('UnregAndIncompListPage', {}, { as: 1004, prepare });
    await page.getByText(/Ko Htet Naing/).click();
    await choose('Type', 'Unregister');
    await expect.element(reason).toHaveValue('');
    await choose('Type', 'Incomplete');
    await expect.element(reason).not.toHaveValue('');
    await choose('Type', 'Unregister');
    await pickFirst();
    await press('back');
    await expect.element(page.getByText('Leave without saving?')).toBeVisible();
    await press('No');
    await reason.fill('It was the other one');
    await press('Update');
    await formIsClosed();
    await expect.element(page.getByText('Check In/Out date ~ 04/12/2026')).toBeVisible();
  });

  it('need a place for an unregistered time, and a new pick after a change of type', async () => {
    const { server } = await openScreen('UnregandincompdetailPage', { type: 1 }, { prepare: withoutPlaces });
    await pickFirst();
    await reason.fill('A visit');
    await press('Save');
    await expect.element(page.getByText('Please select location')).toBeVisible();
    await choose('Type', 'Incomplete');
    await expect.element(reason).toHaveValue('');
    await press('Save');
    await expect.element(page.getByText('Please click search button to get data')).toBeVisible();
    expect(sentTo(server, 'saveAttApprovalList')).toEqual([]);
  });

  it.each([
    { of: 'V-003', status: 2, daysAgo: 0, buttons: ['Save'] },
    { of: 'V-003', status: 3, daysAgo: 1, buttons: [] },
    { of: 'V-003', status: 2, daysAgo: undefined, buttons: [] },
    { of: 'V-003', status: 1, daysAgo: 0, buttons: [] },
    { of: 'V-003', status: 4, daysAgo: 0, buttons: [] },
    { of: 'V-002', status: 2, daysAgo: 0, buttons: [] },
    { of: 'V-002', status: 1, daysAgo: 9, buttons: ['Delete', 'Update'] },
  ])('offer V-002 for %o', async ({ of, status, daysAgo, buttons }) => {
    const dateOut = daysAgo === undefined ? '' : dayText(subDays(new Date(), daysAgo));
    const data = attApproval({ syskey: 1, empID: of, status, dateOut });
    await openScreen('UnregandincompdetailPage', { data }, { as: officer });
    await expect.element(reason).toBeVisible();
    const isOffered = (name: string) => page.getByRole('button', { name }).query();
    await expect.poll(() => ['Delete', 'Save', 'Update'].filter(isOffered)).toEqual(buttons);
  });

  it('are listed by type: the rows of the former one go at once, and are never offered as records', async () => {
    const { server } = await openScreen('UnregAndIncompListPage');
    await expect.element(page.getByText('Rejected by V-002_U Zaw Min')).toBeVisible();
    await press('Filters');
    const release = server.hold('serviceAttApproval/searchUnregAttApproval');
    await choose('Type', 'Unregister');
    expect(page.getByText(/~ Ma Aye Chan/).elements()).toEqual([]);
    release();
    expect(sentTo(server, 'searchUnregAttApproval').at(-1)).toMatchObject({ callform: 1, todate: today(server) });

    server.hold('serviceAttApproval/getAttApprovalList');
    await TestBed.inject(Navigation).setRoot('UnregisterPage');
    await expect
      .poll(() => sentTo(server, 'getAttApprovalList'))
      .toMatchObject([{ type: 1, fromdate: '', todate: '' }]);
    expect(page.getByText(/~ Ma Aye Chan/).elements()).toEqual([]);
  });

  it('tell two times in of one day apart by the time of day', async () => {
    const timeIn = (dateIn: string, time: string) => ({ empID: 'V-003', inoutType: 'In', dateIn, timeIn: time });
    const dataList = [
      timeIn('04/12/2026', '1:05 PM'),
      timeIn('04/12/2026', '8:05 AM'),
      timeIn('03/12/2026', '8:10 AM'),
    ];
    const prepare = (server: Sandbox) => server.on('serviceAttApproval/getAttApprovalList', () => ({ dataList }));
    await openScreen('UnregisterPage', {}, { prepare });
    const times = () => page.getByText(/^Time ~/).elements();
    await expect.poll(() => times().map((time) => time.textContent)).toEqual(['Time ~ 1:05 PM', 'Time ~ 8:05 AM']);
  });

  it('can do without their strip of tabs', async () => {
    const { page } = await openScreen('IncomAndUnregTabPage');
    const screen = getDebugNode(document.querySelector('page-incom-and-unreg-tab'))!.componentInstance;
    screen.hideToolbar();
    await expect.element(page.getByText('Save List')).not.toBeVisible();
    screen.showToolbar();
    await expect.element(page.getByText('Save List')).toBeVisible();
  });

  it('have a tab of records, which leads to the picker of its type', async () => {
    const { server } = await openScreen('IncomAndUnregTabPage', {}, { as: forgetful });
    await page.getByText('Rank ~ Accountant').first().click();
    await expect.element(page.getByRole('heading', { name: 'Incomplete' })).toBeVisible();
    await TestBed.inject(Navigation).pop();
    await press('Filters');
    await choose('Type', 'All');
    await expect.element(page.getByText('No result found')).toBeVisible();
    expect(sentTo(server, 'getAttApprovalList').at(-1)).toMatchObject({
      type: 2,
      fromdate: today(server),
      todate: today(server),
    });
  });
});
