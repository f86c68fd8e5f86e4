import { TestBed } from '@angular/core/testing';
import { OpenSqlEngine, SqlDatabase } from '@/platform/storage/sql-database';
import { LocalDatabase } from '@/providers/storage/local-database';
import { databaseInMemory } from '@/testing/database-in-memory';

describe('the local database', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [databaseInMemory] }));

  it('brings the database of an earlier version up to date, but for places that no time in would find', async () => {
    const phone = TestBed.inject(SqlDatabase);
    await phone.run([
      { sql: 'CREATE TABLE checkin_data (id INTEGER)' },
      { sql: 'CREATE TABLE location_checkin (id INTEGER PRIMARY KEY AUTOINCREMENT, syskey TEXT, t1 TEXT)' },
      { sql: "INSERT INTO location_checkin (t1) VALUES ('Gate')" },
    ]);
    const database = TestBed.inject(LocalDatabase);
    await database.insert('location_checkin', [{ t1: 'New gate', n5: 0 }]);
    expect(await database.rows('location_checkin')).toEqual([{ id: 2, syskey: null, t1: 'New gate', n5: 0 }]);
    expect(await phone.select("SELECT name FROM sqlite_schema WHERE name = 'checkin_data'")).toEqual([]);
  });

  it('makes its tables when the database opens at the second attempt', async () => {
    const open = vi.fn(databaseInMemory.useValue).mockRejectedValueOnce(new Error('No room'));
    TestBed.overrideProvider(OpenSqlEngine, { useValue: open });
    const database = TestBed.inject(LocalDatabase);
    await expect(database.rows('dailyLog')).rejects.toThrow('No room');
    expect(await database.rows('dailyLog')).toEqual([]);
  });

  it('keeps the row that a screen gives it, with defaults where it gives nothing', async () => {
    const database = TestBed.inject(LocalDatabase);
    const entry = { userId: 'E001', t6: 'Mya\'s visit; "Gate", ၁', n1: 2.5, n11: null, state: 0, address: 'no column' };
    await database.insert('dailyLog', [entry]);
    await database.update('dailyLog', { t7: 'Office', n1: null }, { id: 1 });
    await database.update('dailyLog', { t7: 'Nobody' }, { id: 2 });
    const [row] = await database.rows('dailyLog', { state: 0 });
    expect(row).toMatchObject({ id: 1, t6: entry.t6, t7: 'Office', t8: '', n1: 0, n11: 0, recordStatus: null });
  });

  it('finds, replaces and removes by value only', async () => {
    const database = TestBed.inject(LocalDatabase);
    const day = (channelkey: string | number, allMessage: string) => ({ channelkey, allMessage });
    await database.insert('MessageDetail', [day(7, 'old'), day('8', 'other'), day("7' OR '1", 'odd')]);
    await database.replaceAll('MessageDetail', [day(7, 'Monday'), day(7, 'Tuesday')], { channelkey: 7 });
    await database.remove('MessageDetail', { channelkey: "7' OR '1" });
    await database.remove('MessageDetail', { channelkey: undefined });
    await expect(database.remove('MessageDetail', { ['1=1 OR id']: 1 } as object)).rejects.toThrow('no column');
    const found = await database.rows('MessageDetail');
    expect(found.map((row) => row.allMessage)).toEqual(['other', 'Monday', 'Tuesday']);
  });

  it('replaces thousands of rows at once, in order', async () => {
    const database = TestBed.inject(LocalDatabase);
    const places = Array.from({ length: 5000 }, (_, index) => ({
      syskey: index,
      n2: 16.8,
      n3: 96.1,
      t1: `Place ${index}`,
    }));
    await database.insert('location_checkin', places.slice(0, 3));
    await database.replaceAll('location_checkin', places);
    expect((await database.rows('location_checkin')).map((row) => row.syskey)).toEqual(
      places.map((place) => `${place.syskey}`),
    );
  });

  it('is empty after a sign-out, but for the entries that wait to be sent', async () => {
    const database = TestBed.inject(LocalDatabase);
    await database.insert('myteam_home', [{ data: '{}' }]);
    await database.insert('dailyLog', [{ t1: '20270104' }]);
    await database.insert('checkin_data1', [{ t1: '1003' }]);
    await database.forgetUser();
    const kept = (['myteam_home', 'dailyLog', 'checkin_data1'] as const).map((table) => database.rows(table));
    expect(await Promise.all(kept)).toMatchObject([[], [{}], [{}]]);
  });
});
