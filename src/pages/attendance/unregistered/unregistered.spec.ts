import { TestBed } from '@angular/core/testing';
import { attendance } from '@sandbox/company/attendance/attendance';
import { today } from '@sandbox/company/days';
import type { Sandbox } from '@sandbox/sandbox';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { unregisteredCheckin } from '@/records/attendance/attendance';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { choose } from '@/testing/choose';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { sentTo } from '@/testing/servers';

const listing = 'serviceSummary/readLocUnregiterList';
const assigning = 'serviceAttendance/updateInOutRecordByAdmin';

const checkin = { syskey: 7, t1: '20210305', t2: '12:15 AM', n3: 1, n5: employee, locationin: 'Market' };

/** What an officer finds of an employee who has been at the night market. */
const nightMarket = {
  as: officer,
  prepare: (server: Sandbox) =>
    attendance(server).push({
      ...{ t1: String(employee), t2: '', t3: today(server), t4: '00:15:00', t5: 'In', t6: '', t9: 'Other' },
      ...{ t8: 'Night market|rain<br>a|b', locationSK: '0', n7: '16', n8: '96' },
    }),
};

describe('unregistered times', () => {
  it('are given a place by an officer, with their remark, and leave the list', async () => {
    const { page, server } = await openScreen('MyUnregisteredPage', { data: { syskey: employee } }, nightMarket);
    const publish = vi.spyOn(TestBed.inject(Events), 'publish');
    await page.getByText('Night market').click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('Please Choose Location.')).toBeVisible();
    await choose('Location', 'Mandalay Store');
    await page.getByRole('button', { name: 'OK' }).click();

    await expect.element(page.getByText('Updated Successfully.')).toBeVisible();
    await expect.element(page.getByText('Night market')).not.toBeInTheDocument();
    expect(publish.mock.calls).toEqual([['getunreglist'], ['getdailyloglist']]);
    expect(sentTo(server, assigning)).toMatchObject([
      {
        t1: today(server),
        t2: '12:15 AM',
        n2: 5004,
        n3: 1,
        n5: officer,
        locationin: 'Mandalay Store|rain<br>a|b',
        locationout: '',
      },
    ]);
    expect(attendance(server).at(-1)).toMatchObject({ locationSK: '5004', t4: '00:15:00' });
  });

  it('take the remark from their own side, and stay open when the server refuses', async () => {
    const data = unregisteredCheckin({ ...checkin, locationin: 'Market|ေနေကာင္းလား', locationout: 'Gate|other' });
    const prepare = (server: Sandbox) => {
      server.on(listing, () => ({ dataList: [data] }));
      server.on(assigning, () => ({ state: false, msgDesc: 'The month is closed.' }));
    };
    const { page, server } = await openScreen('MyUnregisteredDetailPage', { data }, { as: officer, prepare });
    await expect.element(page.getByRole('button', { name: 'OK' })).toBeEnabled();
    await expect.element(page.getByText(/နေကောင်းလား$/)).toBeVisible();
    await choose('Location', 'Mandalay Store');
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('The month is closed.')).toBeVisible();
    await expect.element(page.getByText('05 March 2021')).toBeVisible();
    expect(sentTo(server, assigning)).toMatchObject([{ locationin: 'Mandalay Store|ေနေကာင္းလား', locationout: '' }]);
  });

  it('keep the remark that their owner adds meanwhile, and are given a place once, whatever gets lost', async () => {
    const { page, server } = await openScreen('MyUnregisteredPage', { data: { syskey: employee } }, nightMarket);
    const time = attendance(server).at(-1)!;
    await page.getByText('Night market').click();
    await choose('Location', 'Mandalay Store');
    time.t8 = 'Night market|stock-taking';
    await saveOnBadNetwork(server, assigning, 'OK');
    await expect.element(page.getByText('Saved.', { exact: true })).toBeVisible();
    await expect.element(page.getByText('Night market')).not.toBeInTheDocument();
    expect(sentTo(server, assigning)).toHaveLength(2);
    expect(time).toMatchObject({ locationSK: '5004', t8: 'Mandalay Store|stock-taking' });
  });

  it('keep the place that another officer has given them meanwhile', async () => {
    const { page, server } = await openScreen('MyUnregisteredPage', { data: { syskey: employee } }, nightMarket);
    await page.getByText('Night market').click();
    await choose('Location', 'Mandalay Store');
    Object.assign(attendance(server).at(-1)!, { t8: 'Head Office', locationSK: '5001' });
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(page.getByText('Not saved: it is no longer there.')).toBeVisible();
    expect(sentTo(server, assigning)).toEqual([]);
  });

  it('come ten at a time, and stay when a further page is empty', async () => {
    const rows = Array.from({ length: 20 }, (_, syskey) => ({ ...checkin, syskey }));
    const prepare = (server: Sandbox) =>
      server.on(listing, ({ start, size }) => ({
        totalCount: 45,
        dataList: rows.slice(Number(start) - 1, Number(size)),
      }));
    const { page, server } = await openScreen('MyUnregisteredPage', {}, { prepare });
    await scrollToEnd(() => expect(sentTo(server, listing)).toHaveLength(3));
    await expect.element(page.getByText('Loading more data...')).not.toBeInTheDocument();
    expect(sentTo(server, listing)).toMatchObject(
      [1, 11, 21].map((start) => ({ t1: employee, start, size: start + 9 })),
    );
    expect(page.getByText('12:15 AM - In').elements()).toHaveLength(20);
  });

  it.each([
    { ro: false, disapprove: false, n5: employee, team: 'home', may: false },
    { ro: false, disapprove: true, n5: officer, team: 'admin', may: true },
    { ro: true, disapprove: false, n5: officer, team: 'home', may: true },
    { ro: true, disapprove: true, n5: officer, team: 'home', may: false },
    { ro: true, disapprove: true, n5: employee, team: 'home', may: true },
  ])('can be assigned or not by %o', async ({ ro, disapprove, n5, team, may }) => {
    const { page } = await openScreen('MyUnregisteredPage', {}, { as: officer });
    await TestBed.inject(Session).update({ ro, disapprove });
    await TestBed.inject(Navigation).push('MyUnregisteredDetailPage', {
      data: unregisteredCheckin({ ...checkin, n5 }),
      team,
    });
    await expect.element(page.getByText('05 March 2021')).toBeVisible();
    expect(page.getByRole('button', { name: 'OK' }).elements()).toHaveLength(may ? 1 : 0);
    await expect.element(page.getByLabelText('Time')).toHaveProperty('disabled', !may);
  });
});
