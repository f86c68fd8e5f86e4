import { inject, InjectionToken, Service } from '@angular/core';
import { isPhone, platformName } from '@/platform/phone';
import { Queue } from '@/platform/queue';

export type SqlValue = string | number | null;

export interface SqlStatement {
  sql: string;
  /** What stands for each "?" of the statement, in order. */
  values?: SqlValue[];
}

/** What carries the statements out; it is asked for one thing at a time. */
export interface SqlEngine {
  select(statement: SqlStatement): Promise<unknown[]>;
  run(statements: SqlStatement[]): Promise<void>;
}

/** How the database is opened. Tests give `openInMemory` of `sqlite-wasm`. */
export const OpenSqlEngine = new InjectionToken<() => Promise<SqlEngine>>('OpenSqlEngine', {
  factory: () => (isPhone ? openOnPhone : openInBrowser),
});

/** The phone's SQL database, opened at its first use. A statement that is asked for later runs later. */
@Service()
export class SqlDatabase {
  private readonly open = inject(OpenSqlEngine);
  private opened?: Promise<SqlEngine>;
  private readonly queue = new Queue();

  select<R>(sql: string, values?: SqlValue[]): Promise<R[]> {
    return this.queue.add(async () => (await this.engine()).select({ sql, values }) as Promise<R[]>);
  }

  /** Runs the statements in one transaction: all of them take effect, or none does. */
  run(statements: SqlStatement[]): Promise<void> {
    return this.queue.add(async () => (await this.engine()).run(statements));
  }

  /** An opening that has failed is tried again with the next statement. */
  private async engine(): Promise<SqlEngine> {
    this.opened ??= this.open();
    try {
      return await this.opened;
    } catch (failure) {
      this.opened = undefined;
      throw failure;
    }
  }
}

/** Where older versions of the app have left their databases: a new install has no such folder on an iPhone. */
const olderFolder = platformName === 'ios' ? 'Library/LocalDatabase' : 'default';

async function openOnPhone(): Promise<SqlEngine> {
  const database = await connect('riredoreda.da');
  return {
    select: async ({ sql, values }) => (await database.query(sql, values)).values ?? [],
    run: async (statements) => {
      if (statements.length === 0) return;
      await database.executeSet(statements.map(({ sql, values = [] }) => ({ statement: sql, values })));
    },
  };
}

/** Opens a database of the phone's; only one is open at a time. An older version of the app may have left it elsewhere. */
export async function connect(name: string) {
  const { CapacitorSQLite, SQLiteConnection } = await import('@capacitor-community/sqlite');
  const connections = new SQLiteConnection(CapacitorSQLite);
  // The phone may have reloaded the page; it then still holds the connection of the page before.
  await connections.checkConnectionsConsistency();
  await connections.moveDatabasesAndAddSuffix(olderFolder, [name]).catch(() => undefined);
  const database = await connections.createConnection(name, false, 'no-encryption', 1, false);
  await database.open();
  return database;
}

/** What the page asks of the worker that holds the browser's database. */
export type SqlRequest = { select: SqlStatement } | { run: SqlStatement[] };

async function openInBrowser(): Promise<SqlEngine> {
  const worker = new Worker(new URL('./sqlite.worker', import.meta.url), { type: 'module' });
  const ask = <T>(request: SqlRequest) =>
    new Promise<T>((resolve, reject) => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = ({ data }) => {
        // An open port is never collected, and would keep the request with all its values.
        port1.close();
        if ('error' in data) reject(data.error);
        else resolve(data.result);
      };
      worker.postMessage(request, [port2]);
    });
  return { select: (select) => ask({ select }), run: (run) => ask({ run }) };
}
