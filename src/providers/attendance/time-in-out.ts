import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Fix } from '@/platform/position/position';
import { type Asked, Attendance, dayPatience, promptPatience } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { typedHere } from '@/providers/attendance/typed-here';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { texts } from '@/providers/texts/language';
import { isUnanswered, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded, throwIfEnded } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clockTimeOf, minutesOf, recordDayOf, shownDay, timeFormat } from '@/providers/texts/time-texts';
import { within } from '@/providers/within';
import { type InOut, type InOutRecord, serverTimeReply } from '@/records/attendance/attendance';
import type { MatchedPlace } from '@/records/attendance/locations';
import type { OfficeQrRecord } from '@/records/attendance/qr';
import { record, text } from '@/records/reader';

/** How long a confirmed time waits to hear how the day stands: without an answer all of its week has to be read. */
const recordPatience = 45_000;

const officeHours = record({ end: text });

/** How a time in or out begins. */
interface Start {
  /** What the user has asked for, when that was before. */
  asked?: Asked;
  /** The user pressed the button. */
  pressed?: boolean;
  /** The app reminds the user. */
  reminder?: boolean;
  /** The user has agreed beforehand, and is asked nothing more unless the phone's clock is wrong. */
  automatic?: boolean;
  /** What is asked first; nothing begins unless it answers true. */
  mayBegin?: () => Promise<boolean>;
  /** The part of the server that a press asks for the end of office hours. */
  officeHoursAt?: 'serviceAttendance' | 'serviceLogin';
  /** No missed time out is offered to be made up for. */
  onlyToday?: boolean;
  /** Hears that the user has turned back from making up for a missed time out. */
  notMadeUp?: () => unknown;
  /** Hears whether the user, who was asked, has answered. */
  answered?: (isAnswered: boolean) => unknown;
  /** The number in the network-failure toast. */
  callSite?: number;
}

/** The server's time of day. */
interface ServerClock {
  serverTime: string;
  /** Why nothing can be recorded now. */
  refusal?: string;
}

/** A time that the user has yet to confirm. */
interface Prepared extends ServerClock {
  record: InOutRecord;
  places: MatchedPlace[];
}

/** What the user is asked under. */
interface Question extends ServerClock, Pick<Start, 'reminder' | 'onlyToday' | 'notMadeUp' | 'answered'> {
  /** Whether a photo may be taken. */
  flag?: boolean;
}

/** What the user has confirmed. */
interface Confirmed {
  record: InOutRecord;
  withPhoto?: boolean;
}

/** Records the user's times in and out, step by step with the user. */
@Service()
export class TimeInOut {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly events = inject(Events);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly photos = inject(AttendancePhotos);
  private readonly position = inject(CurrentPosition);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly signOut = inject(SignOut);
  private readonly store = inject(KeyValueStore);

  /** The place that the user has typed for a time that was not recorded. */
  private readonly typed = typedHere(this.session);

  private readonly textData = texts({
    unreachable: [
      'Nothing can be recorded now: the server cannot be reached.',
      'ဆာဗာနှင့် ချိတ်ဆက်၍ မရသဖြင့် ယခု မှတ်တမ်းတင်၍ မရပါ။',
    ],
    notAllowed: ['Nothing can be recorded here at this time.', 'ဤနေရာတွင် ယခုအချိန် မှတ်တမ်းတင်၍ မရပါ။'],
  });

  /** Begins the next time in or out, unless an attendance action is under way. True when a time was recorded. */
  async gocheckinout(start: Start = {}): Promise<boolean> {
    const tell = (failure: unknown) => this.overlays.networkFailure(failure, start.callSite ?? 342);
    const asked = start.asked ?? this.attendance.ask();
    return (await this.attendance.alone(() => this.record(asked, start).catch(tell))) === true;
  }

  /**
   * The kind of the time that an office's code is scanned for. When an earlier day lacks its time out, the user says which
   * of the two they take: the missed one is recorded here, and the code is for the time in that follows. None when they
   * turn back.
   */
  async dueAt({ n4: latitude, n5: longitude, n6, t6: t1 }: OfficeQrRecord): Promise<InOut | undefined> {
    const asked = this.attendance.ask();
    const last = this.attendance.last();
    const missed = this.attendance.missed();
    if (!last || !missed || missed.day === last.today) return asked.kind;
    const places = [{ syskey: String(n6), t1, n1: 0, n2: latitude, n3: longitude }];
    const confirmed = await this.ask(this.draft({ latitude, longitude }, asked.kind, places), places, {
      serverTime: this.attendance.serverTime()!,
    });
    if (!confirmed?.record.status) return confirmed && asked.kind;
    return (await this.send(confirmed, asked)) ? 'In' : undefined;
  }

