import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Overlays } from '@/providers/overlays';
import { Session } from '@/providers/session';
import { TenantServer } from '@/providers/tenant-server';
import type { UserData } from '@/records/session';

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

  const answer = (reply: object | number) =>
    TestBed.inject(HttpTestingController)
      .expectOne(() => true)
      .flush(reply);

  it.each<[what: string, as: UserData | undefined, meanwhile: () => Promise<void>, counts: boolean]>([
    ['the user has signed out', user, () => session.end(), false],
    ['another session has begun', user, () => session.signIn({ ...user, sessionID: 'second' }), false],
    ['another tenant was chosen', undefined, () => session.chooseTenant({ ...session.tenant(), domain: 'b' }), false],
    ['the user has signed in', undefined, () => session.signIn(user), true],
    ['the chat key has become known', user, () => session.update({ n7: 1 }), true],
  ])('whose answer comes when %s', async (_, as, meanwhile, counts) => {
    if (as) await session.signIn(as);
    const reply = server.ask('a', {}, { callSite: 1 });
    await meanwhile();
    answer({ state: false, msgDesc: 'No.' });
    expect(await reply).toBeUndefined();
    expect(told).toEqual(counts ? ['No.'] : []);
  });

  it.each<[reply: object | number, refusal: string | undefined, message: string | undefined]>([
    [{ state: true, msgDesc: 'Saved.' }, undefined, undefined],
    [{ dataList: [] }, undefined, undefined],
    [0, undefined, undefined],
    [{ state: false, msgDesc: 'Too late.' }, undefined, 'Too late.'],
    [{ state: false, msgDesc: 'Error 7' }, 'Delete fail!', 'Delete fail!'],
  ])('answered with %j', async (reply, refusal, message) => {
    const asked = server.ask('a', {}, { callSite: 1, refusal });
    answer(reply);
    expect(await asked).toEqual(message ? undefined : reply);
    expect(told).toEqual(message ? [message] : []);
  });

  it('fails after a minute without an answer', async () => {
    vi.useFakeTimers();
    const reply = server.read('a', {}, { callSite: 17 });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await reply).toBeUndefined();
    expect(told).toEqual(["Can't connect right now. [005-17]"]);
  });
});
