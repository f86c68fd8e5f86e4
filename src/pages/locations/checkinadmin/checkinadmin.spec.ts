import { Position } from '@/platform/position/position';
import { checkinLocation } from '@/records/attendance/locations';
import { choose } from '@/testing/choose';
import { administrator, openScreen } from '@/testing/open-screen';
import { answerOnce, failOnce, loseReply, noneInWords, outOfReach, sentTo } from '@/testing/servers';
import { type Sandbox } from '@sandbox/sandbox';

const phone = { provide: Position, useValue: { fix: async () => ({ latitude: 16.81234567, longitude: 96.1 }) } };
const as = administrator;

const saved = (server: Sandbox) =>
  server.requests.findLast(({ operation }) => operation === 'serviceAttendance/saveLocation')?.body;

describe('the form of a place', () => {
  it('adds a place where the phone is', async () => {
    const { page, server } = await openScreen('LocationlistPage', {}, { as, providers: [phone] });
    await page.getByRole('searchbox').fill('Taunggyi');
    await expect.element(page.getByText('No result found')).toBeVisible();
    await page.getByRole('button', { name: 'New location' }).click();
    await expect.element(page.getByLabelText('Latitude/Longitude')).toHaveValue('16.812346,96.1');

    await page.getByRole('button', { name: 'Add' }).click();
    await expect.element(page.getByText('Choose location type')).toBeVisible();
    await expect.element(page.getByText('Enter location name')).toBeVisible();
    expect(saved(server)).toBeUndefined();

    await choose('Type', 'Branch');
    await page.getByLabelText('Location name').fill('Hpa-An');
    await page.getByRole('button', { name: 'Add' }).click();
    await expect.element(page.getByText('Total : 6')).toBeVisible();
    await expect.element(page.getByRole('button', { name: /Hpa-An/ })).toBeVisible();
    expect(saved(server)).toMatchObject({ syskey: 0, n1: 203651, n2: '16.812346', n3: '96.1', n4: '0.002', t2: '0' });
  });

  it.each(['request', 'reply'])('registers a place once, also when the %s was lost', async (lost) => {
    const { page, server } = await openScreen('LocationlistPage', {}, { as, providers: [phone] });
    await page.getByRole('button', { name: 'New location' }).click();
    await choose('Type', 'Branch');
    await page.getByLabelText('Location name').fill('Taunggyi');
    if (lost === 'reply') loseReply(server, 'serviceAttendance/saveLocation');
    else server.on('serviceAttendance/saveLocation', outOfReach);
    await page.getByRole('button', { name: 'Add' }).click();
    if (lost === 'request') {
      await expect.element(page.getByText('Not saved.')).toBeVisible();
      server.restore('serviceAttendance/saveLocation');
      await page.getByRole('button', { name: 'Add' }).click();
    }
    await expect.element(page.getByText('Total : 6')).toBeVisible();
    expect(sentTo(server, 'serviceAttendance/saveLocation')).toHaveLength(lost === 'reply' ? 1 : 2);
  });

  it('registers the first place after a lost request, where the server has words for an empty list', async () => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    server.on('serviceAdmin/getLocationDataAdmin', () => noneInWords);
    failOnce(server, 'serviceAttendance/saveLocation');
    await choose('Type', 'Branch');
    await page.getByLabelText('Location name').fill('Taunggyi');
    await page.getByRole('button', { name: 'Add' }).click();
    await expect.element(page.getByText('Not saved.')).toBeVisible();
    await page.getByRole('button', { name: 'Add' }).click();
    await expect.poll(() => sentTo(server, 'serviceAttendance/saveLocation')).toHaveLength(2);
  });

  it('lists a place whose answer was lost once its form is left', async () => {
    const { page, server } = await openScreen('LocationlistPage', {}, { as, providers: [phone] });
    await page.getByRole('button', { name: 'New location' }).click();
    await choose('Type', 'Branch');
    await page.getByLabelText('Location name').fill('Taunggyi');
    answerOnce(server, 'serviceAdmin/getLocationDataAdmin');
    loseReply(server, 'serviceAttendance/saveLocation');
    await page.getByRole('button', { name: 'Add' }).click();
    await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
    server.restore('serviceAdmin/getLocationDataAdmin');
    await page.getByRole('button', { name: 'back' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByRole('button', { name: /Taunggyi/ })).toBeVisible();
  });

  it.each(['16.8', '16.8;96.1', '96.1,196.8', '၁၆.၈,၉၆.၁'])('refuses "%s" as a position', async (typed) => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    await page.getByLabelText('Latitude/Longitude').fill(typed);
    await page.getByRole('button', { name: 'Check' }).click();
    await expect.element(page.getByText(/Enter latitude and longitude/)).toBeVisible();
    await page.getByLabelText('Latitude/Longitude').fill('');
    await page.getByRole('button', { name: 'Check' }).click();
    await expect.element(page.getByText('Please, Fill Latitude/Longitude')).toBeVisible();
    expect(server.requests.map(({ operation }) => operation)).not.toContain('serviceAttendance/readLocation');
  });

  it.each([
    [{ error: 'No database' }, 'That did not work. Please try again.'],
    [{ state: false, msgDesc: 'Session expired' }, 'Session expired'],
  ])('takes %j for no free position', async (reply, told) => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    server.on('serviceAttendance/readLocation', () => reply);
    await page.getByLabelText('Latitude/Longitude').fill('16.8256, 96.1291');
    await page.getByRole('button', { name: 'Check' }).click();
    await expect.element(page.getByText(told)).toBeVisible();
  });

  it('changes the place that is registered at the position already, which stays what it was', async () => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    await page.getByLabelText('Latitude/Longitude').fill('16.8256, 96.1291');
    await page.getByRole('button', { name: 'Check' }).click();
    await expect.element(page.getByText('Edit Zeb')).toBeVisible();
    await expect.element(page.getByLabelText('Location name')).toHaveValue('Sales Training Room');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => saved(server)).toMatchObject({ syskey: 5003, n1: 203650, n3: '96.1291', t2: 1 });
    expect(saved(server)).not.toHaveProperty('t6');
  });

  it('keeps what is typed for a new place, and forgets what a check has filled in', async () => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    const [name, position] = [page.getByLabelText('Location name'), page.getByLabelText('Latitude/Longitude')];
    const check = async (place: string, says: string) => {
      await position.fill(place);
      await page.getByRole('button', { name: 'Check' }).click();
      await expect.element(page.getByText(says).last()).toBeVisible();
    };
    await name.fill('Taunggyi');
    await check('21.97,96.08', 'Valid New Location');
    await expect.element(name).toHaveValue('Taunggyi');
    await check('16.8253,96.1289', 'Edit Zeb');
    await expect.element(name).toHaveValue('Head Office, Yangon');
    server.on('serviceAttendance/readLocation', () => ({ syskey: 0, state: false, msgDesc: 'No data found' }));
    await check('21.97,96.08', 'Valid New Location');
    await expect.element(name).toHaveValue('');
    server.restore('serviceAttendance/readLocation');
    await check('16.8253,96.1289', 'Edit Zeb');
    await name.fill('Pathein');
    await check('16.78,94.73', 'Valid New Location');
    await expect.element(name).toHaveValue('Pathein');
  });

  it('keeps the type of a place while the types are out of reach', async () => {
    const carrydata = {
      syskey: 5002,
      t1: 'Warehouse',
      t6: 'River Road',
      t7: 'Depot',
      n1: 7,
      n2: 16.87,
      n3: 96.05,
      n4: 0.25,
      n5: 1,
      createdate: '',
      modifieddate: '',
    } as const;
    const prepare = (server: Sandbox) => {
      server.on('serviceAttendance/readType1', outOfReach);
      server.on('serviceAdmin/getLocationDataAdmin', () => ({ dataList: [carrydata] }));
    };
    const { page, server } = await openScreen('CheckinadminPage', { carrydata }, { as, prepare });
    await expect.element(page.getByText("Can't connect right now. [005-63]")).toBeVisible();
    await page.getByLabelText('Address').fill('');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect
      .poll(() => saved(server))
      .toMatchObject({ syskey: 5002, t1: 'Warehouse', t6: '', n1: 7, n2: '16.87', n4: '0.25', t2: 1 });
  });

  it('keeps a type of the same name as another, and an address that the list leaves out', async () => {
    const types = [1, 2].map((syskey) => ({ syskey, t1: 'Depot' }));
    const carrydata = checkinLocation({ syskey: 5002, t1: 'Warehouse', t7: 'Depot', n1: 2, n2: 16.87, n3: 96.05 });
    const prepare = (server: Sandbox) => {
      server.on('serviceAttendance/readType1', () => ({ datalist: types }));
      server.on('serviceAdmin/getLocationDataAdmin', () => ({ dataList: [carrydata] }));
    };
    const { page, server } = await openScreen('CheckinadminPage', { carrydata }, { as, prepare });
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => saved(server)).toMatchObject({ syskey: 5002, n1: 2 });
    expect(saved(server)).not.toHaveProperty('t6');
  });

  it('shows a new place on the map by its address', async () => {
    const { page } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    await expect.element(page.getByLabelText('Latitude/Longitude')).toHaveValue('16.812346,96.1');
    await page.getByRole('button', { name: 'Show on a map' }).click();
    await expect.element(page.getByText('Street at 16.812346, 96.1, Yangon')).toBeVisible();
  });

  it('adds a new place when the position has changed since the check, and stays until that is done', async () => {
    const { page, server } = await openScreen('CheckinadminPage', {}, { as, providers: [phone] });
    server.on('serviceAttendance/saveLocation', () => ({ error: 'Down' }));
    await page.getByLabelText('Latitude/Longitude').fill('16.8256,96.1291');
    await page.getByRole('button', { name: 'Check' }).click();
    await expect.element(page.getByText('Edit Zeb')).toBeVisible();
    await page.getByLabelText('Latitude/Longitude').fill('21.97,96.08');
    await page.getByRole('button', { name: 'Add' }).click();
    await expect.element(page.getByText('Not saved.')).toBeVisible();
    expect(saved(server)).toMatchObject({ syskey: 0, n2: '21.97', t2: '0' });
  });
});
