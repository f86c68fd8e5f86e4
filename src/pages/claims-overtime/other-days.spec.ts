import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { Events } from '@/providers/events';
import { press, says } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { serverError } from '@/testing/servers';

const search = 'serviceOvertime/SearchOvertime';

describe('a list that is asked for other days', () => {
  it.each([
    ['RequestovertimePage', 'getovertimelist'],
    ['RequestclaimPage', 'getclaimlist'],
  ] as const)('shows the words of the server without the rows of the former ones: %s', async (screen, reload) => {
    const { server } = await openScreen(screen);
    const row = page.getByText(/^(OT|CL)-\d+/).first();
    await expect.element(row).toBeVisible();
    await press('Filters');

    server.on(search, serverError);
    await pick('Start Date', '2026-01-02');
    await says("Can't connect right now.");
    await expect.element(row).toBeVisible();

    server.on(search, () => ({ state: false, msgDesc: 'No data found' }));
    await pick('Start Date', '2026-01-03');
    await expect.element(row).not.toBeInTheDocument();
    await says('No data found');

    // Of all days the phone has a copy, which answers what is asked then.
    TestBed.inject(Events).publish(reload);
    await says(/^As of/);
    await says('No data found');
    await expect.element(row).toBeVisible();
  });
});
