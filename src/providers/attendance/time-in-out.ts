import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Fix } from '@/platform/position/position';
import { Attendance, minutesOf, promptPatience } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { InOutOutbox } from '@/providers/attendance/in-out-outbox';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clockTimeOf, recordDayOf, shownDay, timeFormat } from '@/providers/texts/time-texts';
import { type InOutRecord, serverTimeReply } from '@/records/attendance/attendance';
import type { MatchedPlace } from '@/records/attendance/locations';
import { record, text } from '@/records/reader';

const officeHours = record({ end: text });

/** How a time in or out begins. */
interface Start {
  /** The user pressed the button. */
  pressed?: boolean;
  /** The app reminds the user. */
  reminder?: boolean;
  /** The user has agreed beforehand and is asked nothing more. */
  automatic?: boolean;
  /** What is asked first; nothing begins unless it answers true. */
  mayBegin?: () => Promise<boolean>;
  /** The part of the server that a press asks for the end of office hours. */
  officeHoursAt?: 'serviceAttendance' | 'serviceLogin';
  /** No missed time out is offered to be made up for. */
  onlyToday?: boolean;
  /** Hears that the user has turned back from making up for a missed time out. */
  notMadeUp?: () => unknown;
  /** The number in the network-failure toast. */
  callSite?: number;
}

