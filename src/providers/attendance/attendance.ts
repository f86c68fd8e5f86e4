import { computed, effect, inject, Service, untracked } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { inOutKind, readTimes } from '@/providers/attendance/in-out-kind';
import { Events } from '@/providers/events';
import { log } from '@/providers/log';
import { Outbox } from '@/providers/outbox/outbox';
import { LoadingBarProgress } from '@/providers/screens/loading-bar';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { clockTimeOf, dayAfter, minutesOf, recordToday, timeAt } from '@/providers/texts/time-texts';
import { within } from '@/providers/within';
import { serviceReply } from '@/records/account/session';
import {
  dayStatus,
  type InOut,
  type InOutRecord,
  type InOutReply,
  type LastRecord,
  type NextAction,
} from '@/records/attendance/attendance';
import { having } from '@/records/reader';

/** How long the prompt of an attendance action waits for the user. */
export const promptPatience = 90_000;

/** How long a time in or out that is yet to be confirmed waits to hear how the day stands. */
export const dayPatience = 5000;

const noon = 12 * 60;

/** Who came longer than this before the end of a shift has not come for it. */
const longestShift = 14 * 60;

/** What the user asks for, and how the day stood as they did. */
export interface Asked {
  kind: InOut;
  last?: Time;
}

/** The day and the kind of a time, which tell it from the one before. */
type Time = Pick<LastRecord, 'day' | 'kind'>;

/**
 * The one owner of the user's day: it knows the last time in or out, wherever that was recorded, and those on their way.
 * Every road to a new one asks it before it records, and once more after the user's answer.
 */
@Service()
export class Attendance {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The last record and the clock, as the server told them last. */
  readonly last = this.session.own<LastRecord | undefined>(undefined);
  private readonly isOfToday = this.session.own(true);
  /** When the clock in `last` was told, by the phone's own. */
  private toldAt = 0;
  /** The same, as long as it says how today stands: not from midnight until the server has told that. */
  readonly told = computed(() => (this.isOfToday() ? this.last() : undefined));
  readonly next = this.session.own<NextAction>('');
  /** The last record that was made with this phone: only of that one the time is known. */
  readonly made = this.session.own<InOutRecord | undefined>(undefined);
  /** The end of office hours, after which a time out counts as missed. */
  readonly officeEnd = this.session.own('173000');
  /** The end of the user's shift as "HH:mm", when it has one: a missed time out is proposed for then. */
  readonly shiftEnd = this.session.own<string | undefined>(undefined);
  /** The last time in of a day, and its minute, where another phone or an office's code has recorded it. */
  private readonly learnt = this.session.own<{ day: string; minute: number } | undefined>(undefined);
  private readonly endsInTheMorning = computed(() => {
    const end = this.shiftEnd();
    return !!end && minutesOf(end) <= noon;
  });
  /**
   * The minute from which a time in is for the next night: noon, or earlier where a long shift ends around midnight. What
   * ends at noon is most often a half day: only who comes late in the evening has come for the next one.
   */
  private readonly nightBegins = computed(() => {
    const end = minutesOf(this.shiftEnd() ?? '');
    const earliest = 24 * 60 + end - longestShift;
    return end === noon ? earliest : Math.min(noon, earliest);
  });
  /** The minute of the last time, where it is known. */
  private readonly minute = computed(() => {
    const [{ day = '' } = {}, made, learnt] = [this.last(), this.made(), this.learnt()];
    return made ? minutesOf(made.t4) : learnt?.day === day ? learnt.minute : 0;
  });
  /** The day on which the shift of the last time ends: after a night the next one, where its time in is known. */
  private readonly endDay = computed(() => {
    const { day = '', kind } = this.last() ?? {};
    return kind === 'In' && this.endsInTheMorning() && this.minute() >= this.nightBegins() ? dayAfter(day) : day;
  });
  /** The day that the last time counts for: a night is the next one's until another may begin, then that of its time in. */
  readonly lastDay = computed(() => {
    const [{ today = '', clock = '', day = '' } = {}, endDay] = [this.last(), this.endDay()];
    return endDay > today || (endDay === today && minutesOf(clock) < this.nightBegins()) ? endDay : day;
  });
  /** Whether a shift of the night goes on: it lacks no time out yet. */
  readonly isNightOn = computed(() => {
    const [last, lastDay, end] = [this.last(), this.lastDay(), this.shiftEnd()];
    if (!last || !end || lastDay === last.day) return false;
    return lastDay > last.today || (lastDay === last.today && minutesOf(last.clock) <= minutesOf(end));
  });
  /** The day of a missing time out, "yyyyMMdd", with the day and the hour that are proposed, when it can be made up for. */
  readonly missed = computed(() => {
    const [last, day, end] = [this.last(), this.lastDay(), this.shiftEnd()];
    if (!last || !end || this.isNightOn()) return undefined;
    const officeEnd = day > last.day ? end : this.officeEnd();
    if (!isTimeOutMissing({ ...last, day }, officeEnd)) return undefined;
    const endDay = this.endDay();
    return { day, endDay, end: endDay > last.day ? end : timeAt(this.endAfterTimeIn(end)) };
  });

