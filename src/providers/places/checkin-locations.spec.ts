import { TestBed } from '@angular/core/testing';
import { addDays } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Events } from '@/providers/events';
import { LocalDatabase } from '@/providers/storage/local-database';
import { Session, SessionEnded } from '@/providers/session/session';
import { officer, openScreen, signIn } from '@/testing/open-screen';
import { outOfReach, sentTo } from '@/testing/servers';

const place = (t1: string, n2: number, n3: number, more: object = {}) => ({
  t1,
  n1: 1,
  n2,
  n3,
  n4: 0.25,
  n5: 0,
  ...more,
});

/** A signed-in phone whose server answers with one list after the other; a single place comes bare. */
async function open(...lists: (object | object[])[]) {
  const screen = await openScreen(
    'HomePage',
    {},
    {
      prepare: (server) => server.on('serviceAttendance/getLocation', () => ({ dataList: lists.shift() })),
    },
  );
  return { ...screen, locations: TestBed.inject(CheckinLocations), database: TestBed.inject(LocalDatabase) };
}

describe('the registered places', () => {
  it('are matched to a position in the order of the list, each within its own allowance', async () => {
    const { locations } = await open([
      place('Gate', 16.5, 96.5, { syskey: 7 }),
      place('Team', 16.5, 96.5, { n5: 1 }),
      place('Owner\'s, "old" hall', 16.75, 96.5, { n4: 0 }),
      place('Unmarked', 16.5, 96.5, { n5: undefined, n1: 203651 }),
      place('Gate', 16.5, 96.5, { syskey: 7, n4: 0.3 }),
    ]);
    await locations.getLocationList(2);
    const names = async (latitude: number, longitude: number, matching?: Parameters<CheckinLocations['at']>[1]) =>
      (await locations.at({ latitude, longitude }, matching)).map(({ t1 }) => t1);

    expect(await names(16.75, 96.5)).toEqual(['Gate', 'Team', 'Owner\'s, "old" hall', 'Unmarked']);
    expect(await names(16.75, 96.5, { n5: 0 })).toEqual(['Gate', 'Owner\'s, "old" hall']);
    expect(await names(16.25, 96.25, { n5: 1 })).toEqual(['Team']);
    expect(await names(16.75, 96.5, { n5: 1, strict: true })).toEqual([]);
    expect(await names(16.7499996, 96.5, { n5: 1 })).toEqual(['Team']);
    expect(await names(16.5, 96.750001, { n5: 1 })).toEqual([]);
    expect(await names(16.5, 96.5, { reminder: true })).toEqual(['Unmarked']);
    expect(await names(0, 96.5)).toEqual([]);
    expect((await locations.at({ latitude: 16.4, longitude: 96.6 }))[0]).toMatchObject({ syskey: '7', n1: 1 });
  });

  it('are waited for while the phone has none yet', async () => {
    const { server, locations } = await open(place('Gate', 16.5, 96.5));
    // A new iPhone takes this over from the old one, but not the database.
    await TestBed.inject(KeyValueStore).set('locationall', { dataList: [] });
    const release = server.hold('serviceAttendance/getLocation');
    void locations.getLocationList(2);
    const found = locations.at({ latitude: 16.5, longitude: 96.5 });
    await new Promise((later) => setTimeout(later, 100));
    release();
    expect(await found).toMatchObject([{ t1: 'Gate' }]);
  });

  it('are not waited for where the phone has them', async () => {
    const { server, locations } = await open(place('Gate', 16.5, 96.5));
    await locations.getLocationList(2);
    await signIn(server, officer);
    server.hold('serviceAttendance/getLocation');
    expect(await locations.at({ latitude: 16.5, longitude: 96.5 })).toMatchObject([{ t1: 'Gate' }]);
  });

  it('are asked for again after a reading that failed, but not where there are none', async () => {
    const { server, locations } = await open();
    const here = { latitude: 16.5, longitude: 96.5 };
    server.on('serviceAttendance/getLocation', outOfReach);
    expect(await locations.at(here)).toEqual([]);
    server.on('serviceAttendance/getLocation', () => ({ dataList: '' }));
    expect(await locations.at(here)).toEqual([]);
    const before = sentTo(server, 'getLocation').length;
    await locations.at(here);
    expect(sentTo(server, 'getLocation')).toHaveLength(before);

    await signIn(server, officer);
    server.on('serviceAttendance/getLocation', () => ({ dataList: place('Gate', 16.5, 96.5) }));
    expect(await locations.at(here)).toMatchObject([{ t1: 'Gate' }]);
  });

  it('are asked for once a day by an app that stays open, and again after a reading that failed', async () => {
    const { server, locations } = await open(place('Gate', 16.5, 96.5), place('New gate', 16.5, 96.5));
    const answer = server.answerTo('serviceAttendance/getLocation');
    await locations.readDaily();
    await locations.readDaily();
    vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 1) });
    server.on('serviceAttendance/getLocation', outOfReach);
    await locations.readDaily();
    expect(await locations.at({ latitude: 16.5, longitude: 96.5 })).toMatchObject([{ t1: 'Gate' }]);
    server.on('serviceAttendance/getLocation', answer);
    await Promise.all([locations.readDaily(), locations.readDaily()]);
    await locations.readDaily();
    expect(await locations.at({ latitude: 16.5, longitude: 96.5 })).toMatchObject([{ t1: 'New gate' }]);
    expect(sentTo(server, 'getLocation')).toHaveLength(3);
  });

  it('are waited for once, not at every press', async () => {
    vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    const { server, locations } = await open();
    server.hold('serviceAttendance/getLocation');
    const first = locations.at({ latitude: 16.5, longitude: 96.5 });
    await expect.poll(() => sentTo(server, 'getLocation')).toHaveLength(1);
    vi.advanceTimersByTime(30_000);
    expect(await first).toEqual([]);
    expect(await locations.at({ latitude: 16.5, longitude: 96.5 })).toEqual([]);
  });

  it('are those of the last full list, however refills overlap', async () => {
    const { page, locations, database } = await open(
      place('Old', 1, 1),
      [place('New', 1, 1), place('Newer', 1, 1)],
      [],
    );
    const told: string[][] = [];
    TestBed.runInInjectionContext(() =>
      TestBed.inject(Events).on('downloadloclist', (places) => told.push(places.map(({ t1 }) => t1))),
    );
    await Promise.all([locations.getLocationList(2), locations.getLocationList(1), locations.getLocationList(2)]);
    expect((await database.rows('location_checkin')).map(({ t1 }) => t1)).toEqual(['New', 'Newer']);
    expect(told).toEqual([['Old'], ['New', 'Newer']]);
    expect(await TestBed.inject(KeyValueStore).get('locationall')).toMatchObject({ dataList: [{}, {}] });
    await expect.element(page.getByText('Downloaded Successfully.')).toBeVisible();
  });

  it('stay when the server is out of reach, which the caller hears', async () => {
    const { server, locations, database } = await open(place('Gate', 1, 1));
    await locations.getLocationList(2);
    server.on('serviceAttendance/getLocation', outOfReach);
    await expect(locations.getLocationList(2)).rejects.toMatchObject({ status: 0 });
    expect(await database.rows('location_checkin')).toHaveLength(1);
  });

  it('do not wait for what a former user has asked', async () => {
    const { server, locations } = await open(place('Gate', 16.5, 96.5), place('Gate', 16.5, 96.5));
    const release = server.hold('serviceAttendance/getLocation');
    const former = expect(locations.getLocationList(2)).rejects.toThrow(SessionEnded);
    await expect.poll(() => sentTo(server, 'getLocation')).toHaveLength(1);
    await signIn(server, officer);
    await locations.getLocationList(2);
    expect(await locations.at({ latitude: 16.5, longitude: 96.5 })).toMatchObject([{ t1: 'Gate' }]);
    release();
    await former;
  });

  it('are not stored for a user who signs out meanwhile', async () => {
    const { locations, database } = await open(place('Home', 1, 1));
    vi.spyOn(database, 'replaceAll').mockImplementation(() => TestBed.inject(Session).end());
    await locations.getLocationList(2);
    expect(await TestBed.inject(KeyValueStore).get('locationall')).toBeUndefined();
  });
});
