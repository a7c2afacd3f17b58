import type { Db } from './store.ts';
import type { Table } from './table.ts';

/** Looks up the rows that these ids name, all in one query. */
export function lookUp<Row extends { id: string }>(
  db: Db,
  table: Table<Row, 'business'>,
  ids: readonly (string | null)[],
): (id: string | null) => Row | undefined {
  const of = lookUpBy(db, table, 'id', ids);
  return (id) => (id === null ? undefined : of(id)[0]);
}

/** The same for rows that name another record in a field, such as the lines of many bills. */
export function lookUpBy<Row>(
  db: Db,
  table: Table<Row, 'business'>,
  field: keyof Row & string,
  ids: readonly (string | null)[],
): (id: string) => Row[] {
  const wanted = [...new Set(ids.filter((id) => id !== null))];
  const groups = new Map<unknown, Row[]>(wanted.map((id) => [id, []]));
  for (const row of db.list(table, { [field]: wanted } as never)) groups.get(row[field])?.push(row);
  return (id) => groups.get(id) ?? [];
}
