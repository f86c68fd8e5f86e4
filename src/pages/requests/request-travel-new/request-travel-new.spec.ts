import { page, userEvent } from 'vitest/browser';
import { travelRequests } from '@sandbox/company/requests/travel';
import { keyList, travelModes } from '@/records/requests/travel';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { officer, openScreen } from '@/testing/open-screen';
import { openOfTeam, pick, readyCamera, takePhoto } from '@/testing/requests';
import { failsWith, sentTo, serverError } from '@/testing/servers';

const save = 'serviceTravel/saveTravelRequest';

async function tick(label: string, ...entries: string[]) {
  await page.getByRole('button', { name: new RegExp(`^${label}`) }).click({ force: true });
  for (const name of entries) await page.getByRole('checkbox', { name }).click();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('checkbox', { name: entries[0] })).not.toBeInTheDocument();
}

describe('travel requests', () => {
  beforeEach(() => vi.setSystemTime('2026-05-08T08:30'));

  it('refuses days out of order and equal times, then sends the journey with its pictures', async () => {
    const { server } = await openScreen('RequestTravelPage', {}, { providers: [readyCamera] });
    await press('New request');
    await choose('INS,OUS,ITS', 'OUS');
    await choose('Destination', 'Bangkok');
    await page.getByLabelText('Purpose').fill('Conference');
    await tick('Mode of Travel', 'By Rail', 'By Air');
    await tick('Vehicle Use', "Office's Vehicle");
    await takePhoto();
    await takePhoto();
    await pick('Planned Return Date', '2026-05-07');
    await press('Save');
    await expect.element(page.getByText('Invalid Date')).toBeVisible();
    await pick('Planned Departure Date', '2026-05-11');
    await pick('Planned Return Date', '2026-05-13');
    await press('Save');
    await expect.element(page.getByText('Departure time and return time should not be same.')).toBeVisible();
    await pick('Return Time', '23:59');
    await press('Save');

    await expect.element(page.getByText('11/05/2026 - 13/05/2026')).toBeVisible();
    expect(sentTo(server, 'file/fileuploadMobile')).toHaveLength(2);
    expect(sentTo(server, save)).toMatchObject([
      {
        ...{ syskey: 0, status: 1, t2: '1,3,', t3: '1,', t4: '20260508' },
        t7: expect.stringMatching(/^(Vantor_V-003_\d{8}_\d{6}\.svg\|\|){2}$/),
        travelDetailList: [{ t3: 3, n1: 2, n2: 46, n3: 510, n4: 1439 }],
      },
    ]);
    expect(sentTo(server, save)[0]).not.toHaveProperty('t1');
  });

  it('saves no change before its added picture has arrived, and sends only that one, also without destinations', async () => {
    const { server } = await openScreen('RequestTravelPage', {}, { providers: [readyCamera] });
    server.on('serviceTravel/getSetupList', () => ({ state: false, msgDesc: 'Session expired' }));
    server.on('file/fileuploadMobile', serverError);
    await page.getByText(/TR-805/).click();
    await expect.element(page.getByText('Session expired')).toBeVisible();
    await expect.element(page.getByRole('button', { name: /^Destination, Not loaded/ })).toBeVisible();
    await takePhoto();
    await press('Update');
    await expect.element(page.getByText(/-274]/)).toBeVisible();
    server.on('file/fileuploadMobile', failsWith(413));
    await press('Update');
    await expect.element(page.getByText('Photo upload failed!')).toBeVisible();
    expect(sentTo(server, save)).toEqual([]);
    server.restore('file/fileuploadMobile');
    await press('Update');
    await expect
      .poll(() => sentTo(server, save))
      .toMatchObject([
        {
          t1: 'TR-805',
          t7: expect.stringMatching(/^invitation\.svg\|\|ticket\.svg\|\|Vantor_/),
          travelDetailList: [{ n2: 44 }],
        },
      ]);
    expect(sentTo(server, 'file/fileuploadMobile')).toHaveLength(3);
  });

  it('keeps pictures and destination through a second decision, also without the list of destinations', async () => {
    const { server } = await openScreen('RequestTravelPage', {}, { as: officer });
    const stored = structuredClone(travelRequests(server).find(({ t1 }) => t1 === 'TR-804')!);
    server.on('serviceTravel/getSetupList', () => ({ datalist: '' }));
    await openOfTeam(/TR-804/);
    await choose('Status, Approved', 'Rejected');
    await press('Save');
    const { t1, t2, t7, travelDetailList } = stored;
    await expect
      .poll(() => sentTo(server, save))
      .toMatchObject([
        {
          t1,
          t2,
          t7,
          travelDetailList,
          status: 3,
          userid: 'V-004',
          usersyskey: officer,
          employeeList: [{ empsyskey: 1004 }],
        },
      ]);
  });

  it('ends a key list without a comma only when it names the whole table', () => {
    expect(
      [
        [4, 2],
        [4, 3, 2, 1],
      ].map((keys) => keyList(keys, travelModes)),
    ).toEqual(['2,4,', '1,2,3,4']);
  });
});