  private async record(asked: Asked, start: Start): Promise<boolean> {
    this.events.publish('chatnoti', 'checkinclear');
    this.attendance.waitingFor.set('server');
    if (start.mayBegin && !(await start.mayBegin())) return false;
    // What is missing of an earlier day goes by the rules that come with the home data.
    const rules = within(dayPatience, this.data.followDay());
    await this.attendance.sendWaiting();
    const openness = this.attendance.isOpen(asked);
    const [isOpen, question] = await Promise.all([openness, this.prepare(asked, start, openness), rules]);
    // What the user asked for is there already, by whatever road.
    if (!isOpen) return true;
    const confirmed = question && (await this.confirm(question, start));
    if (!confirmed) return false;
    const isRecorded = await this.send(confirmed, asked, start.automatic);
    // After a refusal, or a time without a connection, the day may stand otherwise than this phone knows.
    if (!isRecorded || !this.data.reachable()) await this.readHome();
    // What waits may have been overtaken by this one.
    void this.attendance.sendWaiting();
    return isRecorded;
  }

  private async readHome(): Promise<void> {
    const reply = await this.data.getAllHomeData();
    if (reply?.state === false) await this.signOut.sessionExpired();
  }

  /** Lays a confirmed time on the phone, where it outlives the app, before anything else is done for it. */
  private async send({ withPhoto, ...time }: Confirmed, asked: Asked, quiet = false): Promise<boolean> {
    const { times } = this.attendance;
    this.attendance.waitingFor.set('sending');
    const photo = withPhoto && this.photos.next();
    const body = { ...time.record, t6: photo ? photo.name : '' };
    const throwIfGone = this.session.watch();
    const id = await times.add({ lane: 'times', body, files: photo ? [photo] : [] });
    const taken = photo && (await this.photos.takeAs(photo));
    if (taken) await times.change(id, body, [taken]);
    else if (photo) await times.remove(id);
    // Behind the camera a session may end: what has its photo waits for its user.
    throwIfGone();
    const keepTyped = () => this.typed.keep(body.locationSK === '0' ? body.t8 : '', spotOf(body));
    if (photo && !taken) {
      keepTyped();
      return false;
    }
    const isOpen = await this.attendance.isOpen(asked, recordPatience);
    if (!isOpen) {
      await times.remove(id);
      return false;
    }
    const answer = await times.deliverAndLook(id, isOpen === 'untold');
    if (answer.refusal !== undefined) {
      // The user makes a new one.
      keepTyped();
      await times.remove(id);
      await this.overlays.refusal(answer.refusal);
      return false;
    }
    // What was found there has been told of already.
    if (!quiet && answer.said !== undefined) await this.overlays.saved(answer.said);
    return true;
  }

  /** A time out is missed once office hours are over, and the tenant may have moved their end. */
  private async readOfficeEnd(service = 'serviceAttendance'): Promise<void> {
    const n1 = this.session.user()?.empSK;
    const reply = await this.server.read(
      `${service}/checkFlagAutoTimeIn`,
      { n1 },
      { reply: officeHours, callSite: 375, mayResend: true },
    );
    if (reply?.end) this.attendance.officeEnd.set(reply.end);
  }

  /** Makes the record of where the user is, and asks for the server's clock. Nothing when it is not known where they are. */
  private async prepare(
    asked: Asked,
    { pressed, officeHoursAt }: Start,
    isWanted: Promise<unknown>,
  ): Promise<Prepared | undefined> {
    this.attendance.waitingFor.set('position');
    const fix = await this.position.require(isWanted);
    if (!fix) return undefined;
    const places = await this.locations.at(fix, { n5: 0 });
    const record = this.draft(fix, asked.kind, places);
    this.attendance.waitingFor.set('server');
    const [clock] = await Promise.all([
      this.askServerTime(places[0]?.n1),
      pressed && this.readOfficeEnd(officeHoursAt),
    ]);
    return { record, places, ...clock };
  }

  /**
   * Has the user confirm the record, unless they did so beforehand. An automatic one is refused only as it is saved; how the
   * server's clock stands has come with the day, too.
   */
  private async confirm(
    { record, places, ...clock }: Prepared,
    { automatic, ...start }: Start,
  ): Promise<Confirmed | undefined> {
    const known = automatic ? { serverTime: this.attendance.serverTime() ?? clock.serverTime } : clock;
    if (automatic && !this.strangeTime(record, known.serverTime)) return { record };
    const flag = await this.store.get('timeInPhotoFlag');
    return this.ask(record, places, { ...start, ...known, flag });
  }

