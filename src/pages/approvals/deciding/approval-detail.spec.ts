import { TestBed } from '@angular/core/testing';
import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { personalData, profileChanges } from '@sandbox/company/profiles';
import { correctionRequests } from '@sandbox/company/requests/corrections';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { overtimeRequests } from '@sandbox/company/requests/overtime';
import { trainingRequests } from '@sandbox/company/requests/training';
import { travelRequests } from '@sandbox/company/requests/travel';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { giveReason, openGroup, openInbox, reasonSetting, showStatus } from '@/testing/approval-inbox';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { button, windowOpens } from '@/testing/controls';
import { administrator, officer } from '@/testing/open-screen';
import { loseReply, outOfReach, sentTo } from '@/testing/servers';

const saveOvertime = 'serviceOvertime/saveOvertime';
const saveTraining = 'serviceTraining/saveTraining';
const saveTravel = 'serviceTravel/saveTravelRequest';

const field = (label: string) => page.getByLabelText(new RegExp(`^${label}`)).last();
const detail = () => document.querySelector('app-approval-detail');
const hasClosed = () => expect.poll(detail, { timeout: 4000 }).toBeNull();

async function openRow(group: string, row = / ~ /) {
  await openGroup(group);
  await button(row).first().click();
  await expect.poll(detail).not.toBeNull();
  await expect.element(page.getByRole('heading', { name: 'Approval' })).not.toBeInTheDocument();
}

async function openRequest(group: string, prepare?: (server: Sandbox) => void, row?: RegExp) {
  const server = await openInbox(prepare);
  await openRow(group, row);
  return server;
}

async function pickDay(label: string, day: number) {
  await page.getByRole('combobox', { name: label }).last().click();
  const choice = page.getByRole('button', { name: new RegExp(`March ${day}$`) });
  await choice.click();
  await expect.element(choice).not.toBeInTheDocument();
}

