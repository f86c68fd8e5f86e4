import loadSqlite, { type Database } from '@sqlite.org/sqlite-wasm';
import type { SqlEngine, SqlStatement } from '@/platform/storage/sql-database';

const sqlite = loadSqlite();

/** Opens the database in the browser's private files, where it outlives the page. Only a worker can do that. */
export async function openInFiles(): Promise<SqlEngine> {
  const pool = await (await sqlite).installOpfsSAHPoolVfs({ preserveOnInitFailure: true });
  return engine(new pool.OpfsSAHPoolDb('/riredoreda.da'));
}

/** Opens a new database that is gone with the page. */
export async function openInMemory(): Promise<SqlEngine> {
  return engine(new (await sqlite).oo1.DB(':memory:'));
}

function engine(database: Database): SqlEngine {
  const execute = ({ sql, values }: SqlStatement) =>
    database.exec({ sql, bind: values, rowMode: 'object', returnValue: 'resultRows' });
  return {
    select: async (statement) => execute(statement),
    run: async (statements) => database.transaction(() => statements.forEach(execute)),
  };
}