  /** Has the user confirm a time, or make up for a missed time out in its place. */
  private async ask(
    record: InOutRecord,
    places: MatchedPlace[],
    { serverTime, refusal, flag, reminder, onlyToday, notMadeUp, answered }: Question,
  ): Promise<Confirmed | undefined> {
    const countparam = await this.session.stay(this.locations.count());
    this.attendance.waitingFor.set(undefined);
    if (!(await this.attendance.meet(record.t5))) return undefined;
    const missed = onlyToday ? undefined : this.attendance.missed();
    const prompt = {
      inouttext: record.t5,
      serverTime,
      phoneTime: this.strangeTime(record, serverTime),
      showplace: `${record.n7},${record.n8}`,
      countparam,
      mylocdata: places,
      reminder,
      previousDay: missed?.day,
      refusal,
      flag,
      typed: this.typed.at(spotOf(record)),
    };
    const answer = await this.navigation.dialog('PopoverTimeinoutPage', prompt, promptPatience);
    answered?.(!isUnanswered(answer));
    if (isUnanswered(answer)) {
      if (answer) this.typed.keep(answer.unfinished, spotOf(record));
      if (!refusal) void this.attendance.tellNotRecorded(record.t5);
      return undefined;
    }
    this.typed.forget();
    if (answer === 'cancel') return undefined;
    if (answer === 'previous') {
      const madeUp = await this.makeUp(record, places, missed!);
      if (!madeUp) notMadeUp?.();
      return madeUp && { record: madeUp };
    }
    const { locsyskey: locationSK, locname: t8, checkPhoto: withPhoto } = answer;
    return { record: { ...record, locationSK, t8 }, withPhoto };
  }

  /** Has the user say when they left. */
  private async makeUp(
    record: InOutRecord,
    mylocdata: MatchedPlace[],
    { endDay, end }: { endDay: string; end: string },
  ) {
    const answer = await this.navigation.dialog('PopoverTimeinout2Page', {
      previousdate: endDay,
      serverTime: end,
      mylocdata,
    });
    if (!answer) void this.attendance.tellNotRecorded('Out');
    if (!answer || answer === 'cancel') return undefined;
    const { date: t3, time: t4, locsyskey: locationSK, locname: t8 } = answer;
    return { ...record, t3, t4, locationSK, t8, status: answer.status === 2 ? '2' : '1' } satisfies InOutRecord;
  }

  private draft(
    { latitude, longitude }: Pick<Fix, 'latitude' | 'longitude'>,
    t5: InOut,
    places: MatchedPlace[],
  ): InOutRecord {
    const user = this.session.user();
    if (!user) throw new SessionEnded();
    const now = new Date();
    return {
      t1: String(user.empSK),
      t2: user.attID,
      t3: recordDayOf(now),
      t4: format(now, 'HH:mm:ss'),
      t5,
      locationSK: places[0]?.syskey ?? '0',
      n7: latitude.toFixed(6),
      n8: longitude.toFixed(6),
      t8: places[0]?.t1 ?? '',
      t9: 'Other',
      ...(places.length > 0 && { countcheck: places.length > 1 ? 1 : 0 }),
      t6: '',
    };
  }

  /** The server's time of day, and why it allows no time in or out now at a place of this type. */
  private async askServerTime(n1 = 0): Promise<ServerClock> {
    const { notAllowed, unreachable } = this.textData();
    const phoneTime = clockTimeOf(new Date());
    try {
      const { state, msgDesc, t1 } = await this.server.post(
        'serviceAttendance/getServerTimeIn',
        { n1 },
        { reply: serverTimeReply, mayResend: true },
      );
      if (t1) this.attendance.setClock({ clock: t1 });
      return { serverTime: t1 || phoneTime, refusal: state ? undefined : msgDesc || notAllowed };
    } catch (failure) {
      throwIfEnded(failure);
      return { serverTime: phoneTime, refusal: unreachable };
    }
  }

  /** The day and time that a record carries, from the phone's clock, when that is minutes off the server's. */
  private strangeTime({ t3, t4 }: InOutRecord, serverTime: string): string | undefined {
    const day = this.attendance.last()?.today ?? t3;
    const isRight = t3 === day && Math.abs(minutesOf(t4) - minutesOf(serverTime)) <= 5;
    return isRight ? undefined : `${shownDay(t3)} ${timeFormat(t4)}`;
  }
}

function spotOf({ n7, n8 }: Pick<InOutRecord, 'n7' | 'n8'>) {
  return { latitude: Number(n7), longitude: Number(n8) };
}
