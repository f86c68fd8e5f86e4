import { Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { addDays } from 'date-fns';
import type { ScreenName } from '@/app/screens';
import { ListStatus } from '@/components/lists/list-status';
import { recordToday, shownDay } from '@/providers/texts/time-texts';
import { drawApp, employee, openScreen, signIn } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';
import { atRest } from '@/testing/tour';
import type { Row } from '@/tour/row';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

/** The phone wakes on the next day, with the app as it was left. */
function wakeTomorrow(): void {
  vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) });
  document.dispatchEvent(new Event('visibilitychange'));
}

describe('an app that is left open overnight', () => {
  it('turns to the new day while its home screen is looked at', async () => {
    vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date().setHours(23, 59, 30) });
    const prepare: Parameters<typeof drawApp>[0]['prepare'] = (server) =>
      server.attendance.push({ ...server.attendance[0], t1: String(employee), t3: recordToday() });
    const { page } = await openScreen('HomePage', {}, { prepare });
    await expect.element(page.getByText('Timed in')).toBeVisible();
    const before = shownDay(recordToday());
    vi.advanceTimersByTime(60_000);
    await expect.element(page.getByText('No time out on')).toBeVisible();
    await expect.element(page.getByText(before)).toBeVisible();
  });

  it.each<[ScreenName, operation: string]>([
    ['RequestdailylogPage', 'readMyDay'],
    ['RequestdailylogPage', 'readLasttRecord'],
    ['CheckSummaryPage', 'getATTRecordList'],
    ['CheckSummaryRoPage', 'getRoSummary'],
    ['MyteamorgPage', 'orgchart1'],
    ['PendingmainPage', 'pendingcount'],
    ['SupertabsPage', 'searchChatList1'],
  ])('shows today on %s', async (name, operation) => {
    const { server } = await drawApp({});
    const row: Row = rows[name];
    await signIn(server, Number(row.as ?? employee));
    await visit(name, row, server, TestBed.inject(Injector));
    await atRest(server);
    const before = sentTo(server, operation).length;
    expect(before).toBeGreaterThan(0);
    wakeTomorrow();
    await expect.poll(() => sentTo(server, operation).length).toBe(before + 1);
  });

  it('tells the day of rows that it still shows without a network', async () => {
    const [before, asOf] = [shownDay(recordToday()), signal(new Date())];
    const list = { rows: signal(['row']), failed: signal(true), asOf, isLoading: signal(false), reload: vi.fn() };
    const status = TestBed.createComponent(ListStatus);
    status.componentRef.setInput('list', list);
    await status.whenStable();
    const text = () => (status.nativeElement as HTMLElement).textContent;
    expect(text()).not.toContain(before);
    wakeTomorrow();
    await expect.poll(text).toContain(before);
  });
});