describe('approval detail', () => {
  it('sends overtime with a moved end and its new hours, but nothing while the days are out of order', async () => {
    const server = await openRequest('Overtime', (server) => {
      for (const row of overtimeRequests(server))
        Object.assign(row, { t1: '20240312', t2: '20240312', t8: '22:00', t9: '6:05' });
    });
    await pickDay('End Date', 11);
    await expect.element(field('Hour')).toHaveValue('Invalid Date');
    await button('Approve').click();
    await expect.element(page.getByText('Invalid Time')).toBeVisible();
    expect(sentTo(server, saveOvertime)).toEqual([]);

    await pickDay('End Date', 13);
    await expect.element(field('Hour')).toHaveValue('8:05(8.08hrs)');
    await field('Reason').fill('Night shift');
    await button('back').click();
    await expect.element(page.getByText('Leave without saving?')).toBeVisible();
    await button('No').click();
    await button('Approve').click();
    await hasClosed();
    expect(sentTo(server, saveOvertime)).toMatchObject([
      {
        t2: '20240313',
        t5: 'Night shift',
        t7: '8.08',
        t9: '06:05',
        t10: '||',
        n1: 1,
        n4: '',
        n5: 2,
        n8: 1320,
        n9: 365,
      },
    ]);
    await expect.element(button('Overtime 1')).toBeVisible();
  });

  it('decides a claim without hours, and sends its receipt back by name, not by a signed address', async () => {
    const server = await openRequest('Claim', (server) => {
      server.files.photostatus = 2;
      for (const row of overtimeRequests(server)) Object.assign(row, { t7: '', t10: 'taxi-receipt.svg||' });
    });
    await expect.element(page.getByRole('img', { name: 'Attachment' })).toBeInTheDocument();
    await button('Reject').click();
    await expect
      .poll(() => sentTo(server, saveOvertime))
      .toMatchObject([{ t10: 'taxi-receipt.svg||', n1: 23, n2: 6500, n4: 31, n5: 3, parentId: 1003, empSK: officer }]);
  });

  it('takes leave through the handover notice and the reason, and loses nothing of it', async () => {
    const server = await openRequest('Leave', (server) => server.restore(reasonSetting), /Ko Htet Naing/);
    const leave = () => leaveRequests(server).find(({ t12 }) => t12.startsWith('V-006'))!;
    const before = { ...leave() };
    const release = server.hold('serviceApproval/pendingcount');
    await button('Approve').click();
    await expect.element(button('Ok')).toBeVisible();
    // The notice lies over the screen, but its approver has not left.
    release();
    await button('Ok').click();
    await giveReason('Enjoy it');
    await hasClosed();
    const decided = { n5: 2, t11: 'Enjoy it', userid: 'V-002', username: 'U Zaw Min' };
    expect(leave()).toEqual({ ...before, ...decided, t4: expect.any(String), apporveDate: expect.any(String) });
  });

  it.each([
    ['Leave', leaveRequests, 'serviceLeave/saveLeavetaken', { t6: null, n2: '3' }],
    ['Training', trainingRequests, saveTraining, { n1: null }],
    ['Unregister', correctionRequests, 'serviceAttApproval/saveAttApprovalList', { locatoinSK: '5001' }],
  ])('decides on %s with the values that its server sent', async (group, requests, save, loose) => {
    const server = await openRequest(group, (server) => {
      server.on('serviceLeave/checkhandover', () => ({ state: false }));
      for (const row of requests(server)) Object.assign(row, loose);
    });
    await button('Approve').click();
    await expect.poll(() => sentTo(server, save)).toMatchObject([loose]);
  });

  it('keeps what was written of a reason when its window has waited long enough', async () => {
    await openRequest('Late Arrival', (server) => server.restore(reasonSetting));
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    const isOpen = windowOpens();
    await button('Approve').click();
    await isOpen;
    const box = page.getByPlaceholder('Write reason ...').last();
    await box.fill('The bus');
    vi.advanceTimersByTime(90_000);
    await expect.element(page.getByText('Please enter reason.')).toBeVisible();
    await button('Approve').click();
    await expect.element(box).toHaveValue('The bus');
  });

  it('asks and sends nothing more once the approver has left', async () => {
    const server = await openRequest('Early Out');
    const release = server.hold(reasonSetting);
    await button('Approve').click();
    await TestBed.inject(Navigation).pop();
    await hasClosed();
    release();
    await expect.element(page.getByText('Not sent: the screen was closed.')).toBeVisible();
    await openGroup('Claim');
    await expect.element(button(/^CL-/)).toBeVisible();
    expect(sentTo(server, saveOvertime)).toEqual([]);
  });

  it('goes on for an approver who was asked about leaving meanwhile, and stays', async () => {
    const server = await openRequest('Overtime');
    await field('Reason').fill('Night shift');
    const release = server.hold('serviceApproval/pendingcount');
    await button('Approve').click();
    void TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('Leave without saving?')).toBeVisible();
    release();
    await button('No').click();
    await hasClosed();
    expect(sentTo(server, saveOvertime)).toMatchObject([{ t5: 'Night shift' }]);
  });

  it('looks whether a decision without an answer was taken before it sends it again, or another one', async () => {
    const server = await openRequest('Late Arrival');
    loseReply(server, saveOvertime);
    server.on('serviceApproval/rejectcount', outOfReach);
    await button('Approve').click();
    await expect.element(page.getByText(/-206]/)).toBeVisible();
    server.restore('serviceApproval/rejectcount');
    await button('Reject').click();
    await expect.element(page.getByText('Your earlier decision has arrived. Please look again.')).toBeVisible();
    expect(sentTo(server, saveOvertime)).toMatchObject([{ n5: 2 }]);
  });

  it.each([
    ['rejected by another officer', { n5: 3 }],
    ['changed by its applicant', { t5: 'I have overslept' }],
    ['approved by another officer, but not as it was worded here', { n5: 2 }],
  ])('does not repeat a lost decision on a request that was %s meanwhile', async (_, change) => {
    const server = await openRequest('Late Arrival', (server) => server.on(saveOvertime, outOfReach));
    await field('Reason').fill('Once');
    await button('Approve').click();
    await expect.element(page.getByText(/-206]/)).toBeVisible();
    server.restore(saveOvertime);
    for (const row of overtimeRequests(server)) Object.assign(row, change);
    await button('Approve').click();
    await expect.element(page.getByText('The request has changed meanwhile. Please look again.')).toBeVisible();
    expect(sentTo(server, saveOvertime)).toHaveLength(1);
  });

  it('approves no leave that was rejected while its handover notice stood open', async () => {
    const server = await openRequest('Leave', undefined, /Ko Htet Naing/);
    await button('Approve').click();
    await expect.element(button('Ok')).toBeVisible();
    for (const row of leaveRequests(server)) row.n5 = 3;
    await button('Ok').click();
    await hasClosed();
    await expect.element(page.getByText('The request has changed meanwhile. Please look again.')).toBeVisible();
    expect(sentTo(server, 'serviceLeave/saveLeavetaken')).toEqual([]);
  });

  it('keeps destination and photos of a journey whose list is late, and closes after a refusal too', async () => {
    const server = await openRequest('Travel', (server) => {
      server.hold('serviceTravel/getSetupList');
      server.on(saveTravel, () => ({ state: 0, msgDesc: 'No budget' }));
      Object.assign(travelRequests(server)[0], { t2: '4,1,' }).travelDetailList[0].t6 = '2:05 PM';
    });
    await expect.element(field('Mode of Travel')).toHaveValue('By Air,By Ship');
    await button('Approve').click();
    await hasClosed();
    await expect.element(page.getByText('No budget')).toBeVisible();
    expect(sentTo(server, saveTravel)).toMatchObject([
      { status: 2, t2: '1,4,', t7: 'invitation.svg||ticket.svg||', travelDetailList: [{ n2: 44, n3: 450, n4: 845 }] },
    ]);
  });

  it.each([
    ['Incomplete', { type: 0, incompleteBatchNo: expect.any(Number) }],
    ['Unregister', { type: 1, locatoinSK: 5001 }],
  ])('stays open when the decision on %s is refused', async (group, own) => {
    const save = 'serviceAttApproval/saveAttApprovalList';
    const server = await openRequest(group, (server) => server.on(save, () => ({ state: false, msgDesc: 'Locked' })));
    await button('Reject').click();
    await expect.element(page.getByText('Locked')).toBeVisible();
    server.restore(save);
    await button('Approve').click();
    await hasClosed();
    expect(sentTo(server, save)).toMatchObject([3, 2].map((status) => ({ ...own, status, userid: 'V-002' })));
  });

  it('sends the chosen class plan of a training, once a touch has brought the list of plans', async () => {
    const plans = 'serviceClassPlan/readClassPlanList';
    const server = await openRequest('Training', (server) => server.on(plans, outOfReach));
    const missing = button('Class plan, Not loaded. Tap to try again.');
    await expect.element(missing).toBeVisible();
    server.restore(plans);
    await missing.click({ force: true });
    await expect.element(missing).not.toBeInTheDocument();
    await choose('Class plan', 'Negotiation Skills');
    await button('Approve').click();
    await expect
      .poll(() => sentTo(server, saveTraining))
      .toMatchObject([{ n2: 704, t2: 'TC-04', n3: 2, parentid: officer }]);
  });

  it('sends the class plan that a training has when the list of plans is late', async () => {
    const server = await openRequest('Training', (server) => {
      server.hold('serviceClassPlan/readClassPlanList');
      trainingRequests(server)[0].n2 = 705;
    });
    await button('Approve').click();
    await expect.poll(() => sentTo(server, saveTraining)).toMatchObject([{ n2: 705 }]);
  });

  it.each([
    [administrator, 1],
    [officer, 0],
  ])('offers %i %i buttons on an approved training', async (as, buttons) => {
    await openInbox((server) => (trainingRequests(server)[0].n3 = 2), as);
    await showStatus('Approved');
    await openRow('Training');
    expect(detail()!.querySelectorAll('app-decision-bar ion-button')).toHaveLength(buttons);
  });

  it('decides an entry of the daily log without `empSK`, and with its description as it came', async () => {
    const t6 = 'A $%call$%<br>to Bago';
    const server = await openRequest('Dailylog', (server) => dailyLogs(server).forEach((log) => (log.t6 = t6)));
    await expect.element(field('Daily Log')).toHaveValue('A call\nto Bago');
    await expect.element(field('Type')).toHaveValue('Meeting');
    await button('Reject').click();
    await hasClosed();
    const session = { sessionID: expect.any(String), domain: 'demo', fcmtoken: '' };
    expect(sentTo(server, 'serviceAttendance/updateDailyLog')).toEqual([
      { ...session, syskey: expect.any(Number), t6, n1: 1003, n19: 3, n20: officer },
    ]);
  });

  it.each([
    [1014, 'Saved Successfully.', 'No. 7'],
    [1015, "You can't approve/reject your profile request", 'No. 12'],
  ])('stars what a profile change changes, and tells %i "%s"', async (as, said, address) => {
    const server = await openInbox(undefined, as);
    await TestBed.inject(Navigation).push('TaskprofilePage', { data: profileChanges(server)[0], paramstapproval: '1' });
    const starred = () => [...detail()!.querySelectorAll('[slot=label]')].map((label) => label.textContent.trim());
    await expect.poll(starred).toEqual(['Email', 'Address']);
    await button('Approve').click();
    await expect.element(page.getByText(said)).toBeVisible();
    expect(personalData(server).get(1015)!.t6).toContain(address);
  });
});
