import { TestBed } from '@angular/core/testing';
import { SqlDatabase } from '@/platform/storage/sql-database';
import { databaseInMemory } from '@/testing/database-in-memory';

describe('the SQL database', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [databaseInMemory] }));

  it('undoes a whole transaction when one of its statements fails, and goes on', async () => {
    const database = TestBed.inject(SqlDatabase);
    await database.run([{ sql: 'CREATE TABLE place (name TEXT UNIQUE)' }]);
    const add = (name: string) => ({ sql: 'INSERT INTO place VALUES (?)', values: [name] });
    await expect(database.run([add('Gate'), add('Office'), add('Gate')])).rejects.toThrow();
    await database.run([add("Owner's office")]);
    expect(await database.select('SELECT name FROM place')).toEqual([{ name: "Owner's office" }]);
  });

  it('runs what is asked for later after what was asked for before', async () => {
    const database = TestBed.inject(SqlDatabase);
    void database.run([{ sql: 'CREATE TABLE place (name TEXT)' }]);
    const before = database.select('SELECT * FROM place');
    void database.run([{ sql: 'INSERT INTO place VALUES (?)', values: [null] }]);
    const after = database.select('SELECT * FROM place WHERE name IS ?', [null]);
    expect(await Promise.all([after, before])).toEqual([[{ name: null }], []]);
  });
});
