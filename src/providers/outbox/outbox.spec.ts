import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { addDays, addHours, addMinutes } from 'date-fns';
import { StagedFiles } from '@/platform/files/staged-files';
import { OpenSqlEngine, type SqlEngine } from '@/platform/storage/sql-database';
import type { Answer, Key } from '@/providers/servers/answers';

import { Refusal } from '@/providers/servers/request-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { LocalDatabase } from '@/providers/storage/local-database';
import { StoredFiles } from '@/providers/storage/stored-files';
import { userData } from '@/records/account/session';
import { databaseInMemory } from '@/testing/database-in-memory';
import type { Box, NewItem } from './box';
import type { Item } from './item';
import type { Kind } from './kind';
import { Outbox } from './outbox';
import { Shelf } from './shelf';

interface Note {
  text: string;
  photo?: string;
}
interface Row extends Note {
  key: number;
}

const lost = new HttpErrorResponse({ status: 0 });
const failure = (status: number) => new HttpErrorResponse({ status, error: '{"message":"No."}' });

/** A server that can't tell a repeat, behind a network that a test decides on. */
class NoteServer {
  rows: Row[] = [];
  photos = new Set<string>();
  calls: string[] = [];
  private top = 0;

  /** What happens to a request: before it arrives, and to its reply. A test puts its own in the place. */
  before = async (_call: string): Promise<unknown> => undefined;
  after = async (_call: string): Promise<unknown> => undefined;

  list = () => this.answer('list', () => this.rows.map((row) => ({ ...row })));

  save = ({ body, key }: Item<Note>) =>
    this.answer<Answer>(`save ${body.text}`, () => {
      if (body.text === 'bad') return { refusal: 'Too old.' };
      const stored = { ...body, key: Number(key ?? ++this.top) };
      this.rows = [...this.rows.filter((row) => row.key !== stored.key), stored];
      return { key: stored.key };
    });

  remove = (key: Key) =>
    this.answer<Answer>(`remove ${key}`, () => {
      this.rows = this.rows.filter((row) => row.key !== key);
      return {};
    });

  upload = (name: string) =>
    this.answer(`upload ${name}`, () => {
      if (name === 'bad.jpg') return { refusal: 'No photo.' };
      this.photos.add(name);
      return {};
    });

  get texts(): string {
    return this.rows
      .map(({ text }) => text)
      .sort()
      .join();
  }

  private async answer<T>(call: string, act: () => T): Promise<T> {
    this.calls.push(call);
    await this.before(call);
    const answer = act();
    await this.after(call);
    return answer;
  }
}

/** Stands between the app and what it does on its phone or asks a server for. */
type Step = <A extends unknown[], T>(act: (...args: A) => Promise<T>) => (...args: A) => Promise<T>;

/** Starts the app on a phone that may have been used before. */
async function start(
  server: NoteServer,
  engine: SqlEngine,
  more: Partial<Kind<Note, Row>> = {},
  photos = new Map<string, File>(),
  step: Step = (act) => act,
) {
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      { provide: OpenSqlEngine, useValue: async () => engine },
      {
        provide: StagedFiles,
        useValue: {
          save: step(async (file: File) => void photos.set(file.name, file)),
          read: step(async (name: string) => photos.get(name)),
          remove: step(async (name: string) => void photos.delete(name)),
        },
      },
      {
        provide: StoredFiles,
        useValue: {
          upload: step(async (_form: string, { name }: File) => server.upload(name)),
          tellFailed: async () => undefined,
          named: (file: File) => new File([file], `${crypto.randomUUID()}.jpg`),
        },
      },
    ],
  });
  await TestBed.inject(Session).signIn(userData({ empSK: 1 }));
  // What gets no answer here finds no network.
  vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockRejectedValue(lost);
  const outbox = TestBed.inject(Outbox);
  const told: string[] = [];
  const box = outbox.open<Note, Row>({
    name: 'message',
    resends: 'alone',
    files: { form: 'checkin' },
    look: server.list,
    send: server.save,
    remove: server.remove,
    keyOf: ({ key }) => key,
    isSame: (row, sent) => row.text === sent.text,
    tell: ({ body }, { refusal }) => told.push(`${body.text}: ${refusal ?? 'saved'}`),
    ...more,
  });
  await outbox.waitingFiles();
  return { outbox, box, told, photos };
}

async function write(box: Box<Note, Row>, text: string, more: Partial<NewItem<Note>> = {}): Promise<number> {
  return box.add({ lane: text, body: { text }, ...more });
}

/** A table of older versions, in which the notes stand too. */
const table: Kind<Note>['table'] = {
  name: 'dailyLog',
  toRow: ({ body }) => ({ t6: body.text }),
  toItem: ({ t6 }) => ({ owner: 'demo/1', lane: 'row', body: { text: t6 ?? '' }, files: [] }),
};

