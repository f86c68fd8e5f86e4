import { TestBed } from '@angular/core/testing';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/navigation';
import { openScreen } from '@/testing/open-screen';
import { notifications } from '../../../../sandbox/notifications';
import { Unreachable } from '../../../../sandbox/sandbox';

/** 70 notifications, numbered from 1 in their order. */
const all = notifications(70).map((row, index) => ({ ...row, t3: `Notice ${index + 1}.` }));

function toEnd() {
  const list = document.querySelector('page-noti-list ion-content')!;
  return (list as HTMLIonContentElement).scrollToBottom();
}

describe('the notification list', () => {
  it('loads page after page, and asks again for one that failed', async () => {
    let reachable = true;
    const { page, server } = await openScreen(
      'NotiListPage',
      {},
      {
        prepare: (server) =>
          server.on('serviceNotification/getNotilist', ({ start, end }) => {
            if (!reachable) throw new Unreachable();
            return { totalCount: all.length, data: all.slice(Number(start), Number(end)) };
          }),
      },
    );
    await expect.element(page.getByText('Notice 30.')).toBeInTheDocument();
    reachable = false;
    await toEnd();
    await expect.element(page.getByText("Can't connect right now. [005-]")).toBeVisible();
    await expect.element(page.getByText('Notice 30.')).toBeInTheDocument();
    reachable = true;
    for (const last of [60, 70]) {
      await vi.waitFor(async () => {
        await document.querySelector<HTMLIonContentElement>('page-noti-list ion-content')!.scrollToPoint(0, 0);
        await toEnd();
        expect(document.body.textContent).toContain(`Notice ${last}.`);
      });
    }
    const pages = server.requests.filter(({ operation }) => operation === 'serviceNotification/getNotilist');
    expect(pages.map(({ body }) => body['start'])).toEqual([0, 30, 30, 60]);
    await expect.element(page.getByText('Notice 1.')).toBeInTheDocument();
  });

  it('marks a tapped notification as read and opens what it is about', async () => {
    const { page, server } = await openScreen('NotiListPage');
    const pushByName = vi.spyOn(TestBed.inject(Navigation), 'pushByName').mockResolvedValue();
    const unread = () => document.querySelectorAll('page-noti-list .unread').length;
    await vi.waitFor(() => expect(unread()).toBe(4));
    await page.getByText('You have not timed out yesterday.').first().click();
    expect(pushByName).toHaveBeenCalledWith('AttendTrackingTabPage');
    await vi.waitFor(() => expect(unread()).toBe(3));

    server.on('serviceNotification/getNotilist', () => ({ totalCount: 0 }));
    TestBed.inject(Events).publish('remove-noti');
    await expect.element(page.getByText('No Result Found')).toBeVisible();
  });
});
