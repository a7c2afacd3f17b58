import { createHash } from 'node:crypto';
import type { DatabaseSyncInstance } from '@photostructure/sqlite';
import type { Column, Table } from './table.ts';

/**
 * Brings a data file to the tables of this version: new tables, new columns, renamed columns, steps, indexes.
 * Nothing that holds data is ever dropped, so a file also survives a version that forgot about a field.
 * Columns have no NOT NULL for the same reason: a field that is gone from the schema must not block inserts.
 */
export function migrate(
  sql: DatabaseSyncInstance,
  tables: Table[],
  /** Is called before a file that somebody works with is changed. */
  beforeChange: () => void,
): void {
  sql.exec(`CREATE TABLE IF NOT EXISTS core_schema (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID`);
  const version = versionOf(tables);
  const remembered = sql.prepare('SELECT value FROM core_schema WHERE name = ?');
  if (remembered.get('version')?.value === version) return;
  refuseNewer(remembered.get('fields')?.value, tables);
  if (remembered.get('version')) beforeChange();

  const remember = sql.prepare('INSERT OR REPLACE INTO core_schema VALUES (?, ?)');
  sql.exec('BEGIN IMMEDIATE');
  try {
    const steps: [name: string, step: string][] = [];
    for (const table of tables) {
      const isNew = bringColumns(sql, table);
      for (const [name, step] of Object.entries(table.options.steps ?? {})) {
        const key = `step ${table.name}: ${name}`;
        if (isNew) remember.run(key, null);
        else if (!remembered.get(key)) steps.push([key, step]);
      }
    }
    for (const [key, step] of steps) {
      sql.exec(step);
      remember.run(key, null);
    }
    bringIndexes(sql, tables);
    remember.run('fields', JSON.stringify(tables.flatMap(fieldsOf)));
    remember.run('version', version);
    sql.exec('COMMIT');
  } catch (error) {
    // A full disk has ended it already.
    if (sql.isTransaction) sql.exec('ROLLBACK');
    throw error;
  }
}

/** The same whichever module was loaded first. */
export const versionOf = (tables: Table[]): string =>
  createHash('sha256')
    .update(
      JSON.stringify(
        tables.toSorted((a, b) => (a.name < b.name ? -1 : 1)),
        // What its rows name changes nothing in the file.
        (key, value) => (key === 'places' ? undefined : value),
      ),
    )
    .digest('base64');

const fieldsOf = ({ name, columns }: Table) => columns.map((column) => `${name}.${column.name}`);

/**
 * Whoever doesn't know a field of the last program is older than the file, or only a part of the program: it would drop
 * indexes, and write rows that lack what the others rely on.
 */
function refuseNewer(remembered: string | undefined, tables: Table[]): void {
  const known = new Set(
    tables.flatMap((table) => [
      ...fieldsOf(table),
      ...[...(table.options.gone ?? []), ...Object.values(table.options.renamed ?? {})].map(
        (field) => `${table.name}.${field}`,
      ),
    ]),
  );
  const strange = (JSON.parse(remembered ?? '[]') as string[]).find((field) => !known.has(field));
  if (strange) throw new Error(`a newer Meradin has written it, and this one doesn't know ${strange}`);
}

/** True when the table did not exist. */
function bringColumns(sql: DatabaseSyncInstance, table: Table): boolean {
  const existing = new Set(columnNames(sql, table.name));
  if (existing.size === 0) {
    const owner = table.scope === 'business' ? 'tenant_id TEXT NOT NULL, ' : '';
    const key = table.scope === 'business' ? 'tenant_id, id' : 'id';
    sql.exec(
      `CREATE TABLE "${table.name}" (${owner}${table.columns.map(definition).join(', ')}, UNIQUE (${key}))`,
    );
    return true;
  }
  for (const [name, former] of Object.entries(table.options.renamed ?? {})) {
    if (!former || existing.has(name) || !existing.has(former)) continue;
    sql.exec(`ALTER TABLE "${table.name}" RENAME COLUMN "${former}" TO "${name}"`);
    existing.add(name);
  }
  for (const column of table.columns) {
    if (!existing.has(column.name)) sql.exec(`ALTER TABLE "${table.name}" ADD COLUMN ${definition(column)}`);
  }
  return false;
}

const columnNames = (sql: DatabaseSyncInstance, table: string): string[] =>
  sql
    .prepare('SELECT name FROM pragma_table_info(?)')
    .all(table)
    .map((row: { name: string }) => row.name);

function definition({ name, sqlType, initial }: Column): string {
  const value = typeof initial === 'string' ? `'${initial.replaceAll("'", "''")}'` : initial;
  return `"${name}" ${sqlType}${value === null ? '' : ` DEFAULT ${value}`}`;
}

function bringIndexes(sql: DatabaseSyncInstance, tables: Table[]): void {
  const wanted = new Map<string, string>();
  for (const { name: table, scope, options } of tables) {
    const want = (prefix: string, create: string, fields: string[], owner: string[]) => {
      const name = `${prefix}_${table}_${fields.join('_')}`;
      const columns = [...owner, ...fields].map((column) => `"${column}"`).join(', ');
      wanted.set(name, `${create} IF NOT EXISTS "${name}" ON "${table}" (${columns})`);
    };
    const owner = scope === 'business' ? ['tenant_id'] : [];
    // Gives a business's rows in the order of their making.
    if (scope === 'business') want('core_index', 'CREATE INDEX', [], owner);
    for (const fields of options.indexes ?? []) want('core_index', 'CREATE INDEX', fields, owner);
    for (const fields of options.unique ?? []) want('core_unique', 'CREATE UNIQUE INDEX', fields, owner);
    for (const fields of options.lookups ?? []) want('core_lookup', 'CREATE INDEX', fields, []);
  }
  const present = sql
    .prepare("SELECT name FROM sqlite_master WHERE type = 'index' AND name GLOB 'core_*'")
    .all();
  for (const { name } of present as { name: string }[]) {
    if (!wanted.has(name)) sql.exec(`DROP INDEX "${name}"`);
  }
  for (const create of wanted.values()) sql.exec(create);
}