/** Lets the next request of a name fail, before it arrives or after. */
function failNext(server: NoteServer, call: string, when: 'before' | 'after', failure: unknown): void {
  const former = server[when];
  server[when] = async (made) => {
    if (!made.startsWith(call)) return former(made);
    server[when] = former;
    throw failure;
  };
}

describe('the outbox', () => {
  let server: NoteServer;
  let engine: SqlEngine;

  beforeEach(async () => {
    server = new NoteServer();
    engine = await databaseInMemory.useValue();
  });

  it('lays an item and its file on the phone before the first request, from where they leave after a restart', async () => {
    const { box, photos } = await start(server, engine);
    const id = await write(box, 'a', { files: [new File(['x'], 'a.jpg')] });
    expect([server.calls, [...photos.keys()]]).toEqual([[], ['a.jpg']]);
    server.before = async () => {
      const [row] = await TestBed.inject(LocalDatabase).rows('outbox');
      expect(JSON.parse(row.item!)).toMatchObject({ id, body: { text: 'a' } });
    };
    await box.deliver(id);
    expect(server.calls).toEqual(['upload a.jpg', 'save a']);

    await write(box, 'b');
    const { outbox } = await start(server, engine);
    await outbox.run();
    expect(server.texts).toBe('a,b');
  });

  it.each<[failure: unknown, refusal?: string]>([
    [failure(400), 'No.'],
    [failure(403), 'No.'],
    [failure(408)],
    [failure(429)],
    [failure(502)],
    [lost],
    [new Error('A page of HTML')],
  ])('takes %s for a refusal, or for no answer', async (fault, refusal) => {
    const { box } = await start(server, engine);
    const id = await write(box, 'a');
    failNext(server, 'save', 'before', fault);
    const answer = box.deliver(id);
    if (refusal) expect(await answer).toEqual({ refusal });
    else await expect(answer).rejects.toBe(fault);
    expect([box.items()[0].refusal, box.isWaiting()]).toEqual([refusal, !refusal]);
  });

  it.each([
    ['after', ['save a', 'list', 'list']],
    ['before', ['save a', 'list', 'list', 'save a']],
  ] as const)(
    'looks before it sends again what was lost %s it arrived, and waits while it cannot',
    async (when, calls) => {
      const { box } = await start(server, engine);
      const id = await write(box, 'a');
      failNext(server, 'save', when, lost);
      await expect(box.deliver(id)).rejects.toBe(lost);
      const again = await start(server, engine);
      failNext(server, 'list', 'before', lost);
      await again.outbox.run();
      await again.outbox.run();
      expect([server.calls, server.texts, again.told]).toEqual([calls, 'a', ['a: saved']]);
    },
  );

  it('lets a stored record stand for one item only, and for none that was written later', async () => {
    const { box, outbox } = await start(server, engine);
    await box.deliver(await write(box, 'ok', { lane: 'chat' }));
    for (const when of ['before', 'after'] as const) {
      failNext(server, 'save', when, lost);
      await expect(box.deliver(await write(box, 'ok', { lane: 'chat' }))).rejects.toBe(lost);
    }
    await outbox.run();
    expect(server.texts).toBe('ok,ok,ok');
  });

  it('lets a refused item step aside, and what was just made wait for its own lane only', async () => {
    const { box, told } = await start(server, engine);
    const bad = await write(box, 'bad', { lane: 'one' });
    box.letGo(bad);
    const hanging = await write(box, 'slow', { lane: 'other' });
    server.before = async (call) => call === 'save slow' && new Promise(() => undefined);
    void box.deliver(hanging);
    expect(await box.deliver(await write(box, 'good', { lane: 'one' }))).toEqual({ key: 1 });
    expect([told, box.leaving()]).toEqual([['bad: Too old.'], new Set([hanging])]);

    await box.change(bad, { text: 'better' });
    expect(await box.deliver(bad)).toEqual({ key: 2 });
  });

  it('follows a change and a deletion that come while the item is on its way', async () => {
    const { box } = await start(server, engine);
    const [changed, removed, refused] = [await write(box, 'a'), await write(box, 'b'), await write(box, 'bad')];
    server.after = async (call) => {
      if (call === 'save a') await box.change(changed, { text: 'a2' });
      if (call === 'save b') await box.remove(removed);
      if (call === 'save bad') await box.change(refused, { text: 'c' });
    };
    await Promise.all([changed, removed, refused].map((id) => box.deliver(id)));
    expect([server.texts, box.items()]).toEqual(['a2,c', []]);
  });

  it('leaves out a file that is empty or refused, and keeps one that follows its item until it has arrived', async () => {
    const { box } = await start(server, engine);
    const files = [new File([], 'empty.jpg'), new File(['x'], 'bad.jpg'), new File(['x'], 'refused.jpg')];
    const id = await write(box, 'a', { files, body: { text: 'a', photo: 'refused.jpg' } });
    failNext(server, 'upload refused.jpg', 'before', failure(413));
    await box.deliver(id);
    expect([server.calls, server.rows]).toEqual([
      ['upload bad.jpg', 'upload refused.jpg', 'save a'],
      [{ key: 1, text: 'a', photo: '' }],
    ]);

    const following = await start(server, engine, { files: { form: 'timein', follow: true } });
    const time = await write(following.box, 'b', { files: [new File(['x'], 'b.jpg')] });
    await following.box.deliver(time);
    expect(server.calls.slice(3)).toEqual(['save b']);
    await following.outbox.run();
    following.box.letGo(await write(following.box, 'c', { files: [new File(['x'], 'c.jpg')] }));
    failNext(server, 'upload c.jpg', 'before', failure(500));
    await following.outbox.run();
    expect(following.told.at(-1)).toBe('c: saved');
    await following.outbox.run();
    expect(server.calls.slice(4)).toEqual(['upload b.jpg', 'list', 'save c', 'upload c.jpg', 'upload c.jpg']);
  });

  it('lets nothing wait for a file that follows what is there', async () => {
    const { box } = await start(server, engine, { files: { form: 'timein', follow: true } });
    const lane = 'times';
    await box.deliver(await write(box, 'in', { lane, files: [new File(['x'], 'in.jpg')] }));
    let release = () => undefined as void;
    server.before = (call) =>
      call === 'upload in.jpg' ? new Promise<void>((end) => (release = end)) : Promise.resolve();
    const sending = box.run();
    await vi.waitUntil(() => server.calls.includes('upload in.jpg'));
    await box.runItems();
    await box.deliver(await write(box, 'out', { lane }));
    expect(server.calls).toEqual(['save in', 'upload in.jpg', 'save out']);
    release();
    await sending;
    expect(box.items()).toEqual([]);
  });

  it('names the files that stand in an item itself, each the same whenever the item comes again', async () => {
    const { box, photos } = await start(server, engine);
    const [mine, other] = ['mine', 'other'].map((content) => new File([content], 'photo.jpg'));
    const id = await box.add({ body: { text: 'bad', photo: mine } });
    await box.deliver(await box.add({ body: { text: 'b', photo: other } }));
    await box.deliver(id);
    await box.change(id, { text: 'a', photo: mine });
    expect(await photos.get(box.find(id)!.body.photo!)?.text()).toBe('mine');
    await box.deliver(id);
    const names = server.rows.map(({ photo }) => photo);
    const uploads = server.calls.filter((call) => call.startsWith('upload'));
    expect([new Set(names).size, uploads]).toEqual([2, [names[0], names[1], names[1]].map((name) => `upload ${name}`)]);
  });

  it('sends a change once that is made while a photo follows', async () => {
    const { box } = await start(server, engine, { files: { form: 'timein', follow: true } });
    const held = new Map<string, () => void>();
    server.before = (call) =>
      /^(upload|save a2)/.test(call) ? new Promise<void>((end) => held.set(call, end)) : Promise.resolve();
    const id = await write(box, 'a', { files: [new File(['x'], 'a.jpg')] });
    await box.deliver(id);
    await vi.waitUntil(() => held.has('upload a.jpg'));
    await box.change(id, { text: 'a2' });
    const change = box.deliver(id);
    await vi.waitUntil(() => held.has('save a2'));
    // The photo arrives while the change is on its way.
    held.get('upload a.jpg')!();
    await vi.waitUntil(() => box.find(id)?.files.length === 0);
    await new Promise((later) => setTimeout(later, 50));
    held.get('save a2')!();
    await change;
    expect([server.calls, server.texts]).toEqual([['save a', 'upload a.jpg', 'save a2'], 'a2']);
  });

  it('does not take the row of an equal item for one that never arrived', async () => {
    const arrived = vi.fn();
    const { box } = await start(server, engine, { resends: 'asked', arrived });
    const [first, second] = [await write(box, 'a'), await write(box, 'a')];
    failNext(server, 'save', 'before', lost);
    server.after = async (call) => {
      // The second one does not leave before the first was looked for, and shows before it has its answer.
      if (call === 'list') expect([...box.leaving()]).toEqual([first]);
      else await box.settle(server.rows);
    };
    const outcomes = await Promise.allSettled([first, second].map((id) => box.deliverAndLook(id)));
    expect(outcomes).toMatchObject([{ reason: lost }, { value: { key: 1 } }]);
    expect([server.texts, box.items().map(({ id }) => id), arrived.mock.calls.length]).toEqual(['a', [first], 1]);
  });

  it('gives a row to neither of two equal items that are on their way', async () => {
    const { box, outbox } = await start(server, engine);
    const [first, second] = [await write(box, 'a', { lane: 'one' }), await write(box, 'a', { lane: 'other' })];
    let lose = () => undefined as void;
    server.before = () => new Promise((_, fail) => (lose = () => fail(lost)));
    const failed = expect(box.deliver(first)).rejects.toBe(lost);
    await vi.waitUntil(() => server.calls.length === 1);
    server.before = async () => undefined;
    server.after = async () => {
      server.after = async () => undefined;
      await box.settle(server.rows);
      lose();
    };
    await Promise.all([failed, box.deliver(second)]);
    await outbox.run();
    expect([server.texts, box.items()]).toEqual(['a,a', []]);
  });

  it("leaves each row to one of some equal items, though an answer tells that it is another one's", async () => {
    const { box, outbox } = await start(server, engine);
    const [first, second, third] = await Promise.all(['one', 'two', 'three'].map((lane) => write(box, 'a', { lane })));
    let tell = () => undefined as void;
    server.after = () => new Promise((end) => (tell = () => end(undefined)));
    const late = box.deliver(first);
    await vi.waitUntil(() => server.rows.length === 1);
    server.after = async () => undefined;
    failNext(server, 'save', 'after', lost);
    await expect(box.deliver(second)).rejects.toBe(lost);
    await box.settle(server.rows.toReversed());
    tell();
    await late;
    failNext(server, 'save', 'before', lost);
    await expect(box.deliver(third)).rejects.toBe(lost);
    await outbox.run();
    expect([server.texts, box.items()]).toEqual(['a,a,a', []]);
  });

  it('gives each of two equal items its row, though one still waits for its answer', async () => {
    const send = async (item: Item<Note>) => ({ ...(await server.save(item)), key: undefined });
    const { box } = await start(server, engine, { send });
    const [first, second] = [await write(box, 'a', { lane: 'one' }), await write(box, 'a', { lane: 'other' })];
    let tell = () => undefined as void;
    server.after = () => new Promise((end) => (tell = () => end(undefined)));
    const late = box.deliver(first);
    await vi.waitUntil(() => server.rows.length === 1);
    server.after = async () => undefined;
    await box.deliver(second);
    await box.settle(server.rows);
    expect([box.items(), [...box.leaving()]]).toEqual([[], [first]]);
    tell();
    await late;
  });

  it('sends the former words again once others may have arrived, and nothing for who gives those up', async () => {
    const { box, outbox } = await start(server, engine, { files: { form: 'timein', follow: true } });
    const loseChange = async (id: number, text: string) => {
      failNext(server, 'save', 'after', lost);
      await box.change(id, { ...box.find(id)!.body, text });
      await expect(box.deliver(id)).rejects.toBe(lost);
    };
    const typed = await write(box, 'a');
    await box.deliver(typed);
    await loseChange(typed, 'b');
    await box.change(typed, { text: 'a' });
    await box.deliver(typed);
    expect(server.texts).toBe('a');

    const photo = new File(['x'], 'a.jpg');
    const givenUp = await write(box, 'c', { files: [photo], body: { text: 'c', photo: photo.name } });
    await box.deliver(givenUp);
    const former = { ...box.find(givenUp)!, files: [photo.name] };
    await vi.waitUntil(() => box.find(givenUp)?.files.length === 0);
    await loseChange(givenUp, 'd');
    await box.undo(givenUp, former);
    await outbox.run();
    expect([server.rows, box.items(), box.isWaiting()]).toMatchObject([
      [{ text: 'a' }, { text: 'd', photo: photo.name }],
      [],
      false,
    ]);
  });

  it('misses no file when the app ends between the file and its item', async () => {
    const { box, photos } = await start(server, engine);
    const files = [new File(['x'], 'a.jpg')];
    const id = await write(box, 'a', { files, body: { text: 'a', photo: 'a.jpg' } });
    const ended = new Promise<void>((end) => {
      server.before = async (call) => {
        if (call !== 'upload a.jpg') return;
        TestBed.inject(LocalDatabase).run = () => new Promise(() => end());
      };
    });
    void box.deliver(id);
    await ended;
    server.before = async () => undefined;
    const again = await start(server, engine, {}, photos);
    await again.outbox.run();
    expect(server.rows).toMatchObject([{ text: 'a', photo: 'a.jpg' }]);
  });

  it('looks before it changes what somebody may have decided on, and leaves that when its user gives up', async () => {
    const obstacle = (_: Item<Note>, rows: readonly Row[]) => rows.find(({ text }) => text === 'done')?.text;
    const { box } = await start(server, engine, { obstacle });
    server.rows = [{ key: 1, text: 'a' }];
    const id = await write(box, 'b', { key: 1 });
    await box.deliver(id);
    expect([server.calls, server.texts]).toEqual([['list', 'save b'], 'b']);

    server.rows = [{ key: 1, text: 'done' }];
    const change = await write(box, 'c', { key: 1 });
    expect([await box.deliver(change), box.items()]).toMatchObject([{ refusal: 'done' }, [{ body: { text: 'c' } }]]);
    const former = box.find(change);
    await box.change(change, { text: 'd' });
    await box.undo(change, former);
    expect(box.items()).toEqual([former]);
    await box.undo(change);
    expect([server.texts, box.items()]).toEqual(['done', []]);
  });

  it('takes on the name that a store of its own has given to a file', async () => {
    const { box } = await start(server, engine, { upload: async ({ name }) => `1_${name}` });
    await box.deliver(
      await write(box, 'a', { files: [new File(['x'], 'a.jpg')], body: { text: 'a', photo: 'a.jpg' } }),
    );
    expect(server.rows).toEqual([{ key: 1, text: 'a', photo: '1_a.jpg' }]);
  });

  it('tries again at a start, at a sign-in and when the network comes, until there turns out to be none', async () => {
    const { box, outbox } = await start(server, engine);
    for (const text of ['a', 'b']) box.letGo(await write(box, text, { lane: 'one' }));
    failNext(server, 'save a', 'before', lost);
    outbox.begin();
    await vi.waitFor(() => expect(server.calls).toEqual(['list', 'save a']));
    window.dispatchEvent(new Event('offline'));
    await vi.waitFor(() => TestBed.tick());
    window.dispatchEvent(new Event('online'));
    await vi.waitFor(() => expect(server.texts).toBe('a,b'));

    const session = TestBed.inject(Session);
    await write(box, 'c');
    await session.end();
    await session.signIn(userData({ empSK: 1, sessionID: 'next' }));
    await vi.waitFor(() => expect(server.texts).toBe('a,b,c'));
  });

  it('brings nothing back that is removed while the table of older versions is read', async () => {
    const id = await write((await start(server, engine, { table })).box, 'a');
    const { box } = await start(server, engine, { table });
    await box.remove(id);
    await box.opened;
    expect(box.items()).toEqual([]);
  });

  it('sends nothing twice when the database of the phone is slow to open', async () => {
    const { box } = await start(server, engine, { table });
    failNext(server, 'save', 'after', lost);
    await expect(box.deliver(await write(box, 'a'))).rejects.toBe(lost);
    const select = vi.fn(engine.select).mockRejectedValueOnce(new Error('locked'));
    const again = await start(server, { ...engine, select }, { table });
    await again.outbox.run();
    expect([server.texts, again.box.items()]).toEqual(['a', []]);
  });

  it('does not take what has waited for days for an equal one that has arrived since', async () => {
    const { box } = await start(server, engine);
    const id = await write(box, 'ok');
    failNext(server, 'save', 'before', lost);
    await expect(box.deliver(id)).rejects.toBe(lost);
    await box.deliver(await write(box, 'ok', { lane: 'other' }));
    vi.setSystemTime(addDays(new Date(), 3));
    await (await start(server, engine)).outbox.run();
    expect(server.texts).toBe('ok,ok');
  });

  it('forgets after weeks what has arrived, though something else waits for good', async () => {
    const { box } = await start(server, engine);
    const id = await write(box, 'ok');
    failNext(server, 'save', 'before', lost);
    await expect(box.deliver(id)).rejects.toBe(lost);
    await box.deliver(await write(box, 'a', { lane: 'other' }));
    vi.setSystemTime(addDays(new Date(), 15));
    const again = await start(server, engine);
    await again.box.opened;
    expect(again.box.arrived()).toEqual([]);
  });

  it('forgets what has arrived while the clock of the phone was days ahead', async () => {
    vi.setSystemTime(addDays(new Date(), 9));
    const { box } = await start(server, engine);
    await box.deliver(await write(box, 'a'));
    vi.useRealTimers();
    expect((await start(server, engine)).box.arrived()).toEqual([]);
  });

  it('keeps items through a sign-out, for their user alone', async () => {
    const { box, outbox } = await start(server, engine);
    const session = TestBed.inject(Session);
    box.letGo(await write(box, 'a', { files: [new File(['x'], 'a.jpg')] }));
    expect(outbox.count()).toBe(1);
    await session.end();
    await session.signIn(userData({ empSK: 2 }));
    await outbox.run();
    expect([box.items(), server.calls, await outbox.waitingFiles()]).toEqual([[], [], ['a.jpg']]);
    await session.signIn(userData({ empSK: 1 }));
    server.before = () => session.signIn(userData({ empSK: 2 }));
    await outbox.run();
    expect(server.calls).toEqual(['list']);
    server.before = async () => undefined;
    await session.signIn(userData({ empSK: 1 }));
    await outbox.run();
    expect(server.texts).toBe('a');
  });

  it('holds up nobody by what a former user has left on its way', async () => {
    const { box, outbox } = await start(server, engine);
    const writeInLane = async (text: string) => box.letGo(await write(box, text, { lane: 'one' }));
    await writeInLane('a');
    server.before = () => new Promise(() => undefined);
    void outbox.run();
    await vi.waitFor(() => expect(server.calls).toEqual(['list']));
    server.before = async () => undefined;
    await TestBed.inject(Session).signIn(userData({ empSK: 2 }));
    await writeInLane('b');
    await outbox.run();
    expect(server.texts).toBe('b');
  });

  it('keeps what is refused because the session has ended, with its file, for the next sign-in', async () => {
    const { box, outbox } = await start(server, engine);
    const session = TestBed.inject(Session);
    const user = userData({ empSK: 1, t1: '+959700000003' });
    await session.signIn(user);
    const holds = vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockResolvedValue(false);
    const id = await write(box, 'a', { files: [new File(['x'], 'a.jpg')] });
    failNext(server, 'upload', 'before', failure(401));
    await expect(box.deliver(id)).rejects.toBeInstanceOf(SessionEnded);
    expect([session.hasExpired(), box.items()]).toMatchObject([true, [{ files: ['a.jpg'] }]]);
    failNext(server, 'save', 'before', failure(401));
    await outbox.run();

    await session.signIn({ ...user, sessionID: 'next' });
    holds.mockResolvedValue(true);
    await outbox.run();
    expect([session.hasExpired(), server.texts, box.items()]).toEqual([false, 'a', []]);

    server.before = async () => {
      await session.signIn({ ...user, sessionID: 'third' });
      throw new SessionEnded();
    };
    await expect(box.deliver(await write(box, 'b'))).rejects.toBeInstanceOf(SessionEnded);
    expect(session.hasExpired()).toBe(false);
  });

  it('sends nothing of what was taken back in time, and learns from a list what has arrived', async () => {
    const { box, outbox } = await start(server, engine);
    await box.remove(await write(box, 'a'));
    const id = await write(box, 'b');
    failNext(server, 'save', 'after', lost);
    await expect(box.deliver(id)).rejects.toBe(lost);
    expect(box.items()).toMatchObject([{ body: { text: 'b' } }]);
    await box.settle(server.rows);
    await outbox.run();
    expect([box.items(), server.calls]).toEqual([[], ['save b']]);
  });

  it('lets what gets no clear answer for a day rest until its user acts, and still looks for it then', async () => {
    const { box, outbox, told } = await start(server, engine);
    const [id, removed] = [await write(box, 'a'), await write(box, 'b')];
    server.after = async (call) => {
      if (call.startsWith('save')) throw lost;
    };
    for (const one of [id, removed]) await expect(box.deliver(one)).rejects.toBe(lost);
    await box.remove(removed);
    const tryFor = async (hours: number, status: number) => {
      server.before = async () => {
        throw failure(status);
      };
      for (let hour = 0; hour < hours; hour++) {
        vi.setSystemTime(addHours(new Date(), 1));
        await outbox.run();
      }
    };
    await tryFor(30, 503);
    await tryFor(24, 500);
    expect(box.items().map((item) => box.standingOf(item))).toEqual(['waiting']);
    await tryFor(1, 500);
    expect([box.items(), box.isWaiting(), outbox.count()]).toMatchObject([[{ id, refusal: 'No.' }], false, 1]);
    expect([box.standingOf(box.items()[0]), box.find(removed)]).toEqual(['unanswered', undefined]);

    await expect(box.insist(id)).rejects.toBeInstanceOf(HttpErrorResponse);
    expect(box.standingOf(box.items()[0])).toBe('unanswered');
    server.before = server.after = async () => undefined;
    await box.insist(id);
    expect([server.texts, box.items(), told]).toEqual(['a,b', [], ['a: saved']]);
  });

  it('takes what a server answers while it is down for minutes for one try, and says what it has said in the end', async () => {
    const { box, outbox } = await start(server, engine);
    const id = await write(box, 'a');
    server.before = async () => {
      throw new Refusal('Closed.');
    };
    await expect(box.deliver(id)).rejects.toThrow('Closed.');
    const run = async (times: number, minutes: number) => {
      for (let time = 0; time < times; time++) {
        vi.setSystemTime(addMinutes(new Date(), minutes));
        await outbox.run();
      }
    };
    await run(30, 0.5);
    await run(1, 3 * 24 * 60);
    await run(30, 0.5);
    expect(box.standingOf(box.items()[0])).toBe('waiting');
    await run(10, 60);
    expect(box.items()).toMatchObject([{ refusal: 'Closed.' }]);
  });

  it('gives up a file that breaks its connection each time, after ever longer pauses, and no other', async () => {
    const { box, outbox } = await start(server, engine, { files: { form: 'timein', follow: true } });
    const holds = vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockRejectedValue(lost);
    const tellFailed = vi.spyOn(TestBed.inject(StoredFiles), 'tellFailed');
    const files = ['huge.jpg', 'small.jpg'].map((name) => new File(['x'], name));
    let fault = lost;
    server.before = async (call) => {
      if (call === 'upload huge.jpg' || !holds.getMockImplementation()) throw fault;
    };
    await box.deliver(await write(box, 'a', { files }));
    const run = async (minutes: number) => {
      for (let minute = 0; minute < minutes; minute++) {
        vi.setSystemTime(addMinutes(new Date(), 1));
        await outbox.run();
      }
    };
    const uploads = (name: string) => server.calls.filter((call) => call === `upload ${name}`).length;
    await run(30);
    expect([uploads('huge.jpg') >= 30, tellFailed.mock.calls]).toEqual([true, []]);

    holds.mockResolvedValue(true);
    server.calls = [];
    await run(10);
    // A night with the app closed brings its end no nearer.
    vi.setSystemTime(addHours(new Date(), 12));
    await run(10);
    expect(uploads('huge.jpg')).toBeLessThan(9);
    await run(20 * 60);
    expect([uploads('huge.jpg'), uploads('small.jpg'), tellFailed.mock.calls.length]).toEqual([12, 1, 1]);
    expect([server.texts, box.isWaiting(), outbox.count()]).toEqual(['a', false, 0]);

    // A store that is away for longer gets its files all the same.
    fault = failure(503);
    server.calls = [];
    await box.deliver(await write(box, 'b', { files: [files[0]] }));
    await run(20 * 60);
    expect([uploads('huge.jpg') < 40, tellFailed.mock.calls.length, box.isWaiting()]).toEqual([true, 1, true]);
  });

  it('sends what its user insists on, though an earlier one waits', async () => {
    const obstacle = (_: Item<Note>, rows: readonly Row[]) => rows[0]?.text;
    const { box, outbox } = await start(server, engine, { obstacle });
    server.rows = [{ key: 9, text: 'other' }];
    const [earlier, refused] = [await write(box, 'a', { lane: 'one' }), await write(box, 'b', { lane: 'one' })];
    box.letGo(refused);
    await outbox.run();
    expect(box.find(refused)?.refusal).toBe('other');
    box.letGo(earlier);
    failNext(server, 'list', 'before', failure(500));
    expect(await box.insist(refused)).toEqual({ key: 1 });
  });

  it.each([
    ['fails', failure(500)],
    ['breaks its connection each time', lost],
  ])('lets a new item wait for no look that %s, and a repeat go once the first one is there', async (_, fault) => {
    const obstacle = ({ body }: Item<Note>, rows: readonly Row[]) => rows.find(({ text }) => text === body.text)?.text;
    const isRepeat = (one: Note, other: Note) => one.text === other.text;
    const { box, outbox, told } = await start(server, engine, { obstacle, isRepeat });
    vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockResolvedValue(true);
    const lane = 'one';
    server.before = async () => {
      throw fault;
    };
    for (const text of ['in', 'in', 'in']) {
      await expect(box.deliver(await write(box, text, { lane }))).rejects.toBeInstanceOf(HttpErrorResponse);
    }
    server.before = async (call) => {
      if (call === 'list') throw fault;
    };
    expect(await box.deliver(await write(box, 'out', { lane }))).toEqual({ key: 1 });
    server.before = async () => undefined;
    await outbox.run();
    expect([server.texts, box.items(), told]).toEqual(['in,out', [], ['in: saved']]);
  });

  it.each(['alone', 'asked'] as const)('doubles nothing that has left a phone which was full (%s)', async (resends) => {
    const { box } = await start(server, engine, { resends });
    const id = await write(box, 'a');
    engine.run = () => Promise.reject(new Error('Full'));
    await box.deliver(id);
    for (let runs = 0; runs < 2; runs++) {
      const { box, outbox } = await start(server, engine, { resends });
      await outbox.run();
      await box.deliver(id);
    }
    expect(server.texts).toBe('a');
  });

  it('names no file that never came', async () => {
    const { box } = await start(server, engine, { files: { form: 'timein', follow: true } });
    const files = [new File([], 'none.jpg')];
    await box.deliver(await write(box, 'a', { files, body: { text: 'a', photo: 'none.jpg' } }));
    expect(server.rows).toEqual([{ key: 1, text: 'a', photo: '' }]);
  });

  it('ends right on any network, wherever the app is ended, and whatever its user changes meanwhile', async () => {
    const wrong: string[] = [];
    for (let seed = 1; seed <= 150; seed++) {
      const end = await day(seed);
      if (end) wrong.push(`${seed}: ${end}`);
    }
    expect(wrong).toEqual([]);
  }, 120_000);
});