  /** The times on their way to the server. */
  readonly times = inject(Outbox).open(inOutKind((time, reply, late) => this.keep(time, reply, late)));
  /** Those that it is not known to hold, and that are tried again. */
  readonly unsent = computed(() => this.times.items().filter(({ held, refusal }) => !held && refusal === undefined));
  /** Those that it does not take, until the user decides. */
  readonly refused = computed(() => this.times.items().filter(({ refusal }) => refusal !== undefined));

  /** True while a time in, a time out or a check-in is under way, from its start to the server's answer. */
  readonly busy = this.session.own(false);
  /** What the user waits for meanwhile; nothing while it is the user who is asked. */
  readonly waitingFor = this.session.own<'position' | 'server' | 'sending' | undefined>(undefined);
  private underWay: Promise<unknown> = Promise.resolve();
  /** Whether the user is where they began it. */
  private isBack = () => true;

  /** Questions about the day are counted: of their answers, the one to the latest holds. */
  private asked = 0;
  private answered = 0;

  private readonly textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    checkIn: ['Check In', 'ရောက်ရှိမှတ်တမ်း'],
    recorded: ['already recorded', 'မှတ်တမ်းတင်ပြီးသား ဖြစ်ပါသည်'],
    waits: ['go back to confirm', 'အတည်ပြုရန် နောက်သို့ ပြန်သွားပါ'],
    notRecorded: ['not recorded', 'မှတ်တမ်း မတင်ရသေးပါ'],
  });

  constructor() {
    inject(Events).on('inoutflag', (action) => this.hear(kindOf(action)));
    const bar = inject(LoadingBarProgress);
    effect(() => {
      if (this.waitingFor()) bar.start();
      else if (untracked(bar.state) === 'running') bar.complete();
    });
  }

  /** Takes up what is stored, until a server has told more. */
  async restore(): Promise<void> {
    this.next.set((await this.store.get('inoutStatus')) ?? '');
    this.made.set(await this.store.get('lastinout'));
  }

  /** Asks the server how the day stands. False when it does not say. */
  async read(callSite?: number): Promise<boolean> {
    const take = this.question();
    const asking = { reply: having(dayStatus, (told) => !this.isRefusal(told)), callSite, mayResend: true };
    const last = await this.server.read('serviceAttendance/readLasttRecord', {}, asking);
    if (!last) return false;
    // A reply in which nothing stands is one for whoever has no record yet: it takes back none that is known.
    if (/[1-9]/.test(last.today + last.day) || !Number(this.last()?.day)) take(last);
    return true;
  }

  /** Begins a question about the day. What is called with its answer takes that up, unless something newer is known. */
  question(): (last: LastRecord) => void {
    const turn = ++this.asked;
    return (last) => {
      if (turn < this.answered || this.isRefusal(last)) return;
      this.answered = turn;
      this.take(last);
    };
  }

  /**
   * Words in place of a record are an answer for whoever has none yet. Who is known to have one is refused by them, unless
   * zeros for its day tell that it is gone.
   */
  private isRefusal(told: LastRecord): boolean {
    const { state, msgDesc } = serviceReply(told);
    const hasRecord = this.next() === 'out' || !!Number(this.last()?.day);
    return hasRecord && !told.day && !state && !!msgDesc;
  }

  /** Takes up that a day has begun: the last record is now one of an earlier day. */
  beginDay(): void {
    this.isOfToday.set(false);
    this.setClock({ today: recordToday(), clock: clockTimeOf(new Date()) });
  }

  /** Takes up what the server's clock shows now. */
  setClock(now: Pick<LastRecord, 'clock'> & Partial<Pick<LastRecord, 'today'>>): void {
    this.last.update((last) => last && { ...last, ...now });
    this.toldAt = Date.now();
  }

  /** The server's time of day, "HH:mm": what it told last, and the minutes since. */
  serverTime(): string | undefined {
    const last = this.last();
    // A phone's clock that was put back since then tells nothing.
    const minutes = Math.max(0, Math.floor((Date.now() - this.toldAt) / 60_000));
    return last && timeAt((minutesOf(last.clock) + minutes) % (24 * 60));
  }

  /**
   * Reads when the last time in was recorded, if this phone has not done it and it matters: a shift of the night ends on
   * the day after, and a missing time out lies after it.
   */
  async learnHour(): Promise<void> {
    const [user, last] = [this.session.user(), this.last()];
    const isKnown = last?.kind !== 'In' || !!this.made() || this.learnt()?.day === last.day;
    if (!user || isKnown || !(this.endsInTheMorning() || this.missed())) return;
    const times = await this.session.stay(within(dayPatience, readTimes(this.server, user.empSK, last.day)));
    if (!times) return;
    const minutes = times.filter(({ day, kind }) => day === last.day && kind === 'In').map(({ minute }) => minute);
    this.learnt.set({ day: last.day, minute: Math.max(0, ...minutes) });
  }

  /** Who came after the end of the shift, or has another shift by now, has left after they came all the same. */
  private endAfterTimeIn(shiftEnd: string): number {
    const came = this.minute();
    const ends = [shiftEnd, this.officeEnd()].map(minutesOf);
    return ends.find((end) => end > came) ?? Math.min(came + 1, 24 * 60 - 1);
  }

  private take(told: LastRecord): void {
    // The phone's clock stands in where the server has not told its own.
    const last = { ...told, today: told.today || recordToday(), clock: told.clock || clockTimeOf(new Date()) };
    this.last.set(last);
    this.toldAt = Date.now();
    this.isOfToday.set(true);
    this.expect(last.kind === 'In' ? 'out' : 'in');
    const made = this.made();
    if (!made || !isSame(last, timeOf(made))) this.forgetMade();
  }

  /** Takes up that a time was recorded today, though not by this phone's own record. */
  private hear(kind: InOut): void {
    this.answered = ++this.asked;
    this.last.update((last) => last && { ...last, day: last.today, kind });
    this.forgetMade();
    this.expect(kind === 'In' ? 'out' : 'in');
    this.learnt.set(undefined);
    void this.learnHour();
  }

  private forgetMade(): void {
    this.made.set(undefined);
    void this.store.remove('lastinout');
  }

  expect(next: NextAction): void {
    this.next.set(next);
    void this.store.set('inoutStatus', next);
  }

  /** Takes up a record that the server has taken. One that is older than the last says nothing of how the day stands. */
  private keep(record: InOutRecord, { msgCode }: InOutReply, late: boolean): void {
    const { day, kind } = timeOf(record);
    if (day < (this.last()?.day ?? '')) return;
    this.answered = ++this.asked;
    this.last.update((last) => last && { ...last, day, kind });
    this.made.set(record);
    void this.store.set('lastinout', record);
    this.expect(msgCode ?? (kind === 'In' ? 'out' : 'in'));
    // Only the server knows how the day stands after what came late.
    if (late) void this.read();
  }

  /** What a press asks for: the kind of the time is fixed with it. */
  ask(): Asked {
    const last = this.last();
    // Until something is known, the day begins with a time in.
    const next = this.next() || (last?.kind === 'In' ? 'out' : 'in');
    return { kind: next === 'in' ? 'In' : 'Out', last };
  }

  /** Whether the day stands as it did when the user asked for a time. */
  stands({ kind, last }: Asked): boolean {
    const now = this.last();
    if (!now) return true;
    return last ? isSame(now, last) : (now.kind === 'In' ? 'Out' : 'In') === kind;
  }

  /** Tries the times that wait: a new one is for what is still missing then. Nobody waits for the photos of the others. */
  async sendWaiting(): Promise<void> {
    const tell = (failure: unknown) => log.info('Unsent times', failure);
    await this.session.stay(this.times.runItems().catch(tell));
    void this.times.runFiles().catch(tell);
  }

  /**
   * Whether a time that the user asks for is still to be recorded. The server tells of what was recorded elsewhere, and the
   * user hears when the day has changed. `untold`: the server did not say, and a time may stand there by now.
   */
  async isOpen(asked: Asked, patience = dayPatience): Promise<'told' | 'untold' | false> {
    const isTold = this.stands(asked) && (await this.session.stay(within(patience, this.read())));
    if (this.stands(asked)) return isTold ? 'told' : 'untold';
    await this.tellRecorded(this.last()!.kind);
    return false;
  }

  /** Says that a time which was asked for is there already. */
  tellRecorded(kind: InOut): Promise<void> {
    return this.tell(kind, 'recorded');
  }

  /** Says that nothing was recorded, for its question closed without an answer. */
  tellNotRecorded(what: InOut | 'checkIn'): Promise<void> {
    return this.tell(what, 'notRecorded');
  }

  private tell(what: InOut | 'checkIn', how: 'recorded' | 'waits' | 'notRecorded'): Promise<void> {
    return this.overlays.toast(`${this.textData()[what]}: ${this.textData()[how]}`, 5000);
  }

  /** Runs an attendance action, unless another one is under way. */
  async alone<T>(action: () => Promise<T>): Promise<T | undefined> {
    if (this.busy()) return undefined;
    this.busy.set(true);
    const isThere = this.session.asker();
    this.isBack = this.navigation.returner();
    const done = action();
    this.underWay = done.catch(() => undefined);
    try {
      return await this.session.stay(done);
    } finally {
      // The next user may be recording a time by now.
      if (isThere()) {
        this.busy.set(false);
        this.waitingFor.set(undefined);
      }
    }
  }

  /**
   * Waits for a user who has gone on to another screen meanwhile: a question would come between them and what they do
   * there. False when they are not back in time.
   */
  async meet(what: InOut | 'checkIn'): Promise<boolean> {
    const { isBack } = this;
    if (isBack()) return true;
    const throwIfGone = this.session.watch();
    await this.tell(what, 'waits');
    for (const end = Date.now() + promptPatience; Date.now() < end;) {
      throwIfGone();
      if (isBack()) return true;
      await new Promise((later) => setTimeout(later, 300));
    }
    throwIfGone();
    await this.tell(what, 'notRecorded');
    return false;
  }

  /** Runs an attendance action once the one that is under way has its answer. */
  async inTurn<T>(action: () => Promise<T>): Promise<T | undefined> {
    const begin = this.session.later(() => this.alone(action));
    while (this.busy()) await this.underWay;
    return begin();
  }
}

function timeOf({ t3: day, t5: kind }: InOutRecord): Time {
  return { day, kind };
}

function isSame(one: Time, other: Time): boolean {
  // Servers write the day of no record as zeros, or not at all.
  return Number(one.day) === Number(other.day) && one.kind === other.kind;
}

/** The kind of time that an action names, in whatever letters. */
export function kindOf(action: string): InOut {
  return action.toLowerCase() === 'out' ? 'Out' : 'In';
}

/** Whether the last time lies on an earlier day. A phone whose clock is ahead records times of tomorrow. */
export function isOver({ today, day }: Pick<LastRecord, 'today' | 'day'>): boolean {
  return day < today;
}

/** Whether the last time in was never followed by a time out, on an earlier day or after office hours. */
export function isTimeOutMissing(last: LastRecord, officeEnd: string): boolean {
  return last.kind === 'In' && (isOver(last) || minutesOf(last.clock) > minutesOf(officeEnd));
}
