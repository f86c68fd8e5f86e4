import { OpenSqlEngine } from '@/platform/sql-database';

/** Gives a test an empty SQL database of its own. */
export const databaseInMemory = {
  provide: OpenSqlEngine,
  useValue: async () => (await import('@/platform/sqlite-wasm')).openInMemory(),
};