/** A day of somebody who writes and changes notes on a bad network. Answers what is wrong at its end. */
async function day(seed: number): Promise<string | undefined> {
  let state = (seed * 2654435761) % 4294967296;
  const chance = () => (state = (state * 1664525 + 1013904223) % 4294967296) / 4294967296;
  const oneOf = <T>(choices: readonly T[]) => choices[Math.floor(chance() * choices.length)];
  let isCalm = false;
  const server = new NoteServer();
  server.before = async () => {
    if (!isCalm && chance() < 0.2) throw lost;
  };
  server.after = async () => {
    if (!isCalm && chance() < 0.2) throw oneOf([lost, failure(504)]);
  };
  const engine = await databaseInMemory.useValue();
  const photos = new Map<string, File>();

  /** One run of the app. It may end at any step, of which the rest never happens. */
  const open = async () => {
    let end = () => undefined as void;
    const ended = new Promise<void>((resolve) => (end = resolve));
    let isOver = false;
    const step: Step =
      (act) =>
      async (...args) => {
        const result = isOver ? undefined : await act(...args);
        // It takes its time, in which its user goes on.
        for (let pause = isCalm || chance() < 0.9 ? 0 : 100; pause > 0; pause--) await undefined;
        if (!isCalm && chance() < 0.01) isOver = true;
        if (isOver) end();
        return isOver ? new Promise(() => undefined) : result!;
      };
    const phone = { select: step(engine.select), run: step(engine.run) };
    const [look, send, remove] = [step(server.list), step(server.save), step(server.remove)];
    const files = { form: 'checkin', follow: true } as const;
    const isSame = (row: Row, sent: Note) => row.text === sent.text && row.photo === sent.photo;
    const app = start(server, phone, { look, send, remove, files, isSame }, photos, step);
    return { app: (await Promise.race([app, ended])) || undefined, ended };
  };

  /** What the user sees and wants, by the items' ids. */
  const wanted = new Map<number, string | undefined>();
  let life = await open();
  const act = async (work: (app: Awaited<ReturnType<typeof start>>) => Promise<unknown>, touched = 0) => {
    for (;;) {
      const app = life.app;
      const isDone = app && (await Promise.race([work(app).then(() => true), life.ended]));
      if (isDone) return;
      life = await open();
      if (!life.app) continue;
      // What was under way has happened, or it has not: the user sees which.
      const items = TestBed.inject(Shelf).items() as Item<Note>[];
      if (!items.some(({ id }) => id === touched)) wanted.delete(touched);
      for (const { id, body, removed } of items) wanted.set(id, removed ? undefined : body.text);
      return;
    }
  };
  for (let step = 0; step < 25; step++) {
    const known = oneOf([...wanted.keys()]);
    const what = chance();
    if (what < 0.3) {
      const text = oneOf(['ok', 'ok', 'yes', 'yes', 'bad']);
      await act(async ({ box }) => {
        const photo = chance() < 0.5 ? new File(['x'], 'photo.jpg') : undefined;
        const id = await box.add({ lane: text, body: { text, photo } });
        wanted.set(id, text);
        if (chance() < 0.5) await box.deliver(id).catch(() => undefined);
        else box.letGo(id);
      });
    } else if (what < 0.4 && wanted.get(known)) {
      await act(async ({ box }) => {
        await box.remove(known);
        wanted.set(known, undefined);
      }, known);
    } else if (what < 0.5 && wanted.get(known)) {
      const text = oneOf(['new', 'ok']);
      await act(async ({ box }) => {
        await box.change(known, { ...box.find(known)?.body, text });
        wanted.set(known, text);
      });
    } else {
      // Its user waits for that, or goes on meanwhile.
      const isWaiting = chance() < 0.5;
      await act(async ({ outbox }) => (isWaiting ? outbox.run() : void outbox.run()));
    }
  }
  isCalm = true;
  for (let again = 0; again < 3; again++) await act(({ outbox }) => outbox.run());
  const goal = [...wanted.values()]
    .filter((text) => text && text !== 'bad')
    .sort()
    .join();
  if (goal !== server.texts) return `${goal} became ${server.texts}`;
  const isWhole = server.rows.every(({ photo }) => photo === undefined || server.photos.has(photo));
  return isWhole ? undefined : 'A photo is missing';
}
