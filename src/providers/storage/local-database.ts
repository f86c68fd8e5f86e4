import { inject, Service } from '@angular/core';
import { SqlDatabase, type SqlStatement, type SqlValue } from '@/platform/storage/sql-database';
import { logFailures } from '@/providers/log';

type Words<S extends string> = S extends `${infer First} ${infer Rest}` ? First | Words<Rest> : S;

/** Columns of one type, by their names. */
const columns = <T extends string, N extends string>(type: T, names: N) =>
  Object.fromEntries(names.split(' ').map((name) => [name, type])) as Record<Words<N>, T>;

const key = { id: 'INTEGER PRIMARY KEY AUTOINCREMENT' } as const;
const text = "TEXT NOT NULL DEFAULT ''";
const number = "DOUBLE NOT NULL DEFAULT '0'";
const integer = "INTEGER NOT NULL DEFAULT '0'";

/** Every table with its columns, in their order, and how each is declared. */
const tables = {
  /** Times in and out that wait to be sent: `t10` is their tenant, `t11` why the server has refused them. */
  checkin_data1: {
    ...key,
    ...columns('TEXT', 't1 t2 t3 t4 t5 t6 t10 t11 n1 n2'),
    n3: 'DOUBLE',
    locationSK: 'TEXT',
    ...columns('DOUBLE', 'n7 n8'),
    ...columns('TEXT', 't8 t9'),
    status: 'INT',
  },
  /** The places that positions are matched against. */
  location_checkin: {
    ...key,
    syskey: 'TEXT',
    ...columns('DOUBLE', 'n1 n2 n3 n4'),
    ...columns('TEXT', 't1 t7 createdate modifieddate'),
    n5: 'INTEGER',
  },
  /** The team lists as last received, in one row of JSON each. */
  myteam_admin: { ...key, data: 'TEXT' },
  myteam_home: { ...key, data: 'TEXT' },
  /** The conversation list as last received, in one row of JSON. */
  MessageHeader: { ...key, allMessage: 'TEXT' },
  /** The messages of the conversations: a row of JSON for each day of one. */
  MessageDetail: { ...key, allMessage: 'TEXT', channelkey: 'TEXT' },
  daily_report: { ...key, ...columns('TEXT', 't1 t2 t3 t4 t5'), ...columns('DOUBLE', 'n1 n2 n3 n4') },
  scheduletb: {
    ...key,
    ...columns('TEXT', 't1 t2 t3 t4 t5 t6 t7 t8 t9 t10 t11'),
    ...columns('DOUBLE', 'n1 n2 n3 n4 n5 n6 n7'),
  },
  jobreftb: {
    ...key,
    ...columns('TEXT', 'syskey t1 t2 t3 t4 t5 t6 t7 t8 t9 t10 t11'),
    ...columns('DOUBLE', 'n1 n2 n3 n4 n5 n6 n7'),
  },
  /** What waits to be sent, of every kind: an item of the outbox as JSON in each row. */
  outbox: { ...key, item: 'TEXT' },
  /** Daily-log entries that wait to be sent. */
  dailyLog: {
    ...key,
    syskey: integer,
    ...columns(text, 'userId userName'),
    userSyskey: integer,
    ...columns(text, 't1 t2 t3 t4 t5 t6 t7 t8 t9 t10 t11 t12 t13 t14 t15 t16 t17 t18'),
    ...columns(number, 'n1 n2 n3 n4 n5 n6 n7 n8 n9 n10 n11 n12 n13 n14 n15 n16 n17'),
    locationin: text,
    ...columns(number, 'inlat inlng'),
    ...columns(text, 'typeIn locationout'),
    ...columns(number, 'outlat outlng'),
    typeOut: text,
    ...columns('INTEGER', 'state recordStatus'),
    domain: text,
  },
} as const;

type Tables = typeof tables;
export type TableName = keyof Tables;

type Stored<Declared> =
  | (Declared extends `TEXT${string}` ? string : number)
  | (Declared extends `${string}${'NOT NULL' | 'KEY'}${string}` ? never : null);

/** A row as it is read. */
export type Row<T extends TableName> = { -readonly [C in keyof Tables[T]]: Stored<Tables[T][C]> };

/** Values by column. */
export type Values<T extends TableName> = { [C in keyof Tables[T]]?: SqlValue };

/** What waits to be sent outlives a sign-out, and goes out when its user is back. */
const outboxes: readonly TableName[] = ['checkin_data1', 'dailyLog', 'outbox'];

const cacheTables = (Object.keys(tables) as TableName[]).filter((table) => !outboxes.includes(table));

/**
 * The app's offline records and cached lists. Everything waits until the tables are there, and takes effect in the
 * order it is asked for.
 */
@Service()
export class LocalDatabase {
  private readonly database = inject(SqlDatabase);
  private created?: Promise<void>;

  /** Creates the tables that are missing, once in a run: before the first statement. */
  getOfflineDB(): Promise<void> {
    return (this.created ??= this.create());
  }

  /** The rows that hold all the given values, or every row, in the order they were inserted. */
  async rows<T extends TableName>(table: T, where: Values<T> = {}): Promise<Row<T>[]> {
    const { sql, values } = condition(table, where);
    return this.select(table, sql, values);
  }

