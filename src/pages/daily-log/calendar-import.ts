import { DestroyRef, inject, Service } from '@angular/core';
import { DeviceCalendar, type DeviceEvent } from '@/platform/calendar';
import { platformName } from '@/platform/phone';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { checkInvalidChar } from '@/providers/daily-log/word-mask';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, throwIfEnded } from '@/providers/session/session';
import { recordDayOf } from '@/providers/texts/time-texts';
import { type CalendarImportItem, calendarImportItem } from '@/records/attendance/daily-log';
import { anything, list, record } from '@/records/reader';
import { calendarItems, datesOf, type Days, olderDays, readDays, thisMonth } from './calendar-items';

/** What an import sends: the first and the last day that it stands for, and its items. */
export interface Imported {
  t1: string;
  t2: string;
  arr: CalendarImportItem[];
}

/** What the server was sent last, as JSON. */
@Service()
class LastImport {
  readonly sent = inject(Session).own('');
}

/**
 * Copies the events of the phone's calendar into the user's daily log, for one screen. It never fails, and answers whether
 * the log may hold something new.
 */
export class CalendarImport {
  private readonly calendar = inject(DeviceCalendar);
  private readonly last = inject(LastImport);
  private readonly life = inject(DestroyRef);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private kept: Days = thisMonth.kept;

  /** `sentTitle` tells how the title of an event goes to the server. */
  constructor(private readonly sentTitle = checkInvalidChar) {}

  /** Imports for the weeks around today. The days that are kept stay those of the import before. */
  getCalendarForOneMonth(week: number): Promise<boolean> {
    return this.run(week, thisMonth.told);
  }

  /** Imports for the week that shows and those before it. */
  getOlderCalendar(week: number): Promise<boolean> {
    this.kept = olderDays(week);
    return this.run(week, this.kept);
  }

  /** Sends only those items that the server says it lacks. No control offers this at present. */
  async checkCalendar(imported: Imported): Promise<void> {
    const fields = { n1: this.session.user()?.empSK, ...imported };
    const reply = await this.server.read('serviceDailyLog/checkCalendarEvent', fields, {
      reply: record({ arr: list(calendarImportItem) }),
    });
    if (reply?.arr.length) await this.insertCalendar({ ...imported, arr: reply.arr });
  }

  /** Sends the items if the user agrees. No control offers this at present. */
  async confirmInsertCalendar(imported: Imported): Promise<void> {
    if (await this.overlays.confirm('Insert new calendar events?')) await this.insertCalendar(imported);
  }

  private async run(week: number, told: Days): Promise<boolean> {
    const [now, kept] = [new Date(), this.kept];
    const [from, to] = datesOf(readDays(week, platformName), now);
    const reading = this.calendar.events(from, to).catch((failure) => void this.showCalenderAccessAlert(failure));
    const events = await this.session.stay(reading);
    const arr = events && this.itemsOf(events, kept, now);
    const [t1, t2] = datesOf(told, now).map(recordDayOf);
    return !!arr && this.insertCalendar({ t1, t2, arr });
  }

  private itemsOf(events: DeviceEvent[], kept: Days, now: Date): CalendarImportItem[] | undefined {
    try {
      return calendarItems(events, kept, now).map((item) => ({ ...item, t1: this.sentTitle(item.t1) }));
    } catch (failure) {
      const { name, message } = failure as Error;
      if (platformName !== 'ios' && !this.life.destroyed) void this.overlays.alert({ title: name, message }, ['OK']);
      void this.insertEVListandErrorMsg(message);
      return undefined;
    }
  }

  private async insertCalendar(imported: Imported): Promise<boolean> {
    const fields = { n1: this.session.user()?.empSK, ...imported };
    const reply = await this.server.read('serviceDailyLog/insertCalendarEvent', fields, { reply: anything });
    const sent = JSON.stringify(imported);
    if (reply === undefined || sent === this.last.sent()) return false;
    this.last.sent.set(sent);
    return true;
  }

  private async showCalenderAccessAlert(failure: unknown): Promise<void> {
    if ((await this.store.get('checkedStatus')) === 1 || this.life.destroyed) return;
    const message = failure instanceof Error ? failure.message : String(failure);
    const isSilenced = await this.overlays.notice({ title: 'Warning!', message }, "Don't show me again", 'Close');
    if (isSilenced !== undefined) await this.store.save('checkedStatus', Number(isSilenced));
  }

  /** Tells the server what went wrong, and nothing of the calendar. A report that fails is reported once. */
  private async insertEVListandErrorMsg(message: string): Promise<void> {
    const operation = 'serviceLog/insertlogwithstring';
    const arr = platformName === 'ios' ? 'getcalendarIOS method' : 'getCalendar method';
    await this.server.post(operation, { arr, t1: message }, { reply: anything }).catch((failure) => {
      throwIfEnded(failure);
      const fields = { arr: 'Bad request insertEVListandErrorMsg', t1: failure.status ?? 0 };
      return this.server.read(operation, fields, { reply: anything });
    });
  }
}
