import { TestBed } from '@angular/core/testing';
import { dailyLogs, decideDailyLog, saveDailyLog } from '@sandbox/company/attendance/daily-logs';
import { addDays, subDays } from 'date-fns';
import { page } from 'vitest/browser';
import { StagedFiles } from '@/platform/files/staged-files';
import { Outbox } from '@/providers/outbox/outbox';
import { LocalDatabase } from '@/providers/storage/local-database';
import { recordDayOf } from '@/providers/texts/time-texts';
import { dailyLogEntry, entryKinds } from '@/records/attendance/daily-log';
import { drawApp, employee, officer, signIn } from '@/testing/open-screen';
import { failsWith, loseReply, noneInWords, outOfReach, sentTo, serverError } from '@/testing/servers';
import { DailyLogs } from './daily-logs';
import type { EntryBody } from './entry-table';

const save = 'serviceAttendance/saveDailyLog';
const saveAll = 'serviceAttendance/saveDailyLogwithBatch';
const week = 'serviceAttendance/readMyDay';

async function open() {
  const { server } = await drawApp({});
  await signIn(server, employee);
  const logs = TestBed.inject(DailyLogs);
  return {
    server,
    logs,
    run: () => TestBed.inject(Outbox).run(),
    sent: (operation: string) => sentTo(server, operation),
    stored: (text: string) => dailyLogs(server).filter(({ t6 }) => t6.includes(text)),
    /** Lays an entry on the phone, from where it leaves by itself. */
    async write(t6: string, { key, ...more }: EntryBody & { key?: number } = {}) {
      const today = recordDayOf(new Date());
      const body = { t1: today, t2: today, t3: '9:05 AM', t4: '', t6, t17: '', n1: employee, n8: entryKinds.event };
      const id = await logs.box.add({ body: { ...body, ...more }, key });
      logs.box.letGo(id);
      return id;
    },
  };
}

