import { constants } from '@photostructure/sqlite';
import { allTables } from './table.ts';

/**
 * The query with a table expression in front for each table that it names, which holds the rows of `:tenant` only.
 * SQLite looks up a name there first, so a query can forget about businesses and still never mix them.
 */
export function boundQuery(query: string): string {
  const words = new Set(query.match(/\w+/g));
  const own = allTables()
    .filter(({ name, scope }) => scope === 'business' && words.has(name))
    .map((table) => {
      const rows = `SELECT ${table.fields} FROM main."${table.name}" WHERE tenant_id = :tenant`;
      return `"${table.name}" AS NOT MATERIALIZED (${rows})`;
    });
  const theirs = query.replace(/^\s*WITH\s+(RECURSIVE\s+)?/i, '');
  return `WITH RECURSIVE ${own.join(', ')}${theirs === query ? ' ' : ', '}${theirs}`;
}

/**
 * What SQLite may do while it compiles such a query: read, and read a table only from within the expression of
 * the same name. A query that writes, names its schema (`main.orders`) or asks for a server table is refused.
 * `json_each` is no table: it reads the list that the query gives it.
 */
export function queryMay(
  action: number,
  table: string | null,
  _column: string | null,
  schema: string | null,
  source: string | null,
): boolean {
  // A table expression of the query itself has no schema.
  if (action === constants.SQLITE_READ) return schema === null || source === table || table === 'json_each';
  return [constants.SQLITE_SELECT, constants.SQLITE_FUNCTION, constants.SQLITE_RECURSIVE].includes(action);
}
