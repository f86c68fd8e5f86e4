import { OpenSqlEngine } from '@/platform/storage/sql-database';

/** Gives a test an empty SQL database of its own. */
export const databaseInMemory = {
  provide: OpenSqlEngine,
  useValue: async () => (await import('@/platform/storage/sqlite-wasm')).openInMemory(),
};
