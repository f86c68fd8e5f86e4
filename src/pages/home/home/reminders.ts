import { inject, Service } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type Asked, Attendance, isOver } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { minutesOf, recordToday } from '@/providers/texts/time-texts';
import { type InOut, inOut, type LastRecord } from '@/records/attendance/attendance';
import type { AttendanceFlags } from '@/records/home/home';
import { flag, record } from '@/records/reader';

/** The hours in which an automatic time in is offered; after them it is an automatic time out. */
const automaticFrom = minutesOf('09:01');
const automaticUntil = minutesOf('17:30');

/**
 * Whether a time in or time out is missing that the user is to be reminded of. After an attendance notification the
 * hour does not matter.
 */
export function isReminderDue(
  last: LastRecord,
  { start, end, msgDesc, state }: Partial<AttendanceFlags>,
  notified: boolean,
): boolean {
  const { clock, kind } = last;
  if (kind === 'In' && isOver(last)) return true;
  if (msgDesc !== 'true') return false;
  const now = minutesOf(clock);
  const isLate = now > minutesOf(end || '173000');
  if (kind === 'In') return notified || isLate;
  if (!isOver(last) && state) return false;
  return notified || (now > minutesOf(start || '090000') && !isLate);
}

/** Whether to offer a time in or time out that is recorded without further questions. */
export function isAutomaticDue(last: LastRecord): boolean {
  const now = minutesOf(last.clock);
  if (now > automaticUntil) return isOver(last) || last.kind === 'In';
  return now >= automaticFrom && (isOver(last) || last.kind === 'Out');
}

/** Starts a time in or out by itself when the day calls for one. */
@Service()
export class Reminders {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly timeInOut = inject(TimeInOut);

  private readonly textData = texts({
    In: ['Auto Time In?', 'အလုပ်ဝင်ချိန် အလိုအလျောက် မှတ်မလား။'],
    Out: ['Auto Time Out?', 'အလုပ်ဆင်းချိန် အလိုအလျောက် မှတ်မလား။'],
  });
  private readonly asking = this.session.own(false);
  /** Set once the user was asked on this visit to the app. */
  private readonly reminded = this.session.own(false);
  /** The day of a notice that the user has not answered yet, and how it stood: they are asked at any hour of it. */
  private readonly notice = this.session.own<(Asked & { today: string }) | undefined>(undefined);

  constructor() {
    // The camera and the scanner hide the app too, but are no end of a visit.
    inject(AppLife).onPause(() => {
      if (!this.attendance.busy()) this.reminded.set(false);
    });
  }

  /** Takes up that a notice has come. False while the one before it holds. */
  takeNotice(): boolean {
    if (this.isNotified()) return false;
    this.notice.set({ ...this.attendance.ask(), today: recordToday() });
    this.reminded.set(false);
    return true;
  }

  /** A notice holds until it was answered, a time was recorded or its day is over. */
  private isNotified(): boolean {
    const notice = this.notice();
    return notice?.today === recordToday() && this.attendance.stands(notice);
  }

  /**
   * Called once the home data are there. At most one thing is asked, and only once on a visit to the app, unless a notice
   * comes: what a tapped one asks for comes first.
   */
  async readTimeInOutRemainder(flags: Partial<AttendanceFlags>): Promise<void> {
    await this.attendance.learnHour();
    const last = this.attendance.told();
    if (await this.store.get('checkinoutnoti')) {
      await this.store.remove('checkinoutnoti');
      this.reminded.set(true);
      await this.timeInOut.gocheckinout({ answered: this.hear });
    } else if (this.reminded() || this.attendance.isNightOn()) {
      return;
    } else if (last && flags.reminderflag && isReminderDue(last, flags, this.isNotified())) {
      this.reminded.set(true);
      await this.timeInOut.gocheckinout({ reminder: true, answered: this.hear });
    } else if (last && flags.autoTimeIn && flags.msgDesc === 'true' && isAutomaticDue(last)) {
      this.reminded.set(true);
      await this.autoTimeInOutPrompt(last.kind === 'In' ? 'Out' : 'In');
    }
  }

  /** A question that a push has closed, or whose answer led to nothing, comes again with the user; another ends the notice. */
  private readonly hear = (isAnswered: boolean) => (isAnswered ? this.notice.set(undefined) : this.reminded.set(false));

  private async autoTimeInOutPrompt(t1: InOut): Promise<void> {
    if (this.asking() || this.attendance.busy()) return;
    this.asking.set(true);
    const asked = this.attendance.ask();
    const agreed = await this.overlays.confirm(this.textData()[t1]);
    this.asking.set(false);
    this.hear(agreed !== undefined);
    if (!agreed) return;
    const reply = await this.server.read(
      'serviceAttendance/checkAutoTimeIn',
      { n1: this.session.user()?.empSK, t1 },
      { reply: record({ checkflag: flag, t5: inOut }), changes: true, callSite: 379 },
    );
    if (!reply) this.hear(false);
    else if (reply.checkflag) {
      // The server has the record already, and tells what it expects next.
      this.events.publish('inoutflag', reply.t5 === 'In' ? 'Out' : 'In');
      await Promise.all([this.data.getAllHomeData(), this.attendance.tellRecorded(t1)]);
    } else if (this.attendance.stands(asked)) {
      // Only what was agreed to: the user may have recorded it by hand while the answer was on its way.
      await this.timeInOut.gocheckinout({ automatic: true, asked, answered: this.hear });
    }
  }
}