describe('entries that wait on the phone', () => {
  it('leave in one request, and are looked for once its reply is lost', async () => {
    const { server, logs, run, sent, stored, write } = await open();
    await write('Batch one', { t1: recordDayOf(subDays(new Date(), 10)) });
    await write('Batch two');
    loseReply(server, saveAll);
    await run();
    expect(logs.unsent()).toMatchObject([{ standing: 'waiting' }, { standing: 'waiting' }]);
    await run();
    expect([sent(saveAll).length, stored('Batch').length, logs.unsent()]).toEqual([1, 2, []]);
    expect(
      sent(week)
        .map(({ n1 }) => n1)
        .sort(),
    ).toEqual([0, 1, 2]);
  });

  it('are not sent again where an older version has left them without an answer', async () => {
    const { server } = await drawApp({});
    const today = recordDayOf(new Date());
    const entry = { t1: today, t2: today, t3: '9:05 AM', n1: employee, n8: entryKinds.event };
    for (const t6 of ['Older one', 'Older visit']) saveDailyLog(server, { ...entry, t6 });
    const left = [{ t6: 'Older one' }, { t6: 'Older two' }, { t6: 'Older visit', t4: '4:00 PM' }];
    const rows = left.map((fields) => ({ ...entry, ...fields, state: 0, domain: 'demo' }));
    await TestBed.inject(LocalDatabase).insert('dailyLog', rows);
    await signIn(server, employee);
    const logs = TestBed.inject(DailyLogs);
    await logs.box.opened;
    await TestBed.inject(Outbox).run();
    expect(logs.unsent()).toEqual([]);
    const stored = dailyLogs(server).filter(({ t6 }) => t6.startsWith('Older'));
    // The end of what has begun on the server goes there, too.
    expect(stored.map(({ t6, t4 }) => t6 + t4).sort()).toEqual([
      'Older one',
      'Older two',
      'Older visit',
      'Older visit4:00 PM',
    ]);
  });

  it('stand in for those of the server no longer once that has told of them, though the clock was ahead', async () => {
    const { logs, run, write } = await open();
    vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) });
    await write('Tomorrow');
    await run();
    expect(logs.savedSince()).toHaveLength(1);
    vi.useRealTimers();
    expect(logs.savedSince(new Date())).toEqual([]);
  });

  it('say that they are not kept when the phone has no room for their photo', async () => {
    const { server, logs } = await open();
    vi.spyOn(TestBed.inject(StagedFiles), 'save').mockRejectedValue(new DOMException('Full', 'QuotaExceededError'));
    server.on(save, outOfReach);
    const photo = new File(['.'], 'gate.jpg');
    const body = { t1: recordDayOf(new Date()), t17: photo.name };
    await logs.checkIn(body, 408, { named: photo, take: async () => photo });
    await expect.element(page.getByText(/^This phone has no room for it/)).toBeVisible();
    expect(logs.unsent()).toMatchObject([{ standing: 'notKept' }]);
  });

  it('are found in the week before, which has ended on a server whose clock is ahead', async () => {
    const { server, run, sent, write } = await open();
    await write('Sunday night');
    loseReply(server, saveAll);
    await run();
    const answer = server.answerTo(week);
    server.on(week, (body, asked) => answer({ ...body, n1: Number(body['n1']) - 1 }, asked));
    await run();
    expect(sent(saveAll)).toHaveLength(1);
  });

  it('wait while nobody can tell whether they are there', async () => {
    const { server, run, sent, write } = await open();
    await write('Once');
    loseReply(server, saveAll);
    await run();
    for (const answer of [
      outOfReach,
      failsWith(502),
      () => ({ state: false, msgDesc: 'Busy' }),
      () => ({ msgDesc: 'Busy' }),
      () => '<html>',
    ]) {
      server.on(week, answer);
      await run();
    }
    expect(sent(saveAll)).toHaveLength(1);
  });

  it.each([{}, { state: false }, { state: false, msgDesc: 'No record found', dataList1: [] }, noneInWords])(
    'leave again after a lost reply when their week has no entries, told as %j',
    async (none) => {
      const { server, run, stored, write } = await open();
      await write('First day');
      server.on(saveAll, outOfReach);
      await run();
      server.restore(saveAll);
      server.on(week, () => none);
      await run();
      expect(stored('First day')).toHaveLength(1);
    },
  );

  it('leave again after a lost reply in the week after the holidays, for which the server has words alone', async () => {
    const { server, run, stored, write } = await open();
    await write('Back again');
    server.on(saveAll, outOfReach);
    await run();
    server.restore(saveAll);
    const answer = server.answerTo(week);
    server.on(week, (body, asked) => (body['n1'] === 0 ? answer(body, asked) : noneInWords));
    await run();
    expect(stored('Back again')).toHaveLength(1);
  });

  it.each([{ error: 'Down' }, { state: false, msgDesc: 'Busy' }])(
    'wait while the server has %j in place of their week, though it tells the one before',
    async (reply) => {
      const { server, run, sent, write } = await open();
      await write('Once');
      loseReply(server, saveAll);
      await run();
      const answer = server.answerTo(week);
      server.on(week, (body, asked) => (body['n1'] === 0 ? reply : answer(body, asked)));
      await run();
      expect([sent(saveAll).length, sent(save).length]).toEqual([1, 0]);
    },
  );

  it('are not taken for an equal one that is deleted while they are looked for', async () => {
    const { server, logs, run, sent, stored, write } = await open();
    await logs.box.deliver(await write('Twice'));
    const [{ syskey, t1 }] = stored('Twice');
    await write('Twice');
    server.on(saveAll, outOfReach);
    await run();
    server.restore(saveAll);
    const asked = sent(week).length;
    const tell = server.hold(week);
    const running = run();
    await expect.poll(() => sent(week).length).toBeGreaterThan(asked);
    await logs.deleteDaily({ syskey, t1, id: 0 });
    tell();
    await running;
    await run();
    expect([stored('Twice').length, logs.unsent()]).toEqual([1, []]);
  });

  it('go one by one when the server refuses them together, and what it refuses then says why', async () => {
    const { server, logs, run, stored, write } = await open();
    const answer = server.answerTo(save);
    server.on(saveAll, failsWith(403));
    server.on(save, (body, asked) =>
      body['t6'] === 'Bad' ? { state: false, msgDesc: 'Too old.' } : answer(body, asked),
    );
    for (const text of ['Bad', 'Good']) await write(text);
    await run();
    expect([stored('Good').length, logs.unsent()]).toMatchObject([1, [{ standing: 'refused', refusal: 'Too old.' }]]);
    await expect.poll(() => document.querySelector('ion-toast')?.message).toContain('Too old.');
  });

  it('are held up neither by one on which the server breaks down, nor by a week that it cannot tell', async () => {
    const { server, logs, run, sent, stored, write } = await open();
    const breaksDown = (operation: string, isPoisoned: (body: Record<string, unknown>) => boolean) => {
      const answer = server.answerTo(operation);
      server.on(operation, (body, asked) => (isPoisoned(body) ? serverError() : answer(body, asked)));
    };
    for (const operation of [save, saveAll]) breaksDown(operation, (body) => JSON.stringify(body).includes('Poison'));
    for (const text of ['Poison', 'Good one', 'Good two']) await write(text);
    await run();
    await run();
    expect([stored('Good').length, sent(saveAll).length, logs.unsent()]).toMatchObject([2, 1, [{ t6: 'Poison' }]]);

    breaksDown(week, ({ n1 }) => Number(n1) > 1);
    await write('Old', { t1: recordDayOf(subDays(new Date(), 20)) });
    await write('New');
    loseReply(server, saveAll);
    await run();
    await run();
    expect(logs.unsent().map(({ t6 }) => t6)).toEqual(['Poison', 'Old']);
  });

  it('change nothing on which an officer has decided, also on another day', async () => {
    const { server, logs, run, sent, stored, write } = await open();
    const [{ syskey: key, t1 }] = stored('Price list');
    decideDailyLog(server, key, 2, server.company.person(officer)!);
    const day = recordDayOf(subDays(new Date(), 20));
    await write('Another list', { key, t1: day, movedFrom: t1 });
    await run();
    expect(logs.unsent()).toMatchObject([{ syskey: key, refusal: 'This entry has been approved meanwhile.' }]);
    await logs.deleteDaily(dailyLogEntry(logs.unsent()[0]));
    expect([logs.unsent(), stored('Price list').length, sent(saveAll), sent(save)]).toEqual([[], 1, [], []]);
  });

  it.each([
    ['with its words masked', { t6: 'Re$%call$% all' }, { t6: 'Re$%call$% all' }],
    ['with the words as they were', { t6: 'Recall all' }, { t6: 'Re$%call$% all' }],
    ['without the blank at its end', { t6: 'Sold out' }, { t6: 'Sold out ' }],
    ['with lines of its own', { t6: 'One\nTwo', t3: '09:05 am' }, { t6: 'One<br>Two' }],
    ['as it was taken after a 403', { t6: 'Agend$%call$%Create it' }, { t6: 'Agend$%call$%a<br>Create it' }],
  ])('are found %s', async (_, row, written) => {
    const { server, run, sent, write } = await open();
    await write(written.t6);
    loseReply(server, saveAll);
    await run();
    Object.assign(dailyLogs(server)[0], row);
    await run();
    expect(sent(saveAll)).toHaveLength(1);
  });
});