/** Records the user's times in and out, step by step with the user. */
@Service()
export class TimeInOut {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly events = inject(Events);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly outbox = inject(InOutOutbox);
  private readonly overlays = inject(Overlays);
  private readonly photos = inject(AttendancePhotos);
  private readonly position = inject(CurrentPosition);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly sending = this.session.own<Promise<boolean | undefined> | undefined>(undefined);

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
    return (await this.attendance.alone(() => this.record(start).catch(tell))) === true;
  }

  /**
   * Sends what earlier attempts have left behind. True when the server took any of it; the rest stays. Whoever asks
   * meanwhile waits for the same end, after which a time in or out can begin.
   */
  async sendWaiting(): Promise<boolean> {
    const send = () => this.outbox.sendWaiting().catch(() => false);
    const sending = this.sending() ?? this.attendance.alone(send);
    this.sending.set(sending);
    const sent = await sending;
    if (this.sending() === sending) this.sending.set(undefined);
    return !!sent;
  }

  private async record(start: Start): Promise<boolean> {
    this.events.publish('chatnoti', 'checkinclear');
    const next = this.attendance.next();
    this.attendance.waitingFor.set('server');
    if (start.mayBegin && !(await start.mayBegin())) return false;
    const hadWaiting = await this.catchUp();
    // What the user pressed for is there already: they did not ask for the time after it.
    if (hadWaiting && this.attendance.next() !== next) return true;
    if (await this.outbox.sendWaiting()) {
      // Only the server knows how the day stands after what was sent late.
      await this.data.getAllHomeData();
      return true;
    }
    this.attendance.waitingFor.set('position');
    const fix = await this.position.require();
    const record = fix && (await this.confirm(fix, start));
    if (!record) return false;
    const isRecorded = await this.outbox.send(record, start.automatic);
    // After a refusal, or a time without a connection, the day may stand otherwise than this phone knows.
    if (!isRecorded || !this.data.reachable()) await this.data.getAllHomeData();
    return isRecorded;
  }

  /** Asks how the day stands when a new one has begun, or when a time waits that may be recorded by now: true then. */
  private async catchUp(): Promise<boolean> {
    await this.outbox.restore();
    const hasWaiting = this.outbox.waiting().length > 0;
    await (hasWaiting ? this.data.getAllHomeData() : this.data.followDay());
    await this.outbox.settleByLast();
    return hasWaiting;
  }

  /** A time out is missed once office hours are over, and the tenant may have moved their end. */
  private async readOfficeEnd(service = 'serviceAttendance'): Promise<void> {
    const n1 = this.session.user()?.empSK;
    const reply = await this.server.read(
      `${service}/checkFlagAutoTimeIn`,
      { n1 },
      { reply: officeHours, callSite: 375 },
    );
    if (reply?.end) this.attendance.officeEnd.set(reply.end);
  }

  /** Makes the record and has the user confirm it under the server's clock; nothing when there is none to be sent. */
  private async confirm(
    fix: Fix,
    { automatic, pressed, reminder, officeHoursAt, onlyToday, notMadeUp }: Start,
  ): Promise<InOutRecord | undefined> {
    const places = await this.locations.at(fix, { n5: 0 });
    const record = this.draft(fix, places);
    this.attendance.waitingFor.set('server');
    const [{ serverTime, refusal }] = await Promise.all([
      this.askServerTime(places[0]?.n1),
      pressed && this.readOfficeEnd(officeHoursAt),
    ]);
    if (automatic) return record;

    this.attendance.waitingFor.set(undefined);
    const missed = onlyToday ? undefined : this.attendance.missed();
    const prompt = {
      inouttext: record.t5,
      serverTime,
      phoneTime: this.strangeTime(record),
      showplace: `${record.n7},${record.n8}`,
      mylocdata: places,
      reminder,
      previousDay: missed?.day,
      refusal,
      flag: await this.store.get('timeInPhotoFlag'),
    };
    const answer = await this.navigation.dialog('PopoverTimeinoutPage', prompt, promptPatience);
    if (!answer) return undefined;
    if (answer === 'previous') {
      const madeUp = await this.makeUp(record, places, missed!);
      if (!madeUp) notMadeUp?.();
      return madeUp;
    }
    const photo = answer.checkPhoto ? await this.photos.take('timein') : undefined;
    if (answer.checkPhoto && !photo) return undefined;
    return { ...record, locationSK: answer.locsyskey, t8: answer.locname, t6: photo?.name ?? '' };
  }

  /** Has the user say when they left. */
  private async makeUp(record: InOutRecord, mylocdata: MatchedPlace[], { day, end }: { day: string; end: string }) {
    const answer = await this.navigation.dialog('PopoverTimeinout2Page', {
      previousdate: day,
      serverTime: end,
      mylocdata,
    });
    if (!answer) return undefined;
    const { date: t3, time: t4, locsyskey: locationSK, locname: t8 } = answer;
    return { ...record, t3, t4, locationSK, t8, status: answer.status === 2 ? '2' : '1' } satisfies InOutRecord;
  }

  private draft({ latitude, longitude }: Fix, places: MatchedPlace[]): InOutRecord {
    const user = this.session.user();
    if (!user) throw new SessionEnded();
    const now = new Date();
    return {
      t1: String(user.empSK),
      t2: user.attID,
      t3: recordDayOf(now),
      t4: format(now, 'HH:mm:ss'),
      t5: this.attendance.next() === 'in' ? 'In' : 'Out',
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
  private async askServerTime(n1 = 0): Promise<{ serverTime: string; refusal?: string }> {
    const { notAllowed, unreachable } = this.textData();
    const phoneTime = clockTimeOf(new Date());
    try {
      const { state, msgDesc, t1 } = await this.server.post(
        'serviceAttendance/getServerTimeIn',
        { n1 },
        { reply: serverTimeReply },
      );
      const serverTime = t1 || phoneTime;
      this.attendance.last.update((last) => last && { ...last, t2: serverTime });
      return { serverTime, refusal: state ? undefined : msgDesc || notAllowed };
    } catch (failure) {
      if (failure instanceof SessionEnded) throw failure;
      return { serverTime: phoneTime, refusal: unreachable };
    }
  }

  /** The day and time that a record carries, from the phone's clock, when that is minutes off the server's. */
  private strangeTime({ t3, t4 }: InOutRecord): string | undefined {
    const { t1: day = t3, t2: time = t4 } = this.attendance.last() ?? {};
    const isRight = t3 === day && Math.abs(minutesOf(t4) - minutesOf(time)) <= 5;
    return isRight ? undefined : `${shownDay(t3)} ${timeFormat(t4)}`;
  }
}
