import { HttpBackend, HttpErrorResponse, type HttpEvent, type HttpRequest, HttpResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { concatMap, from, lastValueFrom, toArray } from 'rxjs';
import { appConfig } from '@/app/app.config';
import { StagedFiles } from '@/platform/files/staged-files';
import { LiveEvents } from '@/platform/network/live-events';
import { OpenSqlEngine, type SqlEngine } from '@/platform/storage/sql-database';
import { Attendance } from '@/providers/attendance/attendance';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { OwnMessages } from '@/providers/chat/own-messages';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { HomeData } from '@/providers/menus/home-data';
import { Outbox } from '@/providers/outbox/outbox';
import { CurrentPosition } from '@/providers/places/current-position';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { recordToday, shownTimeOf } from '@/providers/texts/time-texts';
import { databaseInMemory } from '@/testing/database-in-memory';
import { employee, signIn } from '@/testing/open-screen';
import { serverError } from '@/testing/servers';
import { SandboxBackend } from '@/testing/sandbox-backend';
import { sandboxLiveEvents } from '@/testing/sandbox-live-events';
import { lastRecord } from '@sandbox/company/attendance/attendance';
import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { conversation } from '@sandbox/company/chat/conversations';
import { Sandbox } from '@sandbox/sandbox';

const minute = 60_000;
const salesTeam = { t5: 7003, t6: 'Sales Team', n20: 504, isGroup: 1, groupName: 'Sales Team' };
const office = { latitude: 16.8253, longitude: 96.1289 };
/** What makes the server break down whenever it is to save it. */
const poison = 'Poison';
const readWeek = 'serviceAttendance/readMyDay';

/** Somebody new who times in and out, writes their log and chats all day, on the real services and a bad network. */
class Day {
  readonly server = new Sandbox();
  /** How often each text is to be with the servers at the end: what the app had no time to answer may be there or not. */
  private readonly wanted = new Map<string, { least: number; most: number }>();
  private readonly lies: string[] = [];
  private readonly backend = new SandboxBackend(this.server);
  private readonly engine = databaseInMemory.useValue();
  private readonly photos = new Map<string, File>();
  private isCalm = false;
  private run = { isOver: false as boolean, ended: Promise.resolve(), end: (): void => undefined };
  private written = 0;
  private readonly firstDay = recordToday();

  constructor(private seed: number) {
    // The menus and counts of the home screen would take most of the time.
    const home = () => ({ state: true, lastrecord: lastRecord(this.server, employee) });
    this.server.on('serviceLogin/loginservices', home);
    for (const earlier of [this.server.attendance, dailyLogs(this.server)]) earlier.splice(0);
    // Of a week without entries their server says nothing.
    const read = this.server.answerTo(readWeek);
    this.server.on(readWeek, (body, asked) => {
      const reply = read(body, asked) as { dataList1: object[] };
      return reply.dataList1.length > 0 ? reply : {};
    });
    for (const save of ['saveDailyLog', 'saveDailyLogwithBatch'].map((name) => `serviceAttendance/${name}`)) {
      const answer = this.server.answerTo(save);
      const isPoisoned = (body: object) => JSON.stringify(body).includes(poison);
      this.server.on(save, (body, asked) => (isPoisoned(body) ? serverError() : answer(body, asked)));
    }
  }

  /** What is wrong when it is over; empty on a good end. */
  async live(): Promise<string> {
    await this.startApp();
    await this.act(() => TestBed.inject(DailyLogs).checkIn(this.entry(poison), 1));
    for (let act = 0; act < 25; act++) {
      await new Promise((later) => setTimeout(later, this.chance() * 20 * minute));
      await this.oneOf([this.timeInOut, this.checkIn, this.write, this.write, this.change, this.useOtherPhone])();
      if (this.run.isOver) await this.startApp();
    }
    this.isCalm = true;
    await this.startApp();
    const [messages, logs] = [TestBed.inject(OwnMessages), TestBed.inject(DailyLogs)];
    for (let again = 0; again < 3; again++) {
      await TestBed.inject(Outbox).run();
      for (const message of messages.unsent()) await messages.sendAgain(message);
      // A photo that has failed before is not tried at once.
      await new Promise((later) => setTimeout(later, 180 * minute));
    }
    const others = logs.unsent().filter(({ t6 }) => t6 !== poison);
    const photos = await TestBed.inject(Outbox).waitingFiles();
    const left = [others, photos, messages.unsent(), TestBed.inject(Attendance).unsent()].flat();
    const wrong = [...this.lies, ...this.wrongTexts(), ...this.wrongTimes()];
    return [...wrong, ...left.map((item) => `unsent: ${JSON.stringify(item)}`)].join('; ');
  }

  private readonly timeInOut = () => this.act(() => TestBed.inject(TimeInOut).gocheckinout({ automatic: true }));

  private readonly checkIn = () =>
    this.make((t6) => {
      const photo = new File(['.'], `${this.chance()}.jpg`);
      const body = { ...this.entry(t6), t17: photo.name };
      return TestBed.inject(DailyLogs).checkIn(body, 1, { named: photo, take: async () => photo });
    });

  private readonly write = () =>
    this.make((t2) =>
      TestBed.inject(OwnMessages).send({ ...salesTeam, t2, t3: '', t13: '', t14: '', t20: 0 }, { after: this.lastKey }),
    );

  /** Changes, sends again or takes back what has not arrived. */
  private readonly change = async () => {
    const [{ box }, messages] = [TestBed.inject(DailyLogs), TestBed.inject(OwnMessages)];
    const entries = box.items().filter(({ body }) => body.t6 !== poison);
    const [entry, message] = [this.oneOf(entries), this.oneOf(messages.unsent())];
    if (message && this.chance() < 0.5) await this.act(() => messages.sendAgain(message));
    else if (message) await this.lose(message.body.fields.t2, () => messages.remove(message.id));
    else if (entry && this.chance() < 0.5) await this.lose(entry.body.t6!, () => box.remove(entry.id));
    else if (entry) {
      await this.lose(entry.body.t6!, () => this.make(async (t6) => void (await box.change(entry.id, this.entry(t6)))));
    }
  };

  /** The user has a second phone, which is always in reach of the server. */
  private readonly useOtherPhone = async () => {
    const t5 = this.times().at(-1)?.t5 === 'In' ? 'Out' : 'In';
    const t4 = new Date().toTimeString().slice(0, 8);
    this.server.handle('/demo/module001/serviceAttendance/saveInOut', {
      ...{ t1: String(employee), t2: '', t3: recordToday(), t4, t5, t6: '', t8: '', t9: 'Other' },
      ...{ n7: '16.825300', n8: '96.128900', locationSK: '0' },
    });
  };

  /** Makes something of its own text. What the user is told to be saved must be there. */
  private async make(send: (text: string) => Promise<unknown>): Promise<void> {
    const text = this.chance() < 0.3 ? 'OK' : `Note ${++this.written}`;
    const wanted = this.wanted.get(text) ?? { least: 0, most: 0 };
    this.wanted.set(text, wanted);
    wanted.most++;
    const answer = await this.act(() => send(text));
    if (answer.isThere) wanted.least++;
    if (answer.value === true && this.count(text) === 0) this.lies.push(`"${text}" was told to be saved`);
  }

  private async lose(text: string, remove: () => Promise<unknown>): Promise<void> {
    const wanted = this.wanted.get(text)!;
    wanted.least--;
    if ((await this.act(remove)).isThere) wanted.most--;
  }

  /** Does something, unless the app ends meanwhile. */
  private async act<T>(work: () => Promise<T>): Promise<{ isThere: boolean; value?: T }> {
    const { ended } = this.run;
    return Promise.race([work().then((value) => ({ isThere: true, value })), ended.then(() => ({ isThere: false }))]);
  }

  private entry(t6: string) {
    const [t1, t3] = [recordToday(), shownTimeOf(new Date())];
    return { recordStatus: 1, t1, t2: t1, t3, t6, t7: 'Office', n1: employee, n8: 0, n15: 2, t17: '' } as const;
  }

  private get lastKey(): number {
    return conversation(this.server, salesTeam.n20)!.messages.at(-1)!.syskey;
  }

  private times() {
    const times = this.server.attendance.filter(({ t1, t3 }) => t1 === String(employee) && t3 >= this.firstDay);
    return times.sort((one, other) => (one.t3 + one.t4).localeCompare(other.t3 + other.t4));
  }

  private count(text: string): number {
    const messages = conversation(this.server, salesTeam.n20)!.messages.filter(({ t2 }) => t2 === text);
    return messages.length + dailyLogs(this.server).filter(({ t6 }) => t6 === text).length;
  }

  private wrongTexts(): string[] {
    return [...this.wanted].flatMap(([text, { least, most }]) => {
      const count = this.count(text);
      return count < least || count > most ? [`"${text}" is there ${count} times, not ${least} to ${most}`] : [];
    });
  }

  private wrongTimes(): string[] {
    const times = this.times();
    const isWrong = times.some(({ t5 }, index) => t5 === times[index - 1]?.t5);
    return isWrong ? [times.map(({ t4, t5 }) => `${t5} ${t4}`).join(', ')] : [];
  }

  private chance(): number {
    return (this.seed = (this.seed * 1664525 + 1013904223) % 4294967296) / 4294967296;
  }

  private oneOf<T>(choices: readonly T[]): T {
    return choices[Math.floor(this.chance() * choices.length)];
  }

  /** Starts the app, on what the phone holds. */
  private async startApp(): Promise<void> {
    this.run.isOver = true;
    let end = (): void => undefined;
    const ended = new Promise<void>((resolve) => (end = resolve));
    const run = { isOver: false as boolean, ended, end };
    this.run = run;

    /** The app may end at any step; what comes after that never happens. */
    const step = async <T>(act: () => Promise<T>): Promise<T> => {
      const result = run.isOver ? undefined : await act();
      if (!this.isCalm && this.chance() < 0.004) run.isOver = true;
      if (!run.isOver) return result!;
      run.end();
      return new Promise<T>(() => undefined);
    };
    const engine = await this.engine;
    const phone: SqlEngine = {
      select: (statement) => step(() => engine.select(statement)),
      run: (statements) => step(() => engine.run(statements)),
    };
    const handle = (request: HttpRequest<unknown>) =>
      from(step(() => this.exchange(request))).pipe(concatMap((events) => events));
    const says = { toast: silent, refusal: silent, networkFailure: silent, during: (work: Promise<unknown>) => work };
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        appConfig.providers,
        { provide: HttpBackend, useValue: { handle } },
        { provide: OpenSqlEngine, useValue: async () => phone },
        {
          provide: StagedFiles,
          useValue: {
            save: async (file: File) => void this.photos.set(file.name, file),
            read: async (name: string) => this.photos.get(name),
            remove: async (name: string) => void this.photos.delete(name),
          },
        },
        { provide: LiveEvents, useValue: sandboxLiveEvents(this.server) },
        { provide: Overlays, useValue: says },
        { provide: Navigation, useValue: { returner: () => () => true } },
        { provide: CurrentPosition, useValue: { require: async () => office, find: async () => office } },
      ],
    });
    await signIn(this.server, employee);
    await this.act(async () => {
      await TestBed.inject(HomeData).restore();
      await TestBed.inject(HomeData).getAllHomeData();
      await TestBed.inject(Outbox).waitingFiles();
    });
    if (run.isOver) await this.startApp();
  }

  /**
   * A request may be lost on its way, and its reply too; a proxy may answer in the server's place, or it takes long. Some
   * photos are refused.
   */
  private async exchange(request: HttpRequest<unknown>): Promise<HttpEvent<unknown>[]> {
    const fails = (status: number) => new HttpErrorResponse({ status, url: request.url });
    const befalls = (share: number) => !this.isCalm && this.chance() < share;
    if (befalls(0.1)) throw fails(0);
    if (befalls(0.04)) throw fails(500);
    if (befalls(0.03)) return [new HttpResponse({ body: '<html>Please sign in to the network</html>' })];
    if (befalls(0.02)) throw new HttpErrorResponse({ status: 404, error: '<html>Not Found</html>', url: request.url });
    if (request.url.includes('fileupload') && befalls(0.2)) return [new HttpResponse({ body: '{"state":false}' })];
    const events = await lastValueFrom(this.backend.handle(request).pipe(toArray()));
    if (befalls(0.1)) throw fails(0);
    if (befalls(0.04)) throw fails(504);
    if (befalls(0.05)) await new Promise((later) => setTimeout(later, this.chance() * 2 * minute));
    return events;
  }
}

async function silent(): Promise<void> {
  // Nobody reads what is said here.
}

it('a hundred days and nights on a bad network end with everything delivered once, and no user is lied to', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  // Waiting takes no time.
  vi.setTimerTickMode('nextTimerAsync');
  const wrong: Record<number, string> = {};
  vi.spyOn(console, 'info').mockReturnValue();
  for (let seed = 1; seed <= 100; seed++) {
    // Every other one is a night, over which the day ends.
    vi.setSystemTime(new Date().setHours(seed % 2 ? 8 : 22, 0, 0, 0));
    const end = await new Day(seed * 7919).live();
    if (end) wrong[seed] = end;
  }
  vi.useRealTimers();
  expect(wrong).toEqual({});
}, 120_000);
