import type { Db } from './store.ts';
import type { Table } from './table.ts';

type Ids = string | null | undefined | readonly (string | null | undefined)[];
/** Whatever isn't an id itself needs somebody to say which ones it names. */
type IdsOf<By> = [By] extends [Ids] ? [idsOf?: (one: By) => Ids] : [idsOf: (one: By) => Ids];
const itself = (id: unknown) => id as Ids;

/** Looks up the rows that these ids name, or that other rows name by `idsOf`, all in one query. */
export function lookUp<Row extends { id: string }, By>(
  db: Db,
  table: Table<Row, 'business'>,
  by: readonly By[],
  ...idsOf: IdsOf<By>
): (id: string | null | undefined) => Row | undefined {
  const of = lookUpBy(db, table, 'id', by, ...idsOf);
  return (id) => (id ? of(id)[0] : undefined);
}

/** The same for rows that name another record in a field, such as the lines of many bills. */
export function lookUpBy<Row, By>(
  db: Db,
  table: Table<Row, 'business'>,
  field: keyof Row & string,
  by: readonly By[],
  ...[idsOf = itself]: IdsOf<By>
): (id: string) => Row[] {
  const wanted = [...new Set(by.flatMap(idsOf).filter((id) => id != null))];
  const groups = new Map<unknown, Row[]>(wanted.map((id) => [id, []]));
  for (const row of db.list(table, { [field]: wanted } as never)) groups.get(row[field])?.push(row);
  return (id) => groups.get(id) ?? [];
}
