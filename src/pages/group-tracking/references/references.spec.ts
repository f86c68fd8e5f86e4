import { schedules } from '@sandbox/areas/group-tracking/references';
import { jobs } from '@sandbox/company/references';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { referenceSchedule } from '@/records/chat/group-tracking';
import { choose } from '@/testing/choose';
import { press, says } from '@/testing/controls';
import { administrator, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { answerOnce, loseReply, sentTo, serverError } from '@/testing/servers';
import { periodFields, periodOf } from './schedule/period';

const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text);

/** Adds a schedule whose answer gets lost, and so does the first look for it. */
async function addUnheard(server: Sandbox): Promise<void> {
  const search = 'serviceSchedule/searchSchedule';
  await press('Add');
  await choose('Ref', 'REF-112');
  answerOnce(server, search);
  loseReply(server, 'serviceSchedule/saveSchedule');
  await press('OK');
  await says('It may be saved. Press again to find out.');
  server.restore(search);
}

describe('References and their schedules', () => {
  it.each([
    ['CreatejobListPage', 'serviceJob/searchJob', 12, { current: 11, size: 20 }],
    ['SchedulelistPage', 'serviceSchedule/searchSchedule', 11, { current: 2, size: 10 }],
  ] as const)('%s pages in its own way', async (screen, operation, rows, pager) => {
    const { server } = await openScreen(screen, {}, { as: administrator });
    await says('REF-111');
    await scrollToEnd(() => expect(document.querySelectorAll('ion-list h2')).toHaveLength(rows));
    expect(sentTo(server, operation)).toMatchObject([{ pager: { current: 1, size: 10 } }, { pager }]);
  });

  it('keeps the key of a reference through a refused update, and is inactive after its deletion', async () => {
    const { server } = await openScreen('CreatejobListPage', {}, { as: administrator });
    await press('Add');
    await press('OK');
    await says('Please Enter Job ID');
    await says('Please Enter Description');
    await type('Ref ID', 'NEW');
    await type('Description', 'Audit');
    await press('OK');
    await type('Ref ID', 'REF-101');
    await press('Update');
    await says('This Ref ID exists already.');
    await type('Ref ID', 'NEWER');
    await press('Update');
    await expect.poll(() => sentTo(server, 'serviceAttendance/getLocation')).toHaveLength(2);
    expect(sentTo(server, 'serviceJob/saveJob')).toMatchObject([
      { syskey: 0, t3: '' },
      { syskey: 9113 },
      { syskey: 9113 },
    ]);

    await press('Delete');
    await press('Yes');
    await expect
      .poll(() =>
        sentTo(server, 'serviceJob/searchJob').filter(({ pager }) => JSON.stringify(pager).endsWith(':1,"size":10}')),
      )
      .toHaveLength(5);
    await expect.element(page.getByRole('button', { name: 'Update' })).toBeDisabled();
    await expect.poll(() => document.querySelector('page-create-job'), { timeout: 6000 }).toBeNull();
    await expect.element(page.getByText('NEWER')).not.toBeInTheDocument();
  });

  it('makes a reference once though the answer is lost, and changes it then', async () => {
    const { server } = await openScreen('CreatejobListPage', {}, { as: administrator });
    await press('Add');
    await type('Ref ID', 'ONCE');
    await type('Description', 'Audit');
    answerOnce(server, 'serviceJob/searchJob');
    loseReply(server, 'serviceJob/saveJob');
    await press('OK');
    await says('It may be saved. Press again to find out.');
    server.restore('serviceJob/searchJob');
    await type('Description', 'Yearly audit');
    await press('OK');
    await says('Saved, but your last changes are not in it yet.');
    await press('back');
    await says('Leave without saving?');
    await press('No');
    await press('Update');
    await expect.poll(() => sentTo(server, 'serviceJob/saveJob')).toMatchObject([{ syskey: 0 }, { syskey: 9113 }]);
    expect(jobs(server).filter(({ t1 }) => t1 === 'ONCE')).toMatchObject([{ syskey: 9113, t2: 'Yearly audit' }]);
  });

  it('changes a reference as it is now, whoever has changed it meanwhile, and says that it is gone', async () => {
    const { server } = await openScreen('CreatejobListPage', {}, { as: administrator });
    await page.getByText('REF-111').click();
    const job = jobs(server).find(({ t1 }) => t1 === 'REF-111')!;
    Object.assign(job, { t2: 'Theirs', t3: 'P-9' });
    await type('Ref ID', 'REF-X');
    await press('Update');
    await expect.poll(() => job).toMatchObject({ t1: 'REF-X', t2: 'Theirs', t3: 'P-9' });
    await type('Project ID', 'P-10');
    await press('Update');
    await expect.poll(() => job).toMatchObject({ t1: 'REF-X', t2: 'Theirs', t3: 'P-10' });

    jobs(server).splice(jobs(server).indexOf(job), 1);
    await press('Update');
    await says('Not saved: it is no longer there.');
    expect(sentTo(server, 'serviceJob/saveJob')).toHaveLength(2);
  });

  it('lists a reference no more that somebody else has deleted', async () => {
    const { server } = await openScreen('CreatejobListPage', {}, { as: administrator });
    await page.getByText('REF-111').click();
    jobs(server).splice(0, jobs(server).length, ...jobs(server).filter(({ t1 }) => t1 !== 'REF-111'));
    await press('Delete');
    await press('Yes');
    await says('This record is gone.');
    await expect.element(page.getByText('REF-112')).toBeVisible();
    await expect.element(page.getByText('REF-111')).not.toBeInTheDocument();
  });

  it('takes back a change that has arrived without an answer, and nothing that a colleague has changed since', async () => {
    const { server } = await openScreen('CreatejobListPage', {}, { as: administrator });
    await page.getByText('REF-111').click();
    const job = jobs(server).find(({ t1 }) => t1 === 'REF-111')!;
    const { t2 } = job;
    answerOnce(server, 'serviceJob/searchJob');
    loseReply(server, 'serviceJob/saveJob');
    await type('Description', 'Typed by mistake');
    await press('Update');
    await says('It may be saved. Press again to find out.');
    expect(job.t2).toBe('Typed by mistake');
    job.t3 = 'P-9';
    server.restore('serviceJob/searchJob');
    await type('Description', t2);
    await press('Update');
    await expect.poll(() => job).toMatchObject({ t2, t3: 'P-9' });
  });

  it('saves a schedule once when its answer and the look are lost, beside an equal one', async () => {
    const { server } = await openScreen('SchedulelistPage', {}, { as: administrator });
    await press('Add');
    await choose('Ref', 'REF-112');
    await press('OK');
    await says('Update');
    await press('Cancel');
    const equal = schedules(server).length;

    await addUnheard(server);
    await expect.element(page.getByRole('button', { name: 'OK' })).toBeEnabled();
    await press('OK');
    await says('Update');
    expect(schedules(server)).toHaveLength(equal + 1);
  });

  it('gives a schedule that has arrived without an answer the changes that were made since', async () => {
    const { server } = await openScreen('SchedulelistPage', {}, { as: administrator });
    const others = [...schedules(server)];
    await addUnheard(server);
    await choose('Ref', 'REF-111');
    await pick('End Time', '23:58');
    await press('OK');
    await press('Update');
    await expect.poll(() => schedules(server)[0]).toMatchObject({ t1: 'REF-111', t5: '23:58 PM' });
    expect(schedules(server).slice(1)).toEqual(others);
  });

  it('saves a schedule with a reference and its times in order, also without a place', async () => {
    const { server } = await openScreen('SchedulePage', {}, { as: administrator });
    await pick('Start Time', '14:30');
    await pick('End Time', '00:15');
    await says('Invalid Time');
    await press('OK');
    await says('Please Choose Ref');
    await says('Invalid Date Time');
    await choose('Ref', 'REF-112');
    await pick('Start Date', '2024-03-05');
    await press('OK');
    await says('Update');
    const [sent] = sentTo(server, 'serviceSchedule/saveSchedule');
    expect(sent).toMatchObject({
      t1: 'REF-112',
      n1: 9112,
      t2: '20240305',
      t4: '14:30 PM',
      t5: '00:15 AM',
      n2: administrator,
      n3: 0,
    });
    expect(sent['t6']).toBeUndefined();
  });

  it('changes the period of a schedule whole, beside the reference that a colleague has given it meanwhile', async () => {
    const { server } = await openScreen('SchedulelistPage', {}, { as: administrator });
    await page.getByText('REF-111').click();
    const schedule = schedules(server).find(({ t1 }) => t1 === 'REF-111')!;
    const { t2, t3 } = schedule;
    Object.assign(schedule, { t1: 'REF-112', n1: 9112, t2: '20300101', t3: '20300102' });
    await pick('End Time', '23:45');
    await press('Update');
    await expect.poll(() => schedule).toMatchObject({ t1: 'REF-112', n1: 9112, t2, t3, t5: '23:45 PM' });
  });

  it('offers the references again that could not be read', async () => {
    const jobs = 'serviceJob/getJobComboData';
    const prepare = (server: Sandbox) => server.on(jobs, serverError);
    const { server } = await openScreen('SchedulePage', {}, { as: administrator, prepare });
    await says('Not loaded. Tap to try again.');
    server.restore(jobs);
    await page.getByText('Not loaded. Tap to try again.').click({ force: true });
    await expect.element(page.getByText('Not loaded. Tap to try again.')).not.toBeInTheDocument();
    await choose('Ref', 'REF-112');
  });

  it('keeps the reference and the place of a schedule that are no longer offered', async () => {
    const kept = { syskey: 9401, t1: 'OLD', n1: 5, t4: '09:00 AM', t5: '14:30 PM', t6: 'Old Shop', n3: 6 };
    const sdata = referenceSchedule({ ...kept, t2: '05/03/2024', t3: '06/03/2024' });
    const prepare = (server: Sandbox) => void schedules(server).push({ ...sdata, t2: '20240305', t3: '20240306' });
    const { server } = await openScreen('SchedulePage', { sdata }, { as: administrator, prepare });
    await press('Update');
    await expect
      .poll(() => sentTo(server, 'serviceSchedule/saveSchedule'))
      .toMatchObject([{ ...kept, t2: '20240305', t3: '20240306' }]);
  });

  it.each([
    ['2:30 PM', '14:30 PM'],
    ['12:05 AM', '00:05 AM'],
    ['12:00 PM', '12:00 PM'],
  ])('reads %s and writes %s', (t4, written) => {
    expect(periodFields(periodOf(referenceSchedule({ t4 }))).t4).toBe(written);
  });
});
