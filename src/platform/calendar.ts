import { Service } from '@angular/core';
import { isPhone, platformName } from '@/platform/phone';

export interface DeviceEvent {
  title: string;
  place: string;
  notes: string;
  /** Of an all-day event, a moment of its first and of its last day, by the phone's clock. */
  start: Date;
  end: Date;
  allDay: boolean;
}

/** The phone's own calendar. */
@Service()
export class DeviceCalendar {
  /** The events that touch the time between two moments; fails when the user keeps them to themselves. */
  async events(from: Date, to: Date): Promise<DeviceEvent[]> {
    if (!isPhone) return SANDBOX ? sampleEvents().filter(({ start, end }) => end >= from && start <= to) : [];
    const { CapacitorCalendar } = await import('@ebarooni/capacitor-calendar');
    const access =
      platformName === 'ios'
        ? await CapacitorCalendar.requestFullCalendarAccess()
        : await CapacitorCalendar.requestReadOnlyCalendarAccess();
    if (access.result !== 'granted') throw new Error('No access to the calendar');
    const { result } = await CapacitorCalendar.listEventsInRange({ from: from.getTime(), to: to.getTime() });
    return result.map(({ title, location, description, startDate, endDate, isAllDay }) => {
      const utcDays = isAllDay && platformName === 'android';
      return {
        title,
        place: location ?? '',
        notes: description ?? '',
        start: utcDays ? localDay(startDate) : new Date(startDate),
        end: utcDays ? localDay(endDate - 1) : new Date(endDate),
        allDay: isAllDay,
      };
    });
  }
}

/** Android keeps all-day events as days of UTC, up to the midnight after the last. */
function localDay(time: number): Date {
  const day = new Date(time);
  return new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate());
}

/** A browser has no calendar: the sandbox's build makes one up, which can be refused as a phone's can. */
function sampleEvents(): DeviceEvent[] {
  if (localStorage.getItem('sandbox-calendar') === 'refused') throw new Error('No access to the calendar');
  const today = new Date();
  const at = (days: number, hour = 0) => new Date(today.getFullYear(), today.getMonth(), today.getDate() + days, hour);
  return [
    { title: 'Call with the supplier', place: 'Meeting Room 2', start: at(0, 10), end: at(0, 11), allDay: false },
    { title: 'Stocktaking', place: 'Warehouse', start: at(-2), end: at(-2), allDay: true },
    { title: 'Trade fair', place: 'Mandalay', start: at(-37), end: at(-36), allDay: true },
  ].map((event) => ({ ...event, notes: '' }));
}
