import { TestBed } from '@angular/core/testing';
import { type Sandbox } from '@sandbox/sandbox';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';

const rows =
  (which = '') =>
  () =>
    [...document.querySelectorAll<HTMLTableRowElement>(`tbody tr${which}`)].map(({ cells }) =>
      [...cells].map((cell) => cell.textContent).join('|'),
    );

/** Opens a screen anew while the server is out of reach. */
async function reopenUnreachable(name: 'HolidaysetuplistPage' | 'WorkingHoursPage', server: Sandbox) {
  server.distort = outOfReach;
  await TestBed.inject(Navigation).setRoot(name);
}

beforeEach(() => void vi.setSystemTime(new Date(2025, 2, 5, 10)));

describe('the holidays', () => {
  it('show last first with today marked, are searched by day and name, and stay without the server', async () => {
    const dataList = [
      { t1: '20240305', t2: 'Founding' },
      { t1: '20250305', t2: 'Jubilee' },
      { t1: '20250327', t2: 'Full moon' },
    ];
    const prepare = (server: Sandbox) => server.on('serviceHoliday/getHolidayList', () => ({ dataList }));
    const { page, server } = await openScreen('HolidaysetuplistPage', {}, { prepare });
    await expect.poll(rows('[aria-current]')).toEqual(['05/03/2025|_|Jubilee']);
    await page.getByRole('searchbox').fill('03/2025');
    await expect.poll(rows()).toEqual(['27/03/2025|_|Full moon', '05/03/2025|_|Jubilee']);
    await page.getByRole('searchbox').fill('FOUND');
    await expect.poll(rows()).toEqual(['05/03/2024|_|Founding']);

    await reopenUnreachable('HolidaysetuplistPage', server);
    await expect.poll(rows()).toHaveLength(3);
  });
});

describe('the working hours', () => {
  it('know Wednesday by both its codes, and stay without the server', async () => {
    const dataList = [
      { t4: 'Sun', t3: '-' },
      { t4: 'Wed', t3: '09:00 AM - 12:00 PM' },
      { t4: 'Wes', t3: '01:00 PM - 05:30 PM' },
    ];
    const week = ['Sunday||', 'Wednesday|09:00 AM|12:00 PM', 'Wednesday|01:00 PM|05:30 PM'];
    const prepare = (server: Sandbox) => server.on('serviceShift/getRosterList', () => ({ dataList }));
    const { page, server } = await openScreen('WorkingHoursPage', {}, { prepare });
    await expect.poll(rows('[aria-current]')).toEqual(week.slice(1));
    await expect.element(page.getByText('Date : 05/Mar/2025')).toBeVisible();

    await reopenUnreachable('WorkingHoursPage', server);
    await expect.poll(rows()).toEqual(week);
  });
});
