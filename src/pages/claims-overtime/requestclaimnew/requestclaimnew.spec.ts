import { overtimeRequests } from '@sandbox/company/requests/overtime';
import type { Sandbox } from '@sandbox/sandbox';
import { TestBed } from '@angular/core/testing';
import { Overlays } from '@/providers/screens/overlays';
import { choose } from '@/testing/choose';
import { press, says } from '@/testing/controls';
import { officer, openScreen } from '@/testing/open-screen';
import { openOfTeam, pick, readyCamera, takePhoto } from '@/testing/requests';
import { failOnce, failsWith, loseReply, outOfReach, sentTo, serverError } from '@/testing/servers';

const save = 'serviceOvertime/saveOvertime';

describe('claims', () => {
  beforeEach(() => vi.setSystemTime('2026-05-08T18:00'));

  it('asks of a meal its hours, and a receipt for any amount but the fixed one, which arrives before the claim', async () => {
    const { page, server } = await openScreen('RequestclaimPage', {}, { providers: [readyCamera] });
    await press('New request');
    await choose('Claim Type', 'Meal Holiday OT');
    await expect.element(page.getByText('Please choose valid date')).toBeVisible();
    await choose('Claim Type', 'Meal Weekday OT');
    await expect.element(page.getByLabelText('Amount')).toHaveValue('1200');
    // A keypad may have other digits than the phone's language.
    await page.getByLabelText('Amount').fill('၁၂၃၄၅၆7.5');
    await page.getByLabelText('Description').fill('Dinner');
    await takePhoto();
    await press('Save');
    await expect.element(page.getByText('Invalid time', { exact: true })).toBeVisible();
    expect(sentTo(server, 'file/fileuploadMobile')).toEqual([]);

    await press('Remove');
    await expect.element(page.getByText('Choose upload files!')).toBeVisible();
    await takePhoto();
    await pick('End Time', '20:15');
    await expect.element(page.getByLabelText('Hour')).toHaveValue('2:15(2.25hrs)');
    await press('Save');
    await expect.element(page.getByText('Meal Weekday OT ( 1,234,567.5 )MMK submitted')).toBeVisible();
    const [upload] = server.requests.filter(({ operation }) => operation === 'file/fileuploadMobile');
    expect(sentTo(server, save)).toMatchObject([
      {
        syskey: 0,
        t6: 'TBA',
        t1: '20260508',
        t7: '2.25',
        n1: 21,
        n2: 1234567.5,
        n4: 31,
        n16: 0,
        t10: upload.query['fn'],
      },
    ]);
  });

  it('applies the type that a new claim starts with once the user picks it', async () => {
    const { page, server } = await openScreen('RequestclaimPage');
    server.on('serviceOvertime/getClaimTypelist', () => ({ data: { syskey: '9', t2: 'Meal', n3: '2', n5: '500' } }));
    await press('New request');
    await expect.element(page.getByLabelText('Hour')).toBeVisible();
    await choose('Claim Type, Meal', 'Meal');
    await expect.element(page.getByLabelText('Amount')).toHaveValue('500');
    await expect.element(page.getByLabelText('Hour')).not.toBeInTheDocument();
  });

  it('sends no new claim without its currency, but asks again for the list of them', async () => {
    const currencies = 'serviceOvertime/getcurrencylist';
    const { page, server } = await openScreen('RequestclaimPage');
    server.on(currencies, outOfReach);
    await press('New request');
    await choose('Claim Type', 'Phone Bill');
    await page.getByLabelText('Amount').fill('12.5');
    await page.getByLabelText('Description').fill('Roaming');
    await press('Save');
    await says(/^Not sent: not all/);
    await expect.element(page.getByRole('button', { name: 'Save' })).toBeEnabled();
    expect(sentTo(server, save)).toEqual([]);
    server.restore(currencies);
    await press('Save');
    // They have not seen yet that it would be in kyats.
    await says(/^More has been loaded/);
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ n2: 12.5, n4: 31 }]);
  });

  it('asks again for the currencies once a server is back that was down at the press before', async () => {
    const lists = ['serviceOvertime/getClaimTypelist', 'serviceOvertime/getcurrencylist'];
    const prepare = (server: Sandbox) => lists.forEach((name) => server.on(name, serverError));
    const { page, server } = await openScreen('RequestclaimnewPage', {}, { prepare });
    await page.getByLabelText('Description').fill('Roaming');
    await press('Save');
    await says(/^Not sent: not all/);
    lists.forEach((name) => server.restore(name));
    await press('Save');
    await says(/^More has been loaded/);
    await choose('Claim Type', 'Phone Bill');
    await page.getByLabelText('Amount').fill('12.5');
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ n2: 12.5, n4: 31 }]);
  });

  it('calls no claim unsent that may have arrived without a currency', async () => {
    const currencies = 'serviceOvertime/getcurrencylist';
    const prepare = (server: Sandbox) => server.on(currencies, serverError);
    const { page, server } = await openScreen('RequestclaimnewPage', {}, { prepare });
    const toast = vi.spyOn(TestBed.inject(Overlays), 'toast');
    const told = () => toast.mock.calls.map(([words]) => words).filter((words) => /sent|saved/.test(words));
    await choose('Claim Type', 'Phone Bill');
    await page.getByLabelText('Amount').fill('12.5');
    await page.getByLabelText('Description').fill('Roaming');
    server.on('serviceOvertime/SearchOvertime', outOfReach);
    loseReply(server, save);
    await press('Save');
    await expect.poll(told).toEqual(['It may be saved. Press again to find out.']);
    server.on(currencies, outOfReach);
    await press('Save');
    await expect.poll(told).toHaveLength(2);
    expect(told()[1]).toBe(told()[0]);
    server.restore(currencies);
    await press('Save');
    await says(/^More has been loaded/);
  });

  it('sends no new claim under a type that its user has not seen', async () => {
    const prepare = (server: Sandbox) => failOnce(server, 'serviceOvertime/getClaimTypelist');
    const { page, server } = await openScreen('RequestclaimnewPage', {}, { prepare });
    server.on('serviceHoliday/getHolidayList', outOfReach);
    await page.getByLabelText('Amount').fill('1200');
    await page.getByLabelText('Description').fill('Dinner');
    await pick('End Time', '21:00');
    await press('Save');
    await says(/^More has been loaded/);
    await expect.element(page.getByRole('button', { name: 'Claim Type, Meal Weekday OT' })).toBeInTheDocument();
    expect(sentTo(server, save)).toEqual([]);
  });

  it('sends a claim to a server that knows neither currencies nor holidays', async () => {
    vi.setSystemTime('2026-05-01T18:00');
    const prepare = (server: Sandbox) => {
      server.on('serviceOvertime/getcurrencylist', failsWith(404));
      server.on('serviceHoliday/getHolidayList', () => ({ state: false, msgDesc: 'No data found' }));
    };
    const { page, server } = await openScreen('RequestclaimnewPage', {}, { prepare });
    await choose('Claim Type', 'Meal Weekday OT');
    await page.getByLabelText('Description').fill('Dinner');
    await pick('End Time', '21:00');
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ n1: 21, t1: '20260501' }]);
    expect(sentTo(server, save)[0]).not.toHaveProperty('n4');
  });

  it.each([
    ['Meal Holiday OT', undefined],
    ['Meal Weekday OT', 'Please choose valid date'],
  ])('judges a %s on Labour Day by holidays that were read late', async (type, refusal) => {
    vi.setSystemTime('2026-05-01T09:00');
    const prepare = (server: Sandbox) => server.on('serviceHoliday/getHolidayList', outOfReach);
    const { page, server } = await openScreen('RequestclaimnewPage', {}, { prepare });
    await choose('Claim Type', type);
    await page.getByLabelText('Description').fill('Dinner');
    await pick('End Time', '18:00');
    expect(page.getByText('Please choose valid date').elements()).toEqual([]);
    await press('Save');
    await says(/^Not sent: not all/);
    expect(sentTo(server, save)).toEqual([]);
    server.restore('serviceHoliday/getHolidayList');
    await press('Save');
    if (refusal) await says(refusal);
    await expect.poll(() => sentTo(server, save)).toMatchObject(refusal ? [] : [{ n1: 22, t1: '20260501' }]);
  });

  it('gives hours to a taxi that left later in the day than it is claimed', async () => {
    const { page, server } = await openScreen('RequestclaimnewPage');
    await choose('Claim Type', 'Taxi');
    await pick('Start Time', '22:00');
    await page.getByLabelText(/^From Place/).fill('Office');
    await page.getByLabelText(/^To Place/).fill('Port');
    await page.getByLabelText('Amount').fill('5000');
    await page.getByLabelText('Description').fill('Samples');
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ t7: '0.00', t8: '22:00', t9: '22:00' }]);
  });

  it('leaves out the places of a taxi that has become a phone bill', async () => {
    const { page, server } = await openScreen('RequestclaimnewPage');
    await choose('Claim Type', 'Taxi');
    await page.getByLabelText(/^From Place/).fill('Office');
    await choose('Claim Type', 'Phone Bill');
    await page.getByLabelText('Amount').fill('5000');
    await page.getByLabelText('Description').fill('Roaming');
    await press('Save');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ n1: 24, t13: '', t14: '' }]);
  });

  it('updates a taxi with its places, its receipt and its currency, without the lists that it does not need', async () => {
    const { page, server } = await openScreen('RequestclaimPage');
    server.on('serviceOvertime/getcurrencylist', serverError);
    server.on('serviceHoliday/getHolidayList', () => new Promise(() => undefined));
    await expect.element(page.getByText('Payment ~ paid')).toBeVisible();
    await page.getByText(/6,500/).click();
    await pick('Start Time', '10:00');
    await page.getByLabelText(/^To Place/).fill('');
    await press('Update');
    await expect.element(page.getByText('Enter place')).toBeVisible();
    // Of the two boxes, only the one that is empty is marked.
    const frames = [...document.querySelectorAll('.halves:has(+ app-error-line > p) > app-text-box')].map((box) =>
      getComputedStyle(box).getPropertyValue('--app-line'),
    );
    expect(frames[1]).toBe(getComputedStyle(document.body).getPropertyValue('--ion-color-danger'));
    expect(frames[0]).not.toBe(frames[1]);
    await page.getByLabelText(/^To Place/).fill('Bahan');
    await press('Update');
    await expect
      .poll(() => sentTo(server, save))
      .toMatchObject([
        { n1: 23, n3: 1, n4: 31, t8: '10:00', t9: '10:00', n8: 600, n9: 510, t14: 'Bahan', t10: 'taxi-receipt.svg' },
      ]);
  });

  it("decides again with all that is stored and the key of the claim's type, once that can be had", async () => {
    const { page, server } = await openScreen('RequestclaimPage', {}, { as: officer });
    const stored = overtimeRequests(server).find(({ n2 }) => n2 === 8000)!;
    server.on('serviceOvertime/getClaimTypelist', outOfReach);
    await openOfTeam(/8,000/);
    await says(/-287]$/);
    // It lies over the status.
    await document.querySelector('ion-toast')!.dismiss();
    await choose('Status, Approved', 'Rejected');
    await press('Save');
    await says(/^Not sent: not all/);
    server.restore('serviceOvertime/getClaimTypelist');
    await press('Save');
    await expect.element(page.getByText(/8,000 \)MMK rejected/)).toBeVisible();
    const { syskey, parentId, t7, t8, t10, t14, n2, n4 } = stored;
    expect(sentTo(server, save)).toMatchObject([{ syskey, parentId, t7, t8, t10, t14, n2, n4, n1: 23, n3: 1, n5: 3 }]);
  });
});
