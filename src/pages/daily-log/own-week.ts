import { computed, effect, inject, signal, untracked } from '@angular/core';
import { differenceInCalendarDays, parseISO } from 'date-fns';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { kindOfRow, weekQuestion } from '@/providers/daily-log/week';
import { Events } from '@/providers/events';
import { serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { Session } from '@/providers/session/session';
import { onNewDay, Today } from '@/providers/today';
import type { MyDayRow } from '@/records/attendance/daily-log';
import type { CalendarImport } from './calendar-import';

/** One week of the user's own, into which the phone's calendar is imported. It begins with this week. */
export function ownWeek(calendar: CalendarImport) {
  const { box } = inject(DailyLogs);
  const navigation = inject(Navigation);
  const session = inject(Session);
  const empSK = computed(() => session.user()?.empSK);
  const today = inject(Today).day;
  const weeksAgo = signal(0);

  const list = serverList(() => {
    if (empSK() === undefined) return undefined;
    const storeKey = weeksAgo() === 0 ? 'dailyreportoffline' : undefined;
    // What is there has arrived, though its reply may be lost.
    const hear = (rows: MyDayRow[]) => box.settle(rows.filter((row) => kindOfRow(row) === 'entry'));
    return { ...weekQuestion(empSK(), weeksAgo(), 410), storeKey, quietOffline: false, hear };
  });
  inject(Events).on('getdailyloglist', list.reload);
  onReopening(list.catchUp);
  // The weeks are counted from today.
  onNewDay(() => weeksAgo.set(0));

  const importMonth = async () => void ((await calendar.getCalendarForOneMonth(weeksAgo())) && list.reload());
  const importOlder = async () => void ((await calendar.getOlderCalendar(weeksAgo())) && list.reload());
  /** What is to be seen, and the week before, where it may stand: servers begin their weeks on a day of their own. */
  const sought = signal<{ day: string; before: number } | undefined>(undefined);
  effect(() => {
    const { day, before } = sought() ?? {};
    if (before === undefined || list.isLoading() || list.failed()) return;
    untracked(() => {
      sought.set(undefined);
      if (!list.rows().some(({ t1 }) => t1 === day)) weeksAgo.set(before);
    });
  });

  // The week does not wait for the calendar, which may have to ask the user first.
  void importMonth();

  return {
    ...list,
    importMonth,
    importOlder,
    /** Turns to the week of a day. */
    showDay: (day: string) => {
      const weeks = Math.max(0, differenceInCalendarDays(parseISO(today()), parseISO(day)) || 0) / 7;
      weeksAgo.set(Math.floor(weeks));
      sought.set({ day, before: Math.ceil(weeks) });
    },
    /** Opens an entry of the week, or a new event. */
    gotodailyreport: (data: MyDayRow | '') =>
      navigation.push('RequestdailylognewPage', { data, status: 1, fromPage: 'myDay' }),
    /**
     * Goes back by a week, or asks again for one that did not come; one without entries may be told in words. One import
     * serves five weeks.
     */
    async older(): Promise<void> {
      if (list.failed() && !list.refusal() && weeksAgo() > 0) return list.reload();
      sought.set(undefined);
      weeksAgo.update((weeks) => weeks + 1);
      if (weeksAgo() % 5 === 0) await importOlder();
    },
  };
}
