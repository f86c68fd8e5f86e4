import { HttpEventType, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { type Doing, type Expecting, Refusal, refusable, saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply, type UserData } from '@/records/account/session';
import { list, record, text } from '@/records/reader';

const tenant = { urlname: 'http://a', keyname: '1', domain: 'a', name: 'domain' };
const user = { empSK: 7, sessionID: 'first' } as UserData;

describe('a request', () => {
  let told: string[];
  let session: Session;
  let server: TenantServer;

  beforeEach(() => {
    told = [];
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    vi.spyOn(TestBed.inject(Overlays), 'toast').mockImplementation(async (text) => void told.push(text));
    session = TestBed.inject(Session);
    server = TestBed.inject(TenantServer);
  });

  const answer = (reply: object | string) =>
    TestBed.inject(HttpTestingController)
      .expectOne(() => true)
      .flush(reply);

  it.each<[what: string, as: UserData | undefined, meanwhile: () => Promise<void>, outcome: unknown, told: string[]]>([
    ['the user has signed out', user, () => session.end(), new SessionEnded(), []],
    ['another session has begun', user, () => session.signIn({ ...user, sessionID: 'b' }), new SessionEnded(), []],
    ['another tenant was chosen', undefined, () => session.chooseTenant({ ...tenant, domain: 'b' }), undefined, []],
    ['the user has signed in', undefined, () => session.signIn(user), undefined, ['No.']],
    ['the chat key has become known', user, () => session.update({ n7: 1 }), undefined, ['No.']],
  ])('whose answer comes when %s', async (_, as, meanwhile, outcome, words) => {
    if (as) await session.signIn(as);
    const reply = server.perform('a', {}, { reply: serviceReply, callSite: 1 }).catch((failure) => failure);
    await meanwhile();
    answer({ state: false, msgDesc: 'No.' });
    expect(await reply).toEqual(outcome);
    expect(told).toEqual(words);
  });

  const notDone = 'That did not work. Please try again.';
  const unread = "Can't connect right now. [000-1]";

  it.each<[body: string, how: Partial<Expecting<unknown>> & Doing<unknown>, message?: string]>([
    ['{"state":true,"msgDesc":"Saved."}', {}],
    ['{"state":"1"}', {}],
    ['{"state":0,"msgDesc":"Too late."}', {}, 'Too late.'],
    ['{"state":false,"msgDesc":"Error 7"}', { refusal: 'Delete fail!' }, 'Delete fail!'],
    ['{"state":false,"msgDesc":null}', {}, notDone],
    ['{"error":"No database"}', {}, notDone],
    ['null', {}, unread],
    ['', {}, unread],
    ['<html>Please sign in to the network</html>', {}, unread],
    ['""', {}, unread],
    ['{"anything":1}', saysNothing],
    ['"Updated"', saysNothing],
    ['', saysNothing, unread],
    ['null', saysNothing, unread],
    ['<html>Please sign in to the network</html>', saysNothing, unread],
    ['{"error":null}', saysNothing],
    ['{"state":0}', saysNothing, notDone],
    ['{"error":"No database"}', saysNothing, notDone],
  ])('to do something, answered with %j', async (body, how, message) => {
    const asked = server.perform('a', {}, { reply: serviceReply, callSite: 1, ...how });
    answer(body);
    expect((await asked) !== undefined).toBe(!message);
    expect(told).toEqual(message ? [message] : []);
  });

  it.each([
    ['{"state":true,"msgDesc":"All set."}', 'All set.'],
    ['{"state":true}', 'Saved.'],
  ])('to save something, answered with %j, says "%s"', async (body, message) => {
    const asked = server.perform('a', {}, { reply: serviceReply, tellsSaved: true });
    answer(body);
    await asked;
    expect(told).toEqual([message]);
  });

  it.each<[body: string, outcome: unknown]>([
    ['{"state":true,"rows":["a"]}', { state: true, rows: ['a'] }],
    ['{"state":true}', { state: true, rows: [] }],
    ['{"state":false,"msgDesc":"","rows":[]}', { state: false, msgDesc: '', rows: [] }],
    ['{"state":false,"msgDesc":"Session expired"}', new Refusal('Session expired')],
    ['{"state":"false","msgDesc":"Not now.","rows":null}', new Refusal('Not now.')],
    ['{"state":false,"msgDesc":"Not now.","others":[]}', new Refusal('Not now.')],
    ['{"state":false,"msgDesc":"No record found","rows":[]}', { state: false, msgDesc: 'No record found', rows: [] }],
    ['{"state":false,"msgDesc":"No record found","rows":""}', { state: false, msgDesc: 'No record found', rows: [] }],
    ['{"error":"No database","rows":[]}', new Refusal('')],
    ['{"state":false}', { state: false, rows: [] }],
    ['{"error":"No database"}', new Refusal('')],
  ])('for rows, answered with %j', async (body, outcome) => {
    const asked = server.readRows('a', {}, { reply: record({ rows: list(text) }) }).catch((refusal) => refusal);
    answer(body);
    expect(await asked).toEqual(outcome);
  });

  it.each([
    ['No data found', true, []],
    ['User not found', false, 'User not found'],
    ['No data found', undefined, 'No data found'],
    ['Pool empty: no connection available', true, 'Pool empty: no connection available'],
    ['ဒေတာမရှိပါ', true, []],
  ])('that looks for rows takes "%s" for none only while the session holds (%s)', async (words, holds, outcome) => {
    const check = vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockRejectedValue(new Error('No answer'));
    if (holds !== undefined) check.mockResolvedValue(holds);
    const asked = server.post('a', {}, { reply: refusable(record({ rows: list(text) })), isLook: true });
    answer({ state: false, msgDesc: words });
    const found = await asked.then(
      ({ rows }) => rows,
      ({ message }) => message,
    );
    expect(found).toEqual(outcome);
  });

  it('that looks for rows refuses nobody who leaves while the session is checked', async () => {
    await session.signIn(user);
    vi.spyOn(TestBed.inject(SessionCheck), 'holds').mockImplementation(async () => {
      await session.end();
      throw new Error('Nobody is signed in');
    });
    const asked = server.post('a', {}, { reply: refusable(record({ rows: list(text) })), isLook: true });
    answer({ state: false, msgDesc: 'No data found' });
    await expect(asked).rejects.toBeInstanceOf(SessionEnded);
  });

  it.each([
    ['change', 'post'],
    ['perform', 'inquire'],
  ] as const)('for rows is made again after a "%s", but not after a "%s"', async (deed, question) => {
    const asked = server.readRows('rows', {}, { reply: record({ rows: list(text) }) });
    const http = TestBed.inject(HttpTestingController);
    const [stale] = http.match(({ url }) => url.endsWith('/rows'));
    const removed = server[deed]('remove', {}, { reply: serviceReply });
    answer({ state: true });
    await removed;
    stale.flush({ rows: ['a', 'b'] });
    const [fresh] = await vi.waitUntil(() => {
      const again = http.match(({ url }) => url.endsWith('/rows'));
      return again.length > 0 && again;
    });
    const told = server[question]('position', {}, { reply: serviceReply });
    answer({ state: true });
    await told;
    fresh.flush({ rows: ['a'] });
    expect((await asked)?.rows).toEqual(['a']);
  });

  it('with a file gets no answer for who has left meanwhile', async () => {
    await session.signIn(user);
    const arrived = server.upload('file/up', new File(['…'], 'a.jpg'), { reply: saysNothing.reply });
    await session.signIn({ ...user, sessionID: 'second' });
    answer({ filePath: 'a.jpg' });
    await expect(arrived).rejects.toBeInstanceOf(SessionEnded);
  });

  it('encodes its query, beside its body', () => {
    void server.read('a', { t1: 'x' }, { reply: serviceReply, query: { name: 'R&D 1', size: 2 } });
    const { request } = TestBed.inject(HttpTestingController).expectOne(() => true);
    expect(request.urlWithParams).toMatch(/\/a\?name=R%26D%201&size=2$/);
    expect(request.body).toMatchObject({ t1: 'x' });
  });

  it('waits for an answer that still arrives, however slow it is', async () => {
    vi.useFakeTimers();
    const reply = server.read('a', {}, { reply: serviceReply, callSite: 17 });
    const request = TestBed.inject(HttpTestingController).expectOne(() => true);
    for (let loaded = 1; loaded <= 3; loaded++) {
      await vi.advanceTimersByTimeAsync(50_000);
      request.event({ type: HttpEventType.DownloadProgress, loaded });
    }
    request.flush({ state: true });
    expect(await reply).toMatchObject({ state: true });
  });

  it('fails after a minute without an answer', async () => {
    vi.useFakeTimers();
    const reply = server.read('a', {}, { reply: serviceReply, callSite: 17 });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await reply).toBeUndefined();
    expect(told).toEqual(["Can't connect right now. [005-17]"]);
  });
});
