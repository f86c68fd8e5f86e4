import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import type { CapacitorSQLitePlugin } from '@capacitor-community/sqlite';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** Where older versions of the app kept their databases. */
export const olderFolder = { android: 'databases', ios: 'Library/LocalDatabase' };

/** The SQL databases, in files of the phone's disk. */
export function sqlite({ disk, now, platform }: Phone) {
  const folder = join(disk, 'databases');
  const fileOf = (name = '') => join(folder, `${name}SQLite.db`);
  /** The connections, of which some are not open yet. They outlive the page. */
  const connections = new Map<string, DatabaseSync | undefined>();
  const find = (name = '') => {
    const connection = connections.get(name);
    if (!connection) throw new NativeFailure(`No available connection for database ${name}`);
    return connection;
  };

  const CapacitorSQLite: Native<CapacitorSQLitePlugin> = {
    checkConnectionsConsistency: ({ dbNames = [] }) => {
      if (dbNames.length > 0) return { result: dbNames.length === connections.size };
      for (const connection of connections.values()) connection?.close();
      connections.clear();
      return { result: false };
    },
    createConnection: ({ database = '' }) => {
      if (connections.has(database)) throw new NativeFailure(`CreateConnection: Connection ${database} already exists`);
      connections.set(database, undefined);
    },
    moveDatabasesAndAddSuffix: ({ folderPath = 'default', dbNameList = [] }) => {
      const from = join(disk, olderFolder[platform]);
      if (folderPath !== (platform === 'android' ? 'default' : olderFolder.ios) || !existsSync(from)) {
        throw new NativeFailure(`MoveDatabasesAndAddSuffix: Folder ${folderPath} does not exist`);
      }
      mkdirSync(folder, { recursive: true });
      const left = dbNameList.filter((name) => existsSync(join(from, name)));
      for (const name of left) renameSync(join(from, name), fileOf(name));
    },
    open: ({ database = '' }) => {
      mkdirSync(folder, { recursive: true });
      connections.set(database, new DatabaseSync(fileOf(database)));
    },
    deleteDatabase: ({ database = '' }) => {
      find(database).close();
      connections.set(database, undefined);
      rmSync(fileOf(database));
    },
    query: ({ database, statement, values = [] }) => ({
      values: find(database)
        .prepare(statement!)
        .all(...bound(values)),
    }),
    executeSet: ({ database, set = [], transaction = true }) => {
      const connection = find(database);
      if (set.length === 0) throw new NativeFailure('ExecuteSet: Must provide a non-empty set of SQL statements');
      if (!now.hasRoom) throw new NativeFailure('ExecuteSet: database or disk is full');
      if (transaction) connection.exec('BEGIN');
      try {
        for (const { statement, values } of set) {
          if (!values) throw new Error('No value for values');
          connection.prepare(statement!).run(...bound(values));
        }
        if (transaction) connection.exec('COMMIT');
        return { changes: { changes: 0, lastId: 0, values: [] } };
      } catch (failure) {
        if (transaction) connection.exec('ROLLBACK');
        throw new NativeFailure(`ExecuteSet: ${(failure as Error).message}`);
      }
    },
  };
  return { CapacitorSQLite };
}

function bound(values: unknown[]): SQLInputValue[] {
  return values.map((value) => (typeof value === 'boolean' ? Number(value) : (value as SQLInputValue)));
}