  /** How many rows hold all the given values. */
  async count<T extends TableName>(table: T, where: Values<T>): Promise<number> {
    await this.getOfflineDB();
    const { sql, values } = condition(table, where);
    const found = await this.database.select<{ count: number }>(
      `SELECT COUNT(*) AS count FROM ${table} WHERE ${sql}`,
      values,
    );
    return found[0].count;
  }

  /** The rows that a condition of the caller's own holds for, in the order they were inserted. */
  async select<T extends TableName>(table: T, condition: string, values: SqlValue[]): Promise<Row<T>[]> {
    await this.getOfflineDB();
    return this.database.select(`SELECT * FROM ${table} WHERE ${condition} ORDER BY id`, values);
  }

  /** Adds rows; what is no column of the table is left out. */
  async insert<T extends TableName>(table: T, rows: Values<T>[]): Promise<void> {
    await this.run(insertion(table, rows));
  }

  /** Changes the rows that hold all the values of `where`. */
  async update<T extends TableName>(table: T, changes: Values<T>, where: Values<T>): Promise<void> {
    const names = columnsIn(table, [changes]);
    const { sql, values } = condition(table, where);
    await this.run([
      {
        sql: `UPDATE OR REPLACE ${table} SET ${names.map((name) => `${name} = ?`)} WHERE ${sql}`,
        values: [...names.map((name) => bound(table, name, changes)), ...values],
      },
    ]);
  }

  /** Removes the rows that hold all the given values, or every row. */
  async remove<T extends TableName>(table: T, where?: Values<T>): Promise<void> {
    await this.run([removal(table, where)]);
  }

  /** Puts rows in the place of all that the table holds, or of those that hold all the given values. */
  async replaceAll<T extends TableName>(table: T, rows: Values<T>[], where?: Values<T>): Promise<void> {
    await this.run([removal(table, where), ...insertion(table, rows)]);
  }

  /** Empties every table that belongs to the user, but for what waits to be sent. */
  async forgetUser(): Promise<void> {
    await this.run(cacheTables.map((table) => removal(table)));
  }

  /** Runs statements such as `insertion` and `removal` make: all of them take effect, or none does. */
  async run(statements: SqlStatement[]): Promise<void> {
    await this.getOfflineDB();
    await this.database.run(statements);
  }

  /** What fails is left out: the app starts without it. */
  private async create(): Promise<void> {
    await this.database.select('SELECT 1').catch((failure) => {
      // The next statement finds the database open, perhaps.
      this.created = undefined;
      throw failure;
    });
    const creations = Object.entries(tables).map(([table, columns]) => {
      const declared = Object.entries(columns).map(([name, type]) => `${name} ${type}`);
      return `CREATE TABLE IF NOT EXISTS ${table} (${declared})`;
    });
    const steps = ['DROP TABLE IF EXISTS checkin_data', ...creations].map((sql) => this.database.run([{ sql }]));
    await logFailures('The local database is incomplete', ...steps, this.addFlag());
  }

  /** Earlier versions created the table of places without its flag. A place that lacks it is found by no time in. */
  private async addFlag(): Promise<void> {
    const flags = await this.database.select("SELECT 1 FROM pragma_table_info('location_checkin') WHERE name = 'n5'");
    if (flags.length > 0) return;
    await this.database.run([{ sql: 'ALTER TABLE location_checkin ADD n5 INTEGER' }, removal('location_checkin')]);
  }
}

type AnyValues = Partial<Record<string, SqlValue>>;

/** How many rows one statement inserts; their values stay below the number that a statement may take. */
const batch = 500;

// "OR REPLACE" puts the column's default where a value is missing that must be there.
export function insertion<T extends TableName>(table: T, rows: Values<T>[]): SqlStatement[] {
  const names = columnsIn(table, rows);
  const places = `(${names.map(() => '?')})`;
  return Array.from({ length: Math.ceil(rows.length / batch) }, (_, index) => {
    const part = rows.slice(index * batch, (index + 1) * batch);
    return {
      sql: `INSERT OR REPLACE INTO ${table} (${names}) VALUES ${part.map(() => places)}`,
      values: part.flatMap((row) => names.map((name) => bound(table, name, row))),
    };
  });
}

export function removal<T extends TableName>(table: T, where: Values<T> = {}): SqlStatement {
  const { sql, values } = condition(table, where);
  return { sql: `DELETE FROM ${table} WHERE ${sql}`, values };
}

function condition(table: TableName, where: AnyValues) {
  const names = Object.keys(where);
  return {
    sql: names.map((name) => `${name} = ?`).join(' AND ') || 'TRUE',
    values: names.map((name) => bound(table, name, where)),
  };
}

/** The columns that at least one of the records has a value for. */
function columnsIn(table: TableName, records: AnyValues[]): string[] {
  return Object.keys(tables[table]).filter((name) => records.some((record) => record[name] !== undefined));
}

function bound(table: TableName, name: string, record: AnyValues): SqlValue {
  const declared = (tables[table] as Partial<Record<string, string>>)[name];
  if (!declared) throw new Error(`${table} has no column "${name}"`);
  const value = record[name] ?? null;
  // iPhones hand every number over with decimals, so that a text column would keep 5 as "5.0".
  return typeof value === 'number' && declared.startsWith('TEXT') ? String(value) : value;
}
