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

describe("a browser's database", () => {
  it('leaves no port to its worker open, after an answer or a failure', async () => {
    const closings = vi.spyOn(MessagePort.prototype, 'close');
    vi.spyOn(Worker.prototype, 'postMessage').mockImplementation((request, ports) => {
      const [asker] = ports as MessagePort[];
      asker.postMessage('select' in request ? { result: [{ one: 1 }] } : { error: new Error('Locked') });
    });
    const database = TestBed.inject(SqlDatabase);
    expect(await database.select('SELECT 1 AS one')).toEqual([{ one: 1 }]);
    await expect(database.run([{ sql: 'VACUUM' }])).rejects.toThrow('Locked');
    expect(closings).toHaveBeenCalledTimes(2);
  });
});
