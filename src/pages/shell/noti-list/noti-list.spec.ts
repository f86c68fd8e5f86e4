import { TestBed } from '@angular/core/testing';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { notifications } from '@sandbox/company/notifications';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';

/** 70 notifications, numbered from 1 in their order. */
const all = notifications(70).map((row, index) => ({ ...row, t3: `Notice ${index + 1}.` }));

describe('the notification list', () => {
  it('loads page after page, and asks again for one that failed', async () => {
    const starts: unknown[] = [];
    const { page } = await openScreen(
      'NotiListPage',
      {},
      {
        prepare: (server) =>
          server.on('serviceNotification/getNotilist', ({ start, end }) => {
            const isFirstTime = !starts.includes(start);
            starts.push(start);
            if (start !== 0 && isFirstTime) throw new Unreachable();
            return { totalCount: all.length, data: all.slice(Number(start), Number(end)) };
          }),
      },
    );
    await expect.element(page.getByText('Notice 1.')).toBeVisible();
    await scrollToEnd(() => expect(document.body.textContent).toContain('Notice 60.'));
    await expect.element(page.getByText("Can't connect right now. [005-]").first()).toBeVisible();
    await scrollToEnd(() => expect(document.body.textContent).toContain('Notice 70.'));
    expect(starts).toEqual([0, 30, 30, 60, 60]);
    await expect.element(page.getByText('Notice 1.')).toBeInTheDocument();
  });

  it('marks a tapped notification as read and opens what it is about', async () => {
    const { page, server } = await openScreen('NotiListPage');
    const push = vi.spyOn(TestBed.inject(Navigation), 'push').mockResolvedValue();
    const unread = () => document.querySelectorAll('page-noti-list .unread').length;
    await expect.poll(unread).toBe(4);
    await page.getByText('You have not timed out yesterday.').first().click();
    expect(push).toHaveBeenCalledWith('AttendTrackingTabPage');
    await expect.poll(unread).toBe(3);

    server.on('serviceNotification/getNotilist', () => ({ totalCount: 0 }));
    TestBed.inject(Events).publish('remove-noti');
    await expect.element(page.getByText('No Result Found')).toBeVisible();
  });

  it('shows a notification whose fields are null, and no time for it', async () => {
    const data = [{ n1: '2', n2: '0', t3: 'No day.', t4: null, t5: null, notitype: null }, all[5]];
    const prepare = (server: Sandbox) =>
      server.on('serviceNotification/getNotilist', () => ({ totalCount: '2', data }));
    const { page } = await openScreen('NotiListPage', {}, { prepare });
    await expect.element(page.getByText('Notice 6.')).toBeVisible();
    expect(document.querySelector('page-noti-list .unread')?.textContent).toMatch(/^Vantor Zelk\s*No day\.$/);
  });
});
