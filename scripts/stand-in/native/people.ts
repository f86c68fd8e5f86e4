import type { ContactsPlugin } from '@capacitor-community/contacts';
import type { CapacitorCalendarPlugin } from '@ebarooni/capacitor-calendar';
import type { Native, Phone } from './native.ts';

/** The phone book and the calendar. */
export function people({ now }: Phone) {
  const Contacts: Native<ContactsPlugin> = {
    requestPermissions: () => ({ contacts: now.refused.has('contacts') ? 'denied' : 'granted' }),
    getContacts: () => ({
      contacts: now.contacts.map(({ name, number }, index) => ({
        contactId: String(index),
        name: { display: name, given: name, middle: null, family: null, prefix: null, suffix: null },
        phones: [{ type: 'mobile' as never, label: null, isPrimary: null, number }],
      })),
    }),
  };

  const access = () => ({ result: now.refused.has('calendar') ? ('denied' as const) : ('granted' as const) });
  const CapacitorCalendar: Native<CapacitorCalendarPlugin> = {
    requestFullCalendarAccess: access,
    requestReadOnlyCalendarAccess: access,
    listEventsInRange: ({ from, to }) => ({
      result: now.events
        .map(({ title, start, end }) => ({
          title,
          startDate: start.getTime(),
          endDate: end.getTime(),
          isAllDay: false,
        }))
        .filter(({ startDate, endDate }) => endDate >= from && startDate <= to) as never,
    }),
  };
  return { CapacitorCalendar, Contacts };
}
